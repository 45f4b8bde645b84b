#pragma once

#include <nlohmann/json.hpp>

#include <string_view>

// Parses a message of a client; the result is discarded if it is malformed or a text contains a NUL character.
// PostgreSQL stores only what precedes it, so the server and its database would know different texts.
nlohmann::json ParseClientJson(std::string_view message);
