/*
 * Sends the player's actions to the game server as named commands with their own fields. Purchases
 * pass through Buy, which checks a final refusal against the player's record, and rewards for
 * watched videos go to SubmitReward, which keeps them pending. SendCommand carries the other
 * commands and adds the token; only the report of an installation is posted without an account.
 * Where fields are passed as a function, they are filled in when the request is sent, possibly
 * after a login has changed the record.
 */
#include "game/model/services/ClientServerController.h"

#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/Purposes.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/model/shell/Callback.h"
#include "game/records/JsonValues.h"

REGISTER_COMPONENT(ClientServerController);

// One function per command. ClientServerReplies.cpp sends the requests and handles the replies.

namespace {

std::string Hash() { return PlayerData::Instance().s_hash; }

}  // namespace

void ClientServerController::OnCreate() {
    Instance = this;
    // With true as the first argument, gems granted while logged out cause neither a request nor a
    // login here. HandleLoginReply can report the count later.
    PlayerDataController::OnGemsGranted.Add(this, [this] { ReportG(true, {}, {}); });
}

void ClientServerController::OnDestroy() {
    PlayerDataController::OnGemsGranted.Remove(this);
    QorvinGDPRUtils::onGDPRAgreeEvent.Remove(this);
    // Another instance may have taken over Instance in the meantime; clearing it then would cut
    // off the live one.
    if (Instance == this) Instance = nullptr;
}

void ClientServerController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_dryRun);
    FIELD(b_isLoggedIn, {.readOnly = true});
    FIELD(savedata, {.readOnly = true});
    FIELD(syncDataDebug, {.readOnly = true});
    FIELD(syncDataSuccess, {.readOnly = true});
    FIELD(reportG, {.readOnly = true});
    FIELD(serverCoin, {.readOnly = true});
    FIELD(datatest, {.readOnly = true});
    FIELD(watchAdCount, {.readOnly = true});
    BindHooks(binder);
}

// Null during a dry run or while there are no tables. Example: the first login already has a
// token, so b_isLoggedIn is true, but a caller is still waiting and d_charProfile is empty: the
// result is null. During a later login, the old tables stay in use.
const GameProfile* ClientServerController::GetGameProfile() const {
    // While logged out, use the tables of the last login. Between receiving a token and the first account, there are
    // none.
    const bool areThere = b_isLoggedIn ? l_waitingForLogin.empty() || !cache_gameProfile.d_charProfile.empty()
                                       : !cache_gameProfile.playerProfile.l_exps.empty();
    return areThere && !b_dryRun ? &cache_gameProfile : nullptr;
}

// --- characters and skins

// If the answer to an earlier purchase was lost, the item has already arrived with the login before this request. The
// server's refusal then means that the player owns it, which counts as success.
void ClientServerController::Buy(const std::string& command, MakeFields fields, std::function<bool()> isThere,
                                 Success success, Failure failure) {
    // Only a final refusal consults isThere, and only at that moment, so it sees the record after
    // any login that preceded the request. Other failures are passed on with their reason.
    const auto refused = [=](Reason reason, const std::string& why) {
        if (reason.b_isFinal && isThere()) return Tarvik::Utils::Callback(success);
        Tarvik::Utils::Callback(failure, reason, why);
    };
    SendCommand(Purposes::MATCHES, command, std::move(fields), success, refused);
}

void ClientServerController::UnlockCharLv(const std::string& character, Success success, Failure failure) {
    const auto level = [character] {
        const CharData* owned = PlayerData::Instance().GetCharData(character);
        return owned ? owned->i_lvl : 0;
    };
    // The level before is captured at the call, but compared only after a refusal. With 3 at the
    // call and 4 in the record by then, the lost purchase has arrived; if it is still 3, the
    // refusal stands. A character that isn't owned counts as 0.
    Buy(
        "unlockCharLv", [=] { return Fields{{"char", character}}; }, [=, before = level()] { return level() > before; },
        std::move(success), std::move(failure));
}

// Unlike UnlockCharLv, this compares no earlier state: an unlocked character turns a final refusal
// into success even if it was unlocked before the call.
void ClientServerController::BuyChar(const std::string& character, Success success, Failure failure) {
    Buy(
        "buyChar", [=] { return Fields{{"char", character}}; },
        [=] { return !PlayerData::Instance().IsCharLocked(character); }, std::move(success), std::move(failure));
}

void ClientServerController::BuySkin(const std::string& skin, Success success, Failure failure) {
    const auto isThere = [=] {
        const auto owns = [&](const CharData& one) { return std::ranges::count(one.l_csIDs, skin) > 0; };
        return std::ranges::any_of(PlayerData::Instance().l_charData, owns);
    };
    Buy("buySkin", [=] { return Fields{{"skin", skin}}; }, isThere, std::move(success), std::move(failure));
}

void ClientServerController::WatchAdFor(const std::string& skin, Success success, Failure failure) {
    if (!b_dryRun) ++watchAdCount;
    // The hash is read now and stored with the reward, while WatchAdSingle reads it only when its
    // request is sent.
    SubmitReward({"watchAdFor", skin, {{"skin", skin}, {"hc", Hash()}}}, std::move(success), std::move(failure));
}

void ClientServerController::RefillEnergy(const std::string& character, Success success, Failure failure) {
    SubmitReward({"refillEnergy", character, {{"char", character}, {"hc", Hash()}}}, std::move(success),
                 std::move(failure));
}

// --- player

void ClientServerController::SetName(const std::string& name, Success success, Failure failure) {
    SendCommand(
        Purposes::MATCHES, "setName", [=] { return Fields{{"name", name}}; }, std::move(success), std::move(failure));
}

void ClientServerController::ReportG(bool onlyLoggedIn, Success success, Failure failure) {
    if (onlyLoggedIn && !b_isLoggedIn) return;
    if (!Purposes::ACCOUNT.a_isAllowed()) return Tarvik::Utils::Callback(success);
    // Runs when the request is sent: if the count is 50 at the call and a login brings it to 80,
    // then 80 is reported and r:80 is appended to reportG.
    const auto fields = [this] {
        const std::string gems = std::to_string(PlayerData::Instance().i_coins);
        reportG += "r:" + gems;
        return Fields{{"g", gems}};
    };
    SendCommand(Purposes::ACCOUNT, "reportG", fields, std::move(success), std::move(failure));
}

void ClientServerController::ReportScore(const std::string& board, int score, Success success, Failure failure) {
    const auto fields = [=] { return Fields{{"board", board}, {"score", std::to_string(score)}}; };
    SendCommand(Purposes::SCORES, "reportScore", fields, std::move(success), std::move(failure));
}

void ClientServerController::GetScores(const std::string& board, std::function<void(const ScoreTable&)> done,
                                       Failure failure) {
    if (b_dryRun) return done({});
    const auto fields = [=] { return Fields{{"board", board}}; };
    // Success carries no data, so done is called from this follow-up and the success argument
    // below stays empty. A table that can't be read ends in a failure with code 2.
    const auto read = [=, this](const Json& reply) {
        if (const auto table = ScoreTable::Read(*Tarvik::Utils::Member(reply, "result"))) return done(*table);
        Fail(failure, {2}, SERVER_RETURNED_NULL);
    };
    SendCommand(Purposes::SCORES, "getScores", fields, {}, failure, read);
}

// WatchAdSingle and reportInstallation only matter to operators of public servers.
void ClientServerController::WatchAdSingle(Success success, Failure failure) {
    if (GameServer::IsOwn() || !Purposes::ACCOUNT.a_isAllowed()) return Tarvik::Utils::Callback(success);
    SendCommand(
        Purposes::ACCOUNT, "watchAdSingle", [] { return Fields{{"hc", Hash()}}; }, std::move(success),
        std::move(failure));
}

void ClientServerController::reportInstallation(const std::string& adID, Success success, Failure failure) {
    const bool isTold = !b_dryRun && !GameServer::IsOwn() && Purposes::INSTALLATION.a_isAllowed();
    if (!isTold) return Tarvik::Utils::Callback(success);
    // Posted directly instead of through SendCommand, so the request carries no token and needs no
    // login.
    Post(Purposes::INSTALLATION, "reportInstallation", {{"adID", adID}}, std::move(success), std::move(failure));
}

void ClientServerController::ResetAccount(Success success, Failure failure) {
    // Clearing b_isLoggedIn makes NeedsLogin true, so the account is fetched again before it is
    // next needed.
    SendCommand(Purposes::MATCHES, "resetAccount", {}, std::move(success), std::move(failure),
                [this](const Json&) { b_isLoggedIn = false; });
}

void ClientServerController::reset() {
    // Runs only on success, so a failed reset leaves the characters alone. OnReset is raised
    // before the list is cleared and written.
    const auto empty = [] {
        OnReset();
        PlayerData::Instance().l_charData.clear();
        PlayerData::SaveAndWrite();
    };
    ResetAccount(empty, [](int code, const std::string& why) { OnResetFailed(code, why); });
}
