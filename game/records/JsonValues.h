#pragma once

#include "engine/base/Log.h"

#include <nlohmann/json.hpp>

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

// For messages that contain only changes: existing members update their field, other fields keep their value. Accepts
// numbers as text and text as numbers. Include only in .cpp files, because the JSON library is large.
//   Tarvik::Utils::UpdateValueFromJson(reply, "lv", character.i_lvl);
namespace Tarvik::Utils {

using JsonValue = nlohmann::ordered_json;

namespace Detail {
// Throw std::invalid_argument if the value can't be converted.
int64_t ToInteger(const JsonValue& value, int64_t lowest, int64_t highest);
double ToNumber(const JsonValue& value);
std::string ToText(const JsonValue& value);
std::vector<std::string> ToTexts(const JsonValue& value);
}  // namespace Detail

// Returns null if the member is missing or the value isn't an object.
const JsonValue* Member(const JsonValue& object, std::string_view key);
// Throws std::invalid_argument if the value has another type.
const JsonValue& AsObject(const JsonValue& value, std::string_view name);
const JsonValue& AsArray(const JsonValue& value, std::string_view name);

template <class T>
T Convert(const JsonValue& value) {
    if constexpr (std::same_as<T, std::string>) {
        return Detail::ToText(value);
    } else if constexpr (std::same_as<T, std::vector<std::string>>) {
        return Detail::ToTexts(value);
    } else if constexpr (std::integral<T>) {
        return static_cast<T>(Detail::ToInteger(value, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    } else {
        return static_cast<T>(Detail::ToNumber(value));
    }
}

// Returns false and leaves the field unchanged if the member is missing or null. Throws std::invalid_argument if it
// can't be converted.
template <class T>
bool UpdateValueFromJson(const JsonValue& object, std::string_view key, T& value) {
    const auto found = object.find(key);
    if (found == object.end() || found->is_null()) return false;
    value = Convert<T>(*found);
    return true;
}

// Converts a value. Returns false after logging an error if that fails.
template <class T>
bool UpdateValueFromJValue(const JsonValue& json, std::string_view /*key*/, T& value) {
    try {
        value = Convert<T>(json);
        return true;
    } catch (const std::invalid_argument& problem) {
        Log::Error("json: {}", problem.what());
        return false;
    }
}

}  // namespace Tarvik::Utils
