/*
 * Logs in to the game server and brings the player's record in line with the account it returns.
 * LoginFor queues each caller in l_waitingForLogin, and the first one starts LoginWithKesh, which
 * requests a token and then the account. HandleLoginReply applies the account and starts the work
 * that depends on it, including the migration in syncUserData. FinishLogin then answers all
 * waiting callers, unless consent was withdrawn: RestartLoginForOthers fails only the callers
 * whose purpose is no longer allowed and starts again for the rest.
 */
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "game/model/player/PendingPurchases.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/Purposes.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/model/services/RandomIdentifier.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/records/JsonValues.h"

using Tarvik::Utils::Callback;
using Tarvik::Utils::Member;

namespace {

constexpr const char* DEVICE_ID_KEY = "__dID";
constexpr const char* ACCOUNT_KEY = "uid";
constexpr const char* KEY_MIGRATE_STATE = "MigrateState";

// Changes only if the clock is set, or if the computer was suspended.
double StartTime() { return TimeController::d_currentTime() - Clock::RealTime(); }

}  // namespace

void ClientServerController::Init() {
    fireBaseUserId = Preferences::Text(ACCOUNT_KEY);
    // An id of 129 characters is dropped, one of 128 is kept. Without an id, CheckSyncUserData is
    // false and no migration is attempted.
    if (fireBaseUserId.size() > MAX_ACCOUNT_LENGTH) fireBaseUserId.clear();
    MigrateState = Preferences::Int(KEY_MIGRATE_STATE);
    MigratePendingRewards();
    InitOCPA();
    if (GameServer::IsOwn()) return;  // the player's own server is started by the first match
    const auto begin = [this] {
        if (Purposes::ACCOUNT.a_isAllowed() && !b_isLoggedIn) LoginFor(Purposes::ACCOUNT, {}, {});
    };
    // The login may start now or when the player agrees later. OnDestroy removes this handler,
    // which captures this.
    QorvinGDPRUtils::onGDPRAgreeEvent.Add(this,
                                          [this, begin](bool isAgreed) { isAgreed ? begin() : EndUnaskedLogin(); });
    begin();
}

// Running requests are cancelled by the network layer.
void ClientServerController::EndUnaskedLogin() {
    // A login that the player's own action needed is kept. Otherwise the next command that needs
    // the account logs in again.
    if (b_isAutomaticLogin && !Purposes::ACCOUNT.a_isAllowed()) b_isLoggedIn = false;
}

// The account's times, which were converted to the game's clock, are wrong then.
bool ClientServerController::WasClockSet() const {
    constexpr double TOLERANCE_SECONDS = 10;
    // The start time stays constant while both clocks advance together. Example: 1000 at the login
    // and 4600 now means that the clock was set forward by an hour, so the result is true.
    // Deviations of up to 10 s are tolerated, and with a lead of 0 the result is false.
    return cache_playerData.d_clockLead != 0 && std::abs(StartTime() - d_startAtLogin) > TOLERANCE_SECONDS;
}

std::string ClientServerController::GetDUID() { return RandomIdentifier(DEVICE_ID_KEY); }

// --- only one login at a time; further callers wait for it

void ClientServerController::Login(Success success, Failure failure) {
    LoginFor(Purposes::MATCHES, std::move(success), std::move(failure));
}

void ClientServerController::LoginFor(const Purpose& purpose, Success success, Failure failure) {
    if (b_dryRun) {
        b_isLoggedIn = true;
        return Callback(success);
    }
    l_waitingForLogin.push_back({&purpose, std::move(success), std::move(failure)});
    // Only the caller that finds the queue empty starts a login; starting one for each caller
    // would run several at once.
    if (l_waitingForLogin.size() == 1) LoginWithKesh();
}

void ClientServerController::LoginWithKesh() {
    const Purpose& purpose = *l_waitingForLogin.front().m_purpose;
    // Purposes are told apart by address, so callers must pass the shared objects and never a
    // copy.
    b_isAutomaticLogin = &purpose == &Purposes::ACCOUNT;
    const Failure fail = [this, &purpose](Reason reason, const std::string& why) {
        // A token without an account would make later calls skip the login.
        b_isLoggedIn = false;
        purpose.a_isAllowed() ? FinishLogin(reason, why) : RestartLoginForOthers(reason, why);
    };
    const auto loggedIn = [this] {
        // Must precede FinishLogin: the waiting callers run inside it, and NeedsLogin would still
        // be true for them.
        b_isOutcomeUnknown = false;
        d_startAtLogin = StartTime();
        FinishLogin({}, {});
    };
    const auto login = [=, &purpose, this](const std::string& token) {
        Fields fields{{"token", token},
                      {"bID", PlatformSettings::GetCurrentPlatformInfo()->bundleID},
                      {"v", PlatformSettings::GetCurrentPlatformInfo()->version},
                      {"dID", GetDUID()}};
        // The player's own server has lost its data: restore it from the record.
        if (b_hasNoOwnAccount) fields.emplace_back("User", LastConfirmedAccount());
        Post(purpose, "login", std::move(fields), loggedIn, fail,
             [this](const Json& reply) { HandleLoginReply(reply); });
    };
    // The success callback of getToken carries no token, so RetrieveToken reads it from
    // cacheToken. The false is essential: with true, the call would see that callers are waiting,
    // join the queue itself, and the login it waits for would never continue.
    getToken(purpose, [=, &purpose, this] { RetrieveToken(purpose, login, fail, false); }, fail);
}

// The platform's identity service; not connected.
void ClientServerController::LoginWithFirebase(const Success&, const Failure& failure) {
    Callback(failure, Reason{}, std::string("The anonymous sign-in failed: there is no identity service"));
}

void ClientServerController::FinishLogin(std::optional<Reason> failed, const std::string& why) {
    // The queue is emptied before the callbacks run, so a callback that asks for another login
    // starts a new one instead of joining the finished one.
    for (const LoginCallbacks& callbacks : std::exchange(l_waitingForLogin, {})) {
        if (failed) {
            Callback(callbacks.m_failure, *failed, why);
        } else {
            Callback(callbacks.m_success);
        }
    }
}

// The login was cancelled because the player withdrew consent: callers with another purpose start a new one.
void ClientServerController::RestartLoginForOthers(Reason reason, const std::string& why) {
    std::vector<LoginCallbacks> unwanted = std::exchange(l_waitingForLogin, {});
    // Moves the callers without consent to the front and returns the rest, in their old order.
    // Example: account, match, account with only matches allowed leaves the match in the queue and
    // both account callers in unwanted.
    const auto others = std::ranges::stable_partition(
        unwanted, [](const LoginCallbacks& one) { return !one.m_purpose->a_isAllowed(); });
    l_waitingForLogin.assign(others.begin(), others.end());
    unwanted.erase(others.begin(), others.end());
    // Comes before the failure callbacks: if the queue is empty, a callback that asks for a login
    // starts one itself, and this check would then start a second.
    if (!l_waitingForLogin.empty()) LoginWithKesh();
    for (const LoginCallbacks& callbacks : unwanted) Callback(callbacks.m_failure, reason, why);
}

void ClientServerController::HandleLoginReply(const Json& reply) {
    b_isLoggedIn = true;
    // Comes before the other steps because it replaces the record's data and would overwrite what
    // they change.
    FullyResetData(reply);
    PendingPurchases::PayDelivered();
    SyncName(reply);
    datatest += ",login sync";
    const PlayerDataController* record = PlayerDataController::Instance;
    if (CheckSyncUserData()) {
        syncUserData(b_isAutomaticLogin ? Purposes::ACCOUNT : Purposes::MATCHES, {}, {});
    } else if (!record || !record->b_newSave) {
        ReportG(true, {}, {});
    }
    // The flag is cleared as it is read, so the account is restored and the match start queued
    // again only once.
    if (std::exchange(b_hasNoOwnAccount, false)) RequeueMatchStart();
    SettleEarlierRuns();
}

// Sends the player's name if the server has another or none. A login without the player's action only sends it to a
// server on this device.
void ClientServerController::SyncName(const Json& reply) {
    if (b_isAutomaticLogin && !GameServer::IsLocal()) return;
    const Json* result = Member(reply, "result");
    const Json* user = result ? Member(*result, "User") : nullptr;
    const std::string& name = PlayerData::Instance().s_name;
    if (!user) return;
    const Json* known = Member(*user, "n");
    // A missing name counts as different. Example: if the server has Ann and the record has Bob,
    // Bob is sent.
    if (!known || *known != name) SetName(name);
}

void ClientServerController::getToken(const Purpose& purpose, Success success, Failure failure) {
    Post(purpose, "getToken", {{"dID", GetDUID()}}, std::move(success), std::move(failure));
}

void ClientServerController::RetrieveToken(const Purpose& purpose, TokenCallback callback, Failure failure,
                                           bool autoLogin) {
    // If a caller with another purpose joins a running automatic login, it counts as the player's
    // own from then on, and EndUnaskedLogin leaves it alone.
    if (&purpose != &Purposes::ACCOUNT) b_isAutomaticLogin = false;
    // During a login, the token may arrive before the account.
    if (!autoLogin || (!NeedsLogin() && l_waitingForLogin.empty())) return Callback(callback, cacheToken);
    // The second call passes false, so it takes the token without checking again and can't loop.
    LoginFor(purpose, [=, &purpose, this] { RetrieveToken(purpose, callback, failure, false); }, failure);
}

// The data in the reply replaces that of the record.
void ClientServerController::FullyResetData(const Json& reply) {
    const Json* result = Member(reply, "result");
    const Json* user = result ? Member(*result, "User") : nullptr;
    // A reply without an account leaves the record and the cached account unchanged.
    if (!user || !user->is_object()) return;
    cache_playerData.DecodeJson(*user, PlayerData::Instance(), true);
    serverCoin = std::to_string(PlayerData::Instance().i_coins);
}

// --- migration: links the account of earlier runs to this installation, once

void ClientServerController::syncUserData(const Purpose& purpose, Success success, Failure failure) {
    if (b_dryRun) return Callback(success);
    const auto send = [=, &purpose, this](const std::string& token) {
        Fields fields{{"token", token},
                      {"bID", PlatformSettings::GetCurrentPlatformInfo()->bundleID},
                      {"userID", fireBaseUserId},
                      {"hc", PlayerData::Instance().s_hash},
                      {"v", PlatformSettings::GetCurrentPlatformInfo()->version},
                      {"dID", GetDUID()}};
        const auto follow = [this, &purpose](const Json& reply) {
            Log::Info("syncUserData success!");
            syncDataDebug = "syncUserData success!";
            savedata = requestData;
            syncDataSuccess = true;
            FullyResetData(reply);
            datatest += "sync data";
            // Saved only after the server has confirmed the link, so a failed attempt is repeated
            // after a later login.
            MigrateState = 1;
            Preferences::SetInt(KEY_MIGRATE_STATE, MigrateState);
            Preferences::FlushAsync();
            getToken(purpose, {}, {});
        };
        const auto fail = [=, this](Reason reason, const std::string& why) {
            Callback(failure, reason, why);
            syncDataDebug = "Failed:" + std::to_string(reason) + "," + why;
            Log::Warning("syncUserData {}", syncDataDebug);
            datatest += "sync failed";
        };
        Post(purpose, "syncUserData", std::move(fields), success, fail, follow);
    };
    // With true, the request waits for a login that is still running, or starts one if needed,
    // instead of using an outdated token.
    RetrieveToken(purpose, send, failure, true);
}
