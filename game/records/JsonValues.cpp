#include "game/records/JsonValues.h"

#include "engine/data/Format.h"

#include <stdexcept>

namespace Tarvik::Utils::Detail {
namespace {

[[noreturn]] void ThrowWrongType(const JsonValue& value, const char* kind) {
    // Messages come from outside: invalid UTF-8 must not cause another exception.
    std::string text = value.dump(-1, ' ', false, JsonValue::error_handler_t::replace);
    if (text.size() > 60) text = text.substr(0, 60) + "...";
    throw std::invalid_argument(fmt::format("{} is not {}", text, kind));
}

}  // namespace

double ToNumber(const JsonValue& value) {
    if (value.is_boolean()) return value.get<bool>() ? 1 : 0;
    if (value.is_number()) return value.get<double>();
    const std::optional<double> parsed =
        value.is_string() ? Parse::Double(value.get_ref<const std::string&>()) : std::nullopt;
    if (!parsed) ThrowWrongType(value, "a number");
    return *parsed;
}

int64_t ToInteger(const JsonValue& value, int64_t lowest, int64_t highest) {
    std::optional<int64_t> integer;
    if (value.is_number_unsigned()) {
        if (value.get<uint64_t>() <= static_cast<uint64_t>(highest)) integer = value.get<int64_t>();
    } else if (value.is_number_integer()) {
        integer = value.get<int64_t>();
    } else if (value.is_string()) {
        integer = Parse::Int64(value.get_ref<const std::string&>());
    } else {
        const double rounded = std::nearbyint(ToNumber(value));
        if (std::abs(rounded) < 0x1p63) integer = static_cast<int64_t>(rounded);
    }
    if (!integer || *integer < lowest || *integer > highest) ThrowWrongType(value, "an integer in the valid range");
    return *integer;
}

std::string ToText(const JsonValue& value) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_structured() || value.is_null()) ThrowWrongType(value, "a string");
    return value.dump();
}

std::vector<std::string> ToTexts(const JsonValue& value) {
    if (!value.is_array()) ThrowWrongType(value, "a list");
    std::vector<std::string> texts;
    for (const JsonValue& text : value) texts.push_back(ToText(text));
    return texts;
}

}  // namespace Tarvik::Utils::Detail

namespace Tarvik::Utils {

const JsonValue* Member(const JsonValue& object, std::string_view key) {
    const auto found = object.is_object() ? object.find(key) : object.end();
    return found == object.end() ? nullptr : &*found;
}

const JsonValue& AsObject(const JsonValue& value, std::string_view name) {
    if (!value.is_object()) throw std::invalid_argument(fmt::format("\"{}\" is not an object", name));
    return value;
}

const JsonValue& AsArray(const JsonValue& value, std::string_view name) {
    if (!value.is_array()) throw std::invalid_argument(fmt::format("\"{}\" is not a list", name));
    return value;
}

}  // namespace Tarvik::Utils
