#pragma once

#include "engine/base/Event.h"
#include "engine/net/Http.h"
#include "engine/scene/Component.h"
#include "game/model/player/PlayerData_Remote.h"
#include "game/records/GameProfile.h"
#include "game/records/Promise.h"
#include "game/records/ScoreTable.h"

#include <functional>
#include <optional>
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
// Exactly one of the two functions is called, once; either may be left out. When success is called, the player's
// record already holds what the server answered. Gems are paid by the caller, multiplayer coins by the server. `why`
// is a sentence in the player's language.
//
// What is bought is asked for once: who is told of a failure may press again. What was won or watched for is a promise:
// it stands in the player's record until the server has booked it or said no for good (ClientServerPromises.cpp).
//
// Logging in takes two requests: "getToken" trades the secret of this installation for a token, "login" brings the
// account. What the login's answer lists replaces what the record held.
class ClientServerController : public Component {
public:
    static inline Ref<ClientServerController> Instance;

    using Success = std::function<void()>;
    // Most callers want the number alone, and take an int.
    struct Reason {
        int i_code = 0;          // 0: the server refused. 1: it couldn't be reached. 2: its answer made no sense.
        bool b_isFinal = false;  // a no; anything else may be another answer the next time
        operator int() const { return i_code; }
    };
    using Failure = std::function<void(Reason code, const std::string& why)>;
    static constexpr const char* NO_INTERNET_CONNECTION = "NO_INTERNET_CONNECTION";
    static constexpr const char* SERVER_RETURNED_NULL = "SERVER_RETURNED_NULL";
    using TokenCallback = std::function<void(const std::string& token)>;
    using Json = nlohmann::ordered_json;

    PlayerData_Remote cache_playerData;  // what the server sent last
    GameProfile cache_gameProfile;
    // Nothing is asked and every call succeeds: the caller changes the player's record himself.
    bool b_dryRun = false;
    bool b_isLoggedIn = false;                              // a token is there
    static constexpr bool UseKeshLogin() { return false; }  // the publisher's own login
    bool firebaseUser() const { return !fireBaseUserId.empty(); }
    // The server's tables, from the first login on. They stay in force while it can't be reached, until it sends
    // others.
    const GameProfile* Tables() const;
    // Nobody has logged in, or the server may have done something since that it couldn't tell.
    bool NeedsLogin() const { return !b_dryRun && (!b_isLoggedIn || b_isBehind); }

    // With a server's address in the settings this logs in if it may unasked; else the first match does.
    void Init();
    void Login(Success success = {}, Failure failure = {});
    void ResetAccount(Success success = {}, Failure failure = {});
    // The secret of this installation, the key to its account. For the game server alone.
    static std::string GetDUID();

    // --- public matches. Private ones aren't booked.
    void StartBattle(const std::string& room, const std::string& character, Success success = {}, Failure failure = {});
    // place: 1 to 4. Without a room: the match that was started last.
    void CompleteBattle(int place, Success success = {}, Failure failure = {});
    void CompleteBattle(int place, const std::string& room, const std::string& character, Success success = {},
                        Failure failure = {});
    void GiveUpBattle() { CheckGiveUp(); }
    void GiveUpBattle(const std::string& room, const std::string& character, Success success = {},
                      Failure failure = {});
    // The match that was started last, unless it has ended.
    void CheckGiveUp();
    void DoubleReward(Success success = {}, Failure failure = {});  // of the last match, after a video
    static void SaveBattle(const std::string& room, const std::string& character);
    // Played to its end: whatever happens before CompleteBattle is called, the place counts.
    static void SavePlace(int place);
    static void StopBattle();

    // --- characters ("c1") and skins ("s1_2")
    void UnlockCharLv(const std::string& character, Success success = {}, Failure failure = {});
    void BuyChar(const std::string& character, Success success = {}, Failure failure = {});
    void BuySkin(const std::string& skin, Success success = {}, Failure failure = {});
    void WatchAdFor(const std::string& skin, Success success = {}, Failure failure = {});
    void RefillEnergy(const std::string& character, Success success = {}, Failure failure = {});
    // A video was watched for this character or skin, and isn't booked yet: asked for again, it needs no other one.
    static bool IsPromised(std::string_view what);

    void SetName(const std::string& name, Success success = {}, Failure failure = {});
    // The gems that the player has. While logged out and asked for only then, nobody is called.
    void ReportG(bool onlyLoggedIn, Success success, Failure failure);
    void WatchAdSingle(Success success, Failure failure);
    void reportInstallation(const std::string& adID, Success success, Failure failure);
    void ClaimAchievement(const std::string& /*key*/, int /*gemsAfter*/, Success success, Failure) {
        if (success) success();  // nothing is asked of the server
    }
    // --- the table of best scores. Whoever leads from here to there has asked the player (SocialController).
    void ReportScore(const std::string& board, int score, Success success, Failure failure);
    void GetScores(const std::string& board, std::function<void(const ScoreTable&)> done, Failure failure);

    // What a pack unlocks for good: countries, boards, advantages (ProcessIAP.cpp).
    static void ProcessIAP(const InAppPurchaseInfo& info);

    // --- which advertisement brought this player (ClientServerAttribution.cpp). Asked every 3 s until the promotion
    // server knows, then never again; only with address and key in the settings, and with his yes.
    std::string OCPADATA;                // the last answer, for developers
    static inline std::string OCPA_KEY;  // 16 characters that it shares
    static inline int PRODUCT_ID = 0;    // the game's number there
    int OCPAState = 0;                   // 1: it knows
    bool startCheckOCPA = false;
    float checkOCPATimer = 0;                     // seconds since the last attempt has ended
    void OCPA(Success success, Failure failure);  // one attempt; neither is called
    static std::string OCPA_SIGN();
    static std::string OCPA_URL();

    // --- for developers
    static inline std::string requestData;  // the last reply, without its token
    std::string savedata = "savedata", syncDataDebug, reportG, serverCoin, datatest;
    bool syncDataSuccess = false;
    int watchAdCount = 0;
    void reset();  // the account, as new
    // Calls by name, with what these fields hold (ClientServerHooks.cpp).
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
    void d_debug();   // logs an account as the server would describe it
    void d_inject();  // takes over the answer that s_inject holds
    std::string s_inject = R"({"result":{"User":{"c":100,"so":{"buy":{"c4":{"fee":{"c":5000},"st":0,"et":1}}}}}})";
    // Prices of characters and skins as JSON, and back into the lists.
    void cptojs();
    void jstocp();
    std::string s_charProfile_inject, s_skinProfile_inject;
    std::vector<CharProfile> l_charProfile_inject;
    std::vector<SkinProfile> l_skinProfile_inject;
    static void d_logJToken(const Json& value, int depth = 0);  // a name or value a line

    static inline Event<> OnReset{"ClientServerController.OnReset"};
    static inline Event<int, const std::string&> OnResetFailed{"ClientServerController.OnResetFailed"};

    void OnCreate() override;
    void OnFrame() override { CountTowardsOCPA(); }
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    using Fields = std::vector<std::pair<std::string, std::string>>;
    using MakeFields = std::function<Fields()>;
    using FollowUp = std::function<void(const Json& reply)>;
    struct Waiting {
        const Errand* m_errand;
        Success m_success;
        Failure m_failure;
    };

    struct WaitingForBooking {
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
    void CountTowardsOCPA();
    void TakeOCPA(const HttpCall& call);
    static HttpRequest Post(const std::string& address, const Fields& fields);  // scrambled

    // --- logging in (ClientServerLogin.cpp)
    void LoginFor(const Errand& errand, Success success, Failure failure);
    void LoginWithKesh();
    void EndUnaskedLogin();
    void LoginWithFirebase(const Success& success, const Failure& failure);
    void getToken(const Errand& errand, Success success, Failure failure);
    void RetrieveToken(const Errand& errand, TokenCallback callback, Failure failure, bool autoLogin);
    void EndLogin(std::optional<Reason> failed, const std::string& why);
    void BeginForOthers(Reason reason, const std::string& why);
    void FollowLogin(const Json& reply);
    void FullyResetData(const Json& reply);
    void TellName(const Json& reply);
    bool CheckSyncUserData() const { return !UseKeshLogin() && MigrateState != 1 && firebaseUser(); }
    void syncUserData(const Errand& errand, Success success, Failure failure);

    // --- what was won or watched for (ClientServerPromises.cpp)
    void Book(Promise promise, Success success, Failure failure);
    void SendPromises();
    void EndPromise(const Promise& promise);
    void PutOff(Reason reason, const std::string& why);
    std::vector<WaitingForBooking> TakeWaitingFor(const Promise& promise);
    static Battle LastBattle();
    static Promise Result(int place, const Battle& battle);
    void SettleEarlierRuns();
    static std::string LastBookedAccount();
    static void BeginMatchAnew();
    static void TakeOldMarks();

    // --- requests and replies (ClientServerReplies.cpp)
    // The command with token, bundle and version around its own fields, which are asked for when it leaves.
    void Ask(const Errand& errand, const std::string& command, MakeFields fields, Success success, Failure failure,
             FollowUp followUp = {}, bool isSecondTry = false);
    // tokenRefused is called in place of failure when the server doesn't know the token.
    void Post(const Errand& errand, const std::string& command, Fields fields, Success success, Failure failure,
              FollowUp followUp = {}, Success tokenRefused = {});
    using Answered = std::function<void(const HttpCall& reply)>;
    void Send(const Errand& errand, const std::string& command, const std::string& body, const Answered& answered,
              bool isSecondTry);
    void HandleFinishedRequest(const HttpCall& call, const Success& success, const Failure& failure,
                               const FollowUp& followUp);
    void Apply(const Json& result);
    void Fail(const Failure& failure, Reason reason, const std::string& error);

    static constexpr size_t LONGEST_ACCOUNT = 128;
    std::string fireBaseUserId;  // the account of earlier runs
    int MigrateState = 0;        // 1: it is tied to this installation
    std::string cacheUUID, cacheToken;
    bool b_isNewThere = false;  // the player's own server has no account of him yet
    bool b_isBehind = false;    // what the server did last isn't known: the next call logs in first
    std::vector<Waiting> l_waitingForLogin;
    bool b_isUnasked = false;  // nothing but the game's own habits needed this login yet
    std::vector<WaitingForBooking> l_waitingForBooking;
    bool b_isBooking = false;  // the first of the promises is on its way
    std::string s_roomNow;     // of the match that was started in this run
    bool b_isAttributing = false;
};
