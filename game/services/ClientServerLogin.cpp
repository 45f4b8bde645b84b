/*
 * Logs the player in: getToken comes first, then login with that token, then FollowLogin, which
 * takes over the account and sends what earlier runs left open. Whoever asks meanwhile waits in
 * l_waitingForLogin, and EndLogin answers them all at once. Init decides whether the first login
 * starts by itself, which depends on the server and on the player's consent. An account of earlier
 * runs is tied to the installation by syncUserData, and MigrateState remembers that this is done.
 */
#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "game/data/PlayerDataController.h"
#include "game/data/UnpaidGoods.h"
#include "game/records/JsonValues.h"
#include "game/services/ClientServerController.h"
#include "game/services/GameServer.h"
#include "game/services/QorvinGDPRUtils.h"
#include "game/services/RandomIdentifier.h"
#include "game/shell/Callback.h"
#include "game/shell/PlatformSettings.h"

using Tarvik::Utils::Callback;
using Tarvik::Utils::Member;

namespace {

constexpr const char* SECRET = "__dID";
constexpr const char* ACCOUNT = "uid";
constexpr const char* KEY_MIGRATE_STATE = "MigrateState";

}  // namespace

void ClientServerController::Init() {
    fireBaseUserId = Preferences::Text(ACCOUNT);
    MigrateState = Preferences::Int(KEY_MIGRATE_STATE);
    InitOCPA();
    if (GameServer::IsOwn()) return;  // it starts with the first match
    if (GameServer::IsHere()) return Login();
    // Reached only if the server is neither the player's own nor here: then consent decides. The
    // listener stays for later answers, so agreeing logs in if that hasn't happened, and refusing
    // stops a login that nobody waits for.
    QorvinGDPRUtils::onGDPRAgreeEvent.Add(this, [this](bool isAgreed) {
        if (isAgreed && !b_isLoggedIn) Login();
        if (!isAgreed) DropUnaskedLogin();
    });
    if (QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed()) Login();
}

// One that the game began by itself and nobody waits for.
void ClientServerController::DropUnaskedLogin() {
    // One function is enough to count as waiting. The logins that Init starts have neither, and a
    // single caller who does wait keeps the whole login alive.
    const auto isAwaited = [](const Waiting& waiting) { return waiting.m_success || waiting.m_failure; };
    if (l_waitingForLogin.empty() || std::ranges::any_of(l_waitingForLogin, isAwaited)) return;
    m_request.Cancel();
    // The queue must be emptied with the request. Login sends only when its entry is the first
    // one, so a forgotten entry would block every later login.
    l_waitingForLogin.clear();
    b_isLoggedIn = false;
}

std::string ClientServerController::GetDUID() { return RandomIdentifier(SECRET); }

// --- one login at a time: whoever asks meanwhile waits for it

void ClientServerController::Login(Success success, Failure failure) {
    if (b_dryRun) {
        b_isLoggedIn = true;
        return Callback(success);
    }
    l_waitingForLogin.push_back({std::move(success), std::move(failure)});
    // The first caller makes the size 1 and starts the login. A second one makes it 2 and just
    // waits for the same outcome.
    if (l_waitingForLogin.size() == 1) LoginWithKesh();
}

void ClientServerController::LoginWithKesh() {
    const Failure fail = [this](int code, const std::string& why) {
        // A token without its account would let later calls skip the login.
        b_isLoggedIn = false;
        EndLogin(code, why);
    };
    const auto login = [=, this](const std::string& token) {
        Fields fields{{"token", token},
                      {"bID", PlatformSettings::GetCurrentPlatformInfo()->bundleID},
                      {"v", PlatformSettings::GetCurrentPlatformInfo()->version},
                      {"dID", GetDUID()}};
        // The player's own server has lost its data: the record knows what he had.
        if (b_isNewThere) fields.emplace_back("User", PlayerData_Remote::Describe(PlayerData::Instance()));
        Post(
            "login", std::move(fields), [this] { EndLogin(-1, {}); }, fail,
            [this](const Json& reply) { FollowLogin(reply); });
    };
    // False, because this already is the login: with true, RetrieveToken would call Login, join
    // the queue and wait for itself.
    getToken([=, this] { RetrieveToken(login, fail, false); }, fail);
}

// The platform's own identity service: none is connected.
void ClientServerController::LoginWithFirebase(const Success&, const Failure& failure) {
    Callback(failure, 0, std::string("The anonymous sign-in failed: there is no identity service"));
}

// A code below 0 stands for success; 0 and above are the codes of Failure.
void ClientServerController::EndLogin(int code, const std::string& why) {
    // The queue is emptied before the first function is called. One that calls Login again
    // therefore starts a new login and doesn't change the list that is being walked through.
    for (const Waiting& waiting : std::exchange(l_waitingForLogin, {})) {
        if (code < 0) {
            Callback(waiting.m_success);
        } else {
            Callback(waiting.m_failure, code, why);
        }
    }
}

void ClientServerController::FollowLogin(const Json& reply) {
    b_isLoggedIn = true;
    // Comes before the reports, because ReportG reads the gems from the record that is filled
    // here.
    FullyResetData(reply);
    UnpaidGoods::PayWhatCame();
    datatest += ",login sync";
    const PlayerDataController* record = PlayerDataController::Instance;
    // Syncing takes the place of the report of gems. A new save isn't reported either.
    if (CheckSyncUserData()) {
        syncUserData({}, {});
    } else if (!record || !record->b_newSave) {
        ReportG(true, {}, {});
    }
    // Both look for marks on disk and do nothing if there are none.
    DoubleWhatIsOwed();
    CheckGiveUp();
}

// Success gets no token: it is handed out by RetrieveToken from cacheToken.
void ClientServerController::getToken(Success success, Failure failure) {
    Post("getToken", {{"dID", GetDUID()}}, std::move(success), std::move(failure));
}

void ClientServerController::RetrieveToken(TokenCallback callback, Failure failure, bool autoLogin) {
    // During a login the token may be there and the account not yet.
    if (!autoLogin || (b_isLoggedIn && l_waitingForLogin.empty())) return Callback(callback, cacheToken);
    // The second time with false, so the token is handed out after the login and no further login
    // can follow.
    Login([=, this] { RetrieveToken(callback, failure, false); }, failure);
}

// What the reply lists replaces what the record held.
void ClientServerController::FullyResetData(const Json& reply) {
    const Json* result = Member(reply, "result");
    const Json* user = result ? Member(*result, "User") : nullptr;
    // A reply without a user object leaves the record as it was.
    if (!user || !user->is_object()) return;
    cache_playerData.DecodeJson(*user, PlayerData::Instance(), true);
    serverCoin = std::to_string(PlayerData::Instance().i_coins);
}

// --- the account of earlier runs is tied to this installation, once

void ClientServerController::syncUserData(Success success, Failure failure) {
    if (b_dryRun) return Callback(success);
    const auto send = [=, this](const std::string& token) {
        Fields fields{{"token", token},
                      {"bID", PlatformSettings::GetCurrentPlatformInfo()->bundleID},
                      {"userID", fireBaseUserId},
                      {"hc", PlayerData::Instance().s_hash},
                      {"v", PlatformSettings::GetCurrentPlatformInfo()->version},
                      {"dID", GetDUID()}};
        const auto follow = [this](const Json& reply) {
            Log::Info("syncUserData success!");
            syncDataDebug = "syncUserData success!";
            savedata = requestData;
            syncDataSuccess = true;
            FullyResetData(reply);
            datatest += "sync data";
            // Remembered only once the reply is in, so a failed attempt isn't taken for a finished
            // one.
            MigrateState = 1;
            Preferences::SetInt(KEY_MIGRATE_STATE, MigrateState);
            Preferences::FlushBeside();
            getToken({}, {});
        };
        const auto fail = [=, this](int code, const std::string& why) {
            Callback(failure, code, why);
            syncDataDebug = "Failed:" + std::to_string(code) + "," + why;
            Log::Warning("syncUserData {}", syncDataDebug);
            datatest += "sync failed";
        };
        Post("syncUserData", std::move(fields), success, fail, follow);
    };
    // True lets this wait for an account. If others are still waiting for a login, it joins their
    // queue and sends when that login has ended.
    RetrieveToken(send, failure, true);
}
