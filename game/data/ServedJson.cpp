/*
 * Parses and reads JSON without throwing on bad text: failures come back as nullopt, and missing
 * members as null.
 */
#include "game/data/ServedJson.h"

namespace ServedJson {

std::optional<Value> Parse(std::string_view text) {
    constexpr int MOST_DEPTH = 32;  // writing a value calls itself for each level
    bool isTooDeep = false;
    const auto check = [&isTooDeep](int depth, Value::parse_event_t, Value&) {
        isTooDeep |= depth > MOST_DEPTH;
        return !isTooDeep;
    };
    Value value = Value::parse(text, check, false);
    // A refused callback may drop just the deep part and leave the outer value intact, so the flag
    // is tested as well.
    if (value.is_discarded() || isTooDeep) return std::nullopt;
    return value;
}

std::optional<Value> Unwrap(const Value& value) {
    if (!value.is_string()) return value;
    return Parse(value.get_ref<const std::string&>());
}

const Value& Member(const Value& object, std::string_view name) {
    // Static, so that the returned reference outlives the call. A found member lives only as long
    // as its object.
    static const Value NONE;
    const auto found = object.is_object() ? object.find(name) : object.end();
    return found == object.end() ? NONE : *found;
}

std::string ToText(const Value& value) {
    if (value.is_null()) return {};
    return value.is_string() ? value.get<std::string>() : value.dump();
}

}  // namespace ServedJson
