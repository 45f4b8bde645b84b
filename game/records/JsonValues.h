#pragma once

#include "engine/base/Log.h"

#include <nlohmann/json.hpp>

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

// Replies that hold only what changed: each member updates its field, the others stay. Numbers may come
// as texts and texts as numbers. For .cpp files alone: the JSON library is large.
//   Tarvik::Utils::UpdateValueFromJson(reply, "lv", character.i_lvl);
namespace Tarvik::Utils {

using JsonValue = nlohmann::ordered_json;

namespace Detail {
// Throw std::invalid_argument for what can't become one.
int64_t ToWhole(const JsonValue& value, int64_t lowest, int64_t highest);
double ToNumber(const JsonValue& value);
std::string ToText(const JsonValue& value);
std::vector<std::string> ToTexts(const JsonValue& value);
}  // namespace Detail

// None when it is missing or the value is no object.
const JsonValue* Member(const JsonValue& object, std::string_view key);
// The value itself; throws std::invalid_argument for one of another kind.
const JsonValue& AsObject(const JsonValue& value, std::string_view name);
const JsonValue& AsArray(const JsonValue& value, std::string_view name);

template <class T>
T Convert(const JsonValue& value) {
    if constexpr (std::same_as<T, std::string>) {
        return Detail::ToText(value);
    } else if constexpr (std::same_as<T, std::vector<std::string>>) {
        return Detail::ToTexts(value);
    } else if constexpr (std::integral<T>) {
        return static_cast<T>(Detail::ToWhole(value, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    } else {
        return static_cast<T>(Detail::ToNumber(value));
    }
}

// False when the member is missing or null; the field is left alone then. Throws std::invalid_argument
// when it can't be converted.
template <class T>
bool UpdateValueFromJson(const JsonValue& object, std::string_view key, T& value) {
    const auto found = object.find(key);
    if (found == object.end() || found->is_null()) return false;
    value = Convert<T>(*found);
    return true;
}

// The value itself. False after an error when it can't be converted.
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
