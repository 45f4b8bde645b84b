#include "server/ClientJson.h"

nlohmann::json ParseClientJson(std::string_view message) {
    using Json = nlohmann::json;
    constexpr int MAX_DEPTH = 32;  // games send four levels at most
    bool isAccepted = true;
    const auto check = [&isAccepted](int depth, Json::parse_event_t, const Json& parsed) {
        const auto* text = parsed.get_ptr<const std::string*>();
        isAccepted = isAccepted && depth <= MAX_DEPTH && (!text || text->find('\0') == std::string::npos);
        return isAccepted;
    };
    Json json = Json::parse(message, check, false);
    if (!isAccepted) return Json::value_t::discarded;
    return json;
}
