#include "game/model/player/ServedJson.h"

namespace ServedJson {

std::optional<Value> Unwrap(const Value& value) {
    if (!value.is_string()) return std::make_optional<Value>(value);
    return Parse(value.get_ref<const std::string&>());
}

const Value& Member(const Value& object, std::string_view name) {
    static const Value NONE;
    const auto found = object.is_object() ? object.find(name) : object.end();
    return found == object.end() ? NONE : *found;
}

std::string ToText(const Value& value) {
    if (value.is_null()) return {};
    return value.is_string() ? value.get<std::string>() : value.dump();
}

}  // namespace ServedJson
