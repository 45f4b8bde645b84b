#pragma once

#include "engine/data/JsonBinder.h"

#include <optional>
#include <string>
#include <string_view>

// JSON documents of the game's servers, such as configurations, which often contain lists and objects as strings. For
// records that are updated by messages, see game/records/JsonValues.h. Include only in .cpp files: the library is
// large.
namespace ServedJson {

using Value = JsonValue;

// Returns nothing for invalid or too deeply nested JSON.
inline std::optional<Value> Parse(std::string_view text) { return ParseJson(text); }

// Returns the value itself or, if it is a string, the JSON inside it.
std::optional<Value> Unwrap(const Value& value);

// Returns the member, or a JSON null if it is missing or the value isn't an object.
const Value& Member(const Value& object, std::string_view name);

// Returns strings without quotes, null as an empty text, everything else as JSON.
std::string ToText(const Value& value);

}  // namespace ServedJson
