#pragma once

#include <nlohmann/json.hpp>

#include <string_view>

// Parses a message of a client. The result is discarded if it is malformed, or contains what does harm elsewhere:
// - a NUL character: PostgreSQL stores only what precedes it, so the server and its database would know different texts
// - deep nesting: copying and writing are recursive, and need megabytes of the stack
nlohmann::json ParseClientJson(std::string_view message);
