#pragma once

#include "engine/base/Event.h"
#include "engine/net/Http.h"
#include "engine/scene/Component.h"
#include "game/model/player/PlayerData_Remote.h"
#include "game/records/GameProfile.h"
#include "game/records/PendingReward.h"
#include "game/records/ScoreTable.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

struct InAppPurchaseInfo;

// The player's account on the game server: characters, skins, energy, multiplayer coins, and the matches that change
// them. There is no manual login: the first call that needs an account logs in automatically.
//
//   Ref<ClientServerController> server = ClientServerController::Instance;
//   server->BuyChar("c4", [this] { ShowCharacter(); }, [this](int code, const std::string& why) { ... });
//
// Exactly one of the two callbacks is called, once; both are optional. On success, the player's record already contains
// the server's changes. The caller deducts gems, the server deducts multiplayer coins. `why` is a sentence in the
// player's language.
//
// Purchases aren't repeated automatically: after a failure, the player can try again. Rewards of matches and videos are
// stored as pending rewards in the player's record until the server has confirmed or finally refused them
// (ClientServerPendingRewards.cpp).
//
// The login takes two requests: "getToken" exchanges the secret of this installation for a token, "login" returns the
// account. Its data replaces that of the player's record.
class ClientServerController : public Component {
public:
    static inline Ref<ClientServerController> Instance;

    using Success = std::function<void()>;
    // Converts to int for callbacks that only need the code.
    struct Reason {
        int i_code = 0;          // 0: the server refused. 1: it couldn't be reached. 2: its answer was invalid.
        bool b_isFinal = false;  // final refusal; otherwise a retry may succeed
        operator int() const { return i_code; }
    };
    using Failure = std::function<void(Reason code, const std::string& why)>;
    static constexpr const char* NO_INTERNET_CONNECTION = "NO_INTERNET_CONNECTION";
    static constexpr const char* SERVER_RETURNED_NULL = "SERVER_RETURNED_NULL";
    using TokenCallback = std::function<void(const std::string& token)>;
    using Json = nlohmann::ordered_json;

    PlayerData_Remote cache_playerData;  // as last sent by the server
    GameProfile cache_gameProfile;
    // Sends no requests and reports success for every call; the callers change the player's record themselves.
    bool b_dryRun = false;
    bool b_isLoggedIn = false;                              // a token is available
    static constexpr bool UseKeshLogin() { return false; }  // login by the publisher; not used
    bool firebaseUser() const { return !fireBaseUserId.empty(); }
    // The server's tables, available after the first login. They remain valid while the server can't be reached, until
    // it sends new ones. Null if there are none.
    const GameProfile* GetGameProfile() const;
    static const GameProfile* CurrentProfile() { return Instance ? Instance->GetGameProfile() : nullptr; }
    // True if not logged in, if the outcome of an earlier request is unknown, or if the clock has been set since.
    bool NeedsLogin() const { return !b_dryRun && (!b_isLoggedIn || b_isOutcomeUnknown || WasClockSet()); }

    // If the settings contain a server's address and the player has agreed, logs in immediately; otherwise the first
    // match does.
    void Init();
    void Login(Success success = {}, Failure failure = {});
    void ResetAccount(Success success = {}, Failure failure = {});
    // The secret that identifies this installation's account. Only send it to the game server.
    static std::string GetDUID();

    // --- public matches. Private ones aren't reported to the server
    void StartBattle(const std::string& room, const std::string& character, Success success = {}, Failure failure = {});
    // place: 1 to 4. Without a room: the match that was started last.
    void CompleteBattle(int place, Success success = {}, Failure failure = {});
    void CompleteBattle(int place, const std::string& room, const std::string& character, Success success = {},
                        Failure failure = {});
    void GiveUpBattle() { CheckGiveUp(); }
    void GiveUpBattle(const std::string& room, const std::string& character, Success success = {},
                      Failure failure = {});
    // Gives up the match that was started last, unless it has ended.
    void CheckGiveUp();
    void DoubleReward(Success success = {}, Failure failure = {});  // for the last match, after a video
    static void SaveBattle(const std::string& room, const std::string& character);
    // Saves the result of a finished match, so that it counts even if the game exits before CompleteBattle.
    static void SavePlace(int place);
    static void StopBattle();

    // --- characters ("c1") and skins ("s1_2")
    void UnlockCharLv(const std::string& character, Success success = {}, Failure failure = {});
    void BuyChar(const std::string& character, Success success = {}, Failure failure = {});
    void BuySkin(const std::string& skin, Success success = {}, Failure failure = {});
    void WatchAdFor(const std::string& skin, Success success = {}, Failure failure = {});
    void RefillEnergy(const std::string& character, Success success = {}, Failure failure = {});
    // True if a video was watched for this character or skin, but the server hasn't confirmed it yet: a retry needs no
    // other video.
    static bool IsRewardPending(std::string_view what);

    void SetName(const std::string& name, Success success = {}, Failure failure = {});
    // Reports the player's number of gems. With onlyLoggedIn, does nothing (and calls no callback) while logged out.
    void ReportG(bool onlyLoggedIn, Success success, Failure failure);
    void WatchAdSingle(Success success, Failure failure);
    void reportInstallation(const std::string& adID, Success success, Failure failure);
    void ClaimAchievement(const std::string& /*key*/, int /*gemsAfter*/, Success success, Failure) {
        if (success) success();  // the server isn't involved
    }
    // --- high scores. Callers must have asked the player for consent (SocialController)
    void ReportScore(const std::string& board, int score, Success success, Failure failure);
    void GetScores(const std::string& board, std::function<void(const ScoreTable&)> done, Failure failure);

    // Grants the permanent unlocks of a pack: countries, boards, advantages (ProcessIAP.cpp).
    static void ProcessIAP(const InAppPurchaseInfo& info);

    // --- attribution: which advertisement led to this installation (ClientServerAttribution.cpp). Sends a request
    // every 3 s until the promotion server has confirmed it, then never again. Requires an address and a key in the
    // settings, and the player's consent.
    std::string OCPADATA;                // last answer, for developers
    static inline std::string OCPA_KEY;  // key of 16 characters, shared with the server
    static inline int PRODUCT_ID = 0;    // id of the game on that server
    int OCPAState = 0;                   // 1: confirmed
    bool startCheckOCPA = false;
    float checkOCPATimer = 0;                     // seconds since the end of the last attempt
    void OCPA(Success success, Failure failure);  // one attempt; calls neither callback
    static std::string OCPA_SIGN();
    static std::string OCPA_URL();

    // --- for developers
    static inline std::string requestData;  // last reply, without its token
    std::string savedata = "savedata", syncDataDebug, reportG, serverCoin, datatest;
    bool syncDataSuccess = false;
    int watchAdCount = 0;
    void reset();  // resets the account
    // Calls by name, using the values of these fields (ClientServerHooks.cpp).
    std::string d_name, d_roomID, d_sID, d_cID = "c1";
    int d_rank = 1;
    void d_setName();
    void d_startBattle();
    void d_completeBattle();
    void d_giveUpBattle();
    void d_unlockCharLvl();
    void d_buyChar();
    void d_buySkin();
    void d_watchAdForSkin();
    void d_refillEnergy();
    void d_double();
    void d_watchAdsSP();
    void d_debug();   // logs a sample account in the server's format
    void d_inject();  // applies the reply in s_inject
    std::string s_inject = R"({"result":{"User":{"c":100,"so":{"buy":{"c4":{"fee":{"c":5000},"st":0,"et":1}}}}}})";
    // Convert the prices of characters and skins to JSON and back.
    void cptojs();
    void jstocp();
    std::string s_charProfile_inject, s_skinProfile_inject;
    std::vector<CharProfile> l_charProfile_inject;
    std::vector<SkinProfile> l_skinProfile_inject;
    static void d_logJToken(const Json& value, int depth = 0);  // one line per name or value

    static inline Event<> OnReset{"ClientServerController.OnReset"};
    static inline Event<int, const std::string&> OnResetFailed{"ClientServerController.OnResetFailed"};

    void OnCreate() override;
    void OnFrame() override { UpdateOCPATimer(); }
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    using Fields = std::vector<std::pair<std::string, std::string>>;
    using MakeFields = std::function<Fields()>;
    using FollowUp = std::function<void(const Json& reply)>;
    struct LoginCallbacks {
        const Purpose* m_purpose;
        Success m_success;
        Failure m_failure;
    };

    struct RewardCallbacks {
        std::string s_command, s_for;
        Success m_success;
        Failure m_failure;
    };
    struct Battle {
        std::string s_room, s_character, s_server;
        bool b_hasEnded = true;
    };

    void BindHooks(Binder& binder);
    void Buy(const std::string& command, MakeFields fields, std::function<bool()> isThere, Success success,
             Failure failure);

    void InitOCPA();
    void UpdateOCPATimer();
    void HandleOCPAReply(const HttpCall& call);
    static HttpRequest Post(const std::string& address, const Fields& fields);  // with an obfuscated body

    // --- login (ClientServerLogin.cpp)
    void LoginFor(const Purpose& purpose, Success success, Failure failure);
    void LoginWithKesh();
    void EndUnaskedLogin();
    void LoginWithFirebase(const Success& success, const Failure& failure);
    void getToken(const Purpose& purpose, Success success, Failure failure);
    void RetrieveToken(const Purpose& purpose, TokenCallback callback, Failure failure, bool autoLogin);
    void FinishLogin(std::optional<Reason> failed, const std::string& why);
    void RestartLoginForOthers(Reason reason, const std::string& why);
    void HandleLoginReply(const Json& reply);
    void FullyResetData(const Json& reply);
    void SyncName(const Json& reply);
    bool CheckSyncUserData() const { return !UseKeshLogin() && MigrateState != 1 && firebaseUser(); }
    void syncUserData(const Purpose& purpose, Success success, Failure failure);

    // --- pending rewards (ClientServerPendingRewards.cpp)
    void SubmitReward(PendingReward reward, Success success, Failure failure);
    void SendPendingRewards();
    void EndPendingReward(const PendingReward& reward);
    void PostponeRewards(Reason reason, const std::string& why);
    std::vector<RewardCallbacks> TakeCallbacks(const PendingReward& reward);
    static Battle LastBattle();
    static PendingReward Result(int place, const Battle& battle);
    void SettleEarlierRuns();
    static std::string LastConfirmedAccount();
    static void RequeueMatchStart();
    static void MigratePendingRewards();

    // --- requests and replies (ClientServerReplies.cpp)
    // Sends a command with its own fields plus token, bundle and version. The fields are created when the request is
    // sent.
    void SendCommand(const Purpose& purpose, const std::string& command, MakeFields fields, Success success,
                     Failure failure, FollowUp followUp = {}, bool isSecondTry = false);
    // tokenRefused is called instead of failure if the server doesn't know the token.
    void Post(const Purpose& purpose, const std::string& command, Fields fields, Success success, Failure failure,
              FollowUp followUp = {}, Success tokenRefused = {});
    using ReplyCallback = std::function<void(const HttpCall& reply)>;
    static constexpr int MAX_TRIES = 12;
    void Send(const Purpose& purpose, const std::string& command, const std::string& body, const ReplyCallback& onReply,
              int tries = MAX_TRIES);
    Routine SendAgain(const Purpose& purpose, std::string command, std::string body, ReplyCallback onReply, int tries);
    void HandleFinishedRequest(const HttpCall& call, const Success& success, const Failure& failure,
                               const FollowUp& followUp);
    void Apply(const Json& result);
    bool WasClockSet() const;
    void Fail(const Failure& failure, Reason reason, const std::string& error);

    static constexpr size_t MAX_ACCOUNT_LENGTH = 128;
    std::string fireBaseUserId;  // account id of earlier runs
    int MigrateState = 0;        // 1: linked to this installation
    std::string cacheUUID, cacheToken;
    bool b_hasNoOwnAccount = false;   // the player's own server has no account for them yet
    bool b_isOutcomeUnknown = false;  // the outcome of the last request is unknown: log in before the next one
    double d_startAtLogin = 0;        // when the game has started, by its clock at the last login
    std::vector<LoginCallbacks> l_waitingForLogin;
    bool b_isAutomaticLogin = false;  // the current login was started by the game, not by an action of the player
    std::vector<RewardCallbacks> l_rewardCallbacks;
    bool b_isSendingReward = false;  // a pending reward is being sent
    std::string s_currentRoom;       // room of the match started in this run
    bool b_isAttributing = false;
};
