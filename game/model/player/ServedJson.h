#pragma once

#include "engine/data/JsonBinder.h"

#include <optional>
#include <string>
#include <string_view>

// JSON from our servers, which like to send lists and objects as texts within texts. For .cpp files
// alone: the JSON library is large.
namespace ServedJson {

using Value = JsonValue;

// None for what is no JSON, or nested too deeply.
inline std::optional<Value> Parse(std::string_view text) { return ParseJson(text); }

// The value itself, or what its text holds.
std::optional<Value> Unwrap(const Value& value);

// The member, or null when there is none or the value is no object.
const Value& Member(const Value& object, std::string_view name);

// Texts without quotes, null as the empty text, everything else as JSON.
std::string ToText(const Value& value);

}  // namespace ServedJson
