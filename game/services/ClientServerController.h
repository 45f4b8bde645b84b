#pragma once

#include "engine/scene/Component.h"
#include "game/records/GameProfile.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

struct InAppPurchaseInfo;

// The player's account on the game server: characters, skins, energy, multiplayer coins, and the matches that
// change them. Nobody signs in by hand: the first call that needs an account logs in by itself.
//
//   Ref<ClientServerController> server = ClientServerController::Instance;
//   server->BuyChar("c4", [this] { ShowCharacter(); }, [this](int code, const std::string& why) { ... });
//
// Exactly one of the two functions is called, once; either may be left out. When
// success is called, the player's record already holds what the server answered. Gems are paid by the caller,
// multiplayer coins by the server. `why` is a sentence in the player's language.
class ClientServerController : public Component {
public:
    static inline Ref<ClientServerController> Instance;

    using Success = std::function<void()>;
    // 0: the server refused. 1: it couldn't be reached. 2: its answer made no sense.
    using Failure = std::function<void(int code, const std::string& why)>;
    using TokenCallback = std::function<void(const std::string& token)>;

    bool b_isLoggedIn = false;
    // Nothing is asked and every call succeeds: the caller changes the player's record himself.
    bool b_dryRun = false;
    static constexpr bool UseKeshLogin() { return false; }  // the publisher's own login
    GameProfile cache_gameProfile;                          // what the server sent last

    void Init();
    void Login(Success success = {}, Failure failure = {});
    void ResetAccount(Success success = {}, Failure failure = {});

    // --- public matches. Private ones aren't booked.
    void StartBattle(const std::string& room, const std::string& character, Success success = {}, Failure failure = {});
    // place: 1 to 4. Without a room: the match that was started last.
    void CompleteBattle(int place, Success success = {}, Failure failure = {});
    void CompleteBattle(int place, const std::string& room, const std::string& character, Success success = {},
                        Failure failure = {});
    void GiveUpBattle() { CheckGiveUp(); }
    void GiveUpBattle(const std::string& room, const std::string& character, Success success = {},
                      Failure failure = {});
    void CheckGiveUp();                                             // a match whose end the server doesn't know yet
    void DoubleReward(Success success = {}, Failure failure = {});  // of the last match, after a video

    // --- characters ("c1") and skins ("s1_2")
    void UnlockCharLv(const std::string& character, Success success = {}, Failure failure = {});
    void BuyChar(const std::string& character, Success success = {}, Failure failure = {});
    void BuySkin(const std::string& skin, Success success = {}, Failure failure = {});
    void WatchAdFor(const std::string& skin, Success success = {}, Failure failure = {});
    void RefillEnergy(const std::string& character, Success success = {}, Failure failure = {});

    void SetName(const std::string& name, Success success = {}, Failure failure = {});
    void ReportG(bool onlyLoggedIn, Success success, Failure failure);  // the gems that the player has
    void WatchAdSingle(Success success, Failure failure);
    void reportInstallation(const std::string& adID, Success success, Failure failure);
    void ClaimAchievement(const std::string& /*key*/, int /*gemsAfter*/, Success success, Failure) {
        if (success) success();  // nothing is asked of the server
    }
    // What a pack unlocks for good: countries, boards, advantages (ProcessIAP.cpp).
    static void ProcessIAP(const InAppPurchaseInfo& info);

    void OnCreate() override { Instance = this; }

private:
    void Ask(const Success& success, const Failure& failure);
};
