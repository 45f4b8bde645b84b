#include "game/screens/ads/promotion/InviteService.h"

#include "engine/platform/Driver.h"

#include <nlohmann/json.hpp>

namespace {

constexpr size_t MAX_LINK_LENGTH = 2048;

std::string s_startLink;

[[maybe_unused]] const bool b_isAdded = Driver::Add("link", "ADDRESS", [](const Driver::Arguments& given) {
    InviteService::Receive(given.RestFrom(0));
    return Driver::Value{};
});

}  // namespace

namespace InviteService {

void SetStartLink(std::string link) { s_startLink = std::move(link); }

void Start() {
    if (s_startLink.empty()) return OnInviteNotReceived();
    Receive(std::exchange(s_startLink, {}));
}

void Receive(const std::string& link) {
    if (link.size() > MAX_LINK_LENGTH) return OnErrorReceived("the link is too long");
    OnInviteReceived(link);
}

}  // namespace InviteService
