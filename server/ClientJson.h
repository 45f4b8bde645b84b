#pragma once

#include "engine/data/JsonBinder.h"

#include <string_view>

// Parses a message of a client. The result is discarded if it is malformed, or contains what does harm elsewhere:
// - a NUL character: PostgreSQL stores only what precedes it, so the server and its database would know different texts
// - deep nesting: copying and writing are recursive, and need megabytes of the stack
nlohmann::json ParseClientJson(std::string_view message);

// Reads a record that a client has written. Doesn't log errors: a client could fill the log with them.
template <class T>
bool ReadClientRecord(std::string_view text, T& record) {
    const std::optional<JsonValue> json = ParseJson(text);
    JsonReader reader;
    if (json) reader.Read(*json, record);
    return json && reader.Problems().empty();
}
