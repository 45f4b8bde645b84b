#include "server/ClientJson.h"

namespace {

// JSON writes this character as \u0000. The text "\u0000" itself is written with two backslashes.
bool ContainsNul(std::string_view json) {
    for (size_t i = json.find('\\'); i != std::string_view::npos; i = json.find('\\', i + 2)) {
        if (json.substr(i + 1).starts_with("u0000")) return true;
    }
    return false;
}

}  // namespace

nlohmann::json ParseClientJson(std::string_view message) {
    if (ContainsNul(message)) return nlohmann::json::value_t::discarded;
    return nlohmann::json::parse(message, nullptr, false);
}
