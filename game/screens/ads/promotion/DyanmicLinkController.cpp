#include "game/screens/ads/promotion/DyanmicLinkController.h"

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "game/model/services/AnalyticsController.h"
#include "game/screens/ads/promotion/InviteService.h"

#include <sstream>

REGISTER_COMPONENT(DyanmicLinkController);

void DyanmicLinkController::OnCreate() {
    if (Scenes::FindAll<DyanmicLinkController>().size() > 1) {
        Log::Warning("! More than 1 DyanmicLinkController. Destroy. Return");
        return Object().DestroyNow();
    }
    InviteService::OnInviteReceived.Add(this, &DyanmicLinkController::OnInviteReceived);
    InviteService::OnInviteNotReceived.Add(this, &DyanmicLinkController::OnInviteNotReceived);
    InviteService::OnErrorReceived.Add(this, &DyanmicLinkController::OnErrorReceived);
}

void DyanmicLinkController::OnFirstFrame() { InviteService::Start(); }

Dictionary<std::string, std::string> DyanmicLinkController::GetQueries(const std::string& _r) {
    Dictionary<std::string, std::string> queries;
    const size_t begin = _r.find('?');
    if (begin == std::string::npos) return queries;
    std::string query = _r.substr(begin, _r.find('#', begin) - begin);
    std::erase(query, '?');
    std::istringstream pieces(query);
    for (std::string piece; std::getline(pieces, piece, '&');) {
        const size_t equals = piece.find('=');
        if (equals == std::string::npos) continue;
        const size_t end = piece.find('=', equals + 1);  // everything after a second "=" is dropped
        queries.emplace(piece.substr(0, equals), piece.substr(equals + 1, end - equals - 1));
    }
    return queries;
}

void DyanmicLinkController::OnInviteReceived(const std::string& link) {
    Log::Info("* Invite received: Deep Link: {}", link);
    const Dictionary<std::string, std::string> queries = GetQueries(link);
    const auto value = [&queries](const char* key) {
        const auto found = queries.find(key);
        return found == queries.end() ? std::string() : found->second;
    };
    for (const char* key : {"cpc", "cps", "cpb", "fa", "i"}) {
        if (!Ensure(!value(key).empty(), "Unlogged deeplink: {}", link)) return;
    }
    AnalyticsController::LogEvent("DeepLinked", value("fa"), value("cpc") + "__" + value("cps"));
    AnalyticsController::LogEvent("DeepLinked", value("fa"), value("i"));
}

void DyanmicLinkController::OnInviteNotReceived() {
    Log::Info("* No Invite or Deep Link received on start up");
    AnalyticsController::LogEvent("No Invite or Deep Link");
}

void DyanmicLinkController::OnErrorReceived(const std::string& message) {
    Log::Info("* Error occurred received the invite: {}", message);
}
