#pragma once

#include "engine/scene/Component.h"
#include "game/records/GameProfile.h"

#include <functional>
#include <string>

struct InAppPurchaseInfo;

// The game's own server. Nobody is logged in yet, and requests get no answer.
class ClientServerController : public Component {
public:
    static inline Ref<ClientServerController> Instance;

    bool b_isLoggedIn = false;
    bool b_dryRun = false;                                  // runs without a server: counts as logged out
    static constexpr bool UseKeshLogin() { return false; }  // the publisher's own login
    GameProfile cache_gameProfile;                          // what the server sent last

    using Success = std::function<void()>;
    using Failure = std::function<void(int code, const std::string& message)>;
    void Init() {}
    void reportInstallation(const std::string& /*adID*/, Success, Failure) {}
    // What a pack unlocks for good: countries, boards, advantages (ProcessIAP.cpp).
    static void ProcessIAP(const InAppPurchaseInfo& info);
    void ClaimAchievement(const std::string& /*key*/, int /*gemsAfter*/, Success success, Failure) {
        if (success) success();  // nothing is asked of the server
    }
    void WatchAdSingle(Success, Failure) {}
    void ReportG(bool /*onlyLoggedIn*/, Success, Failure) {}

    void OnCreate() override { Instance = this; }
};
