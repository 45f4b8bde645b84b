/*
 * Turns what the game wants from the server into named calls with their fields, and hands these to
 * Ask or Post. An open match is mirrored in Preferences: room and character are written when the
 * start is answered, the place before the end is sent, and all three are deleted when the end is
 * answered. Whatever a closed game or a lost connection leaves there is taken up again by
 * CheckGiveUp or by the next StartBattle. A doubled reward has a mark of its own, which is handled
 * in the same way.
 */
#include "game/services/ClientServerController.h"

#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "game/data/PlayerDataController.h"
#include "game/records/JsonValues.h"
#include "game/services/Errands.h"
#include "game/services/GameServer.h"
#include "game/services/QorvinGDPRUtils.h"
#include "game/shell/Callback.h"

REGISTER_COMPONENT(ClientServerController);

// One function for each call. How they travel stands in ClientServerReplies.cpp.

namespace {

constexpr const char* ROOM = "roomID";
constexpr const char* CHARACTER = "roomID_cID";
constexpr const char* PLACE = "roomPlace";         // played to its end, and perhaps not booked yet
constexpr const char* TO_DOUBLE = "doubleReward";  // a video was watched, and the server hasn't answered yet

// Called inside the functions that build the fields, so the hash is the one of the moment when the
// fields are built, not of the moment when the call was asked for.
std::string Hash() { return PlayerData::Instance().s_hash; }

}  // namespace

void ClientServerController::OnCreate() {
    Instance = this;
    // True keeps a grant from starting a login. FollowLogin can report the gems later, once there
    // is an account.
    PlayerDataController::OnGemsGranted.Add(this, [this] { ReportG(true, {}, {}); });
}

// Both events hold functions that capture this component, so they must go before it does. The
// second one was added in Init. Instance is cleared only if it still points here, so that a
// successor that has already registered keeps its place.
void ClientServerController::OnDestroy() {
    PlayerDataController::OnGemsGranted.Remove(this);
    QorvinGDPRUtils::onGDPRAgreeEvent.Remove(this);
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

// Null before the login, in a dry run, and while callers wait for a login and no character
// profiles have come yet. Callers have to expect it.
const GameProfile* ClientServerController::Tables() const {
    // Between a token and the first account there are none yet.
    const bool areThere = l_waitingForLogin.empty() || !cache_gameProfile.d_charProfile.empty();
    return b_isLoggedIn && !b_dryRun && areThere ? &cache_gameProfile : nullptr;
}

// --- matches

void ClientServerController::StartBattle(const std::string& room, const std::string& character, Success success,
                                         Failure failure) {
    const auto start = [=, this] {
        // An older match must not be completed in this one's place. The server gives up what it still knows of.
        if (!b_dryRun) StopBattle();
        // The doubling belongs to the last match, so its mark must not outlive the start of the
        // next one.
        Preferences::Delete(TO_DOUBLE);
        const auto fields = [=] { return Fields{{"room", room}, {"char", character}}; };
        // The match is saved only with the server's reply: a start that was refused or never
        // arrived leaves nothing behind to be given up.
        Ask(Errands::MATCHES, "startBattle", fields, success, failure,
            [=](const Json&) { SaveBattle(room, character); });
    };
    // A saved place means that the last match was played to its end but not answered. It is sent
    // once more before the new match starts, and the new one starts whether that succeeds or
    // fails.
    if (b_dryRun || !Preferences::Has(PLACE)) return start();
    CompleteBattle(Preferences::Int(PLACE), start, [start](int, const std::string&) { start(); });
}

// The place is saved before the server is asked. If the game closes or the server can't be
// reached, place, room and character are still there for another try.
void ClientServerController::CompleteBattle(int place, Success success, Failure failure) {
    SavePlace(place);
    CompleteBattle(place, Preferences::Text(ROOM), Preferences::Text(CHARACTER), std::move(success),
                   std::move(failure));
}

// Called directly, this one saves no place, so a failure isn't repeated by itself unless the place
// was saved before.
void ClientServerController::CompleteBattle(int place, const std::string& room, const std::string& character,
                                            Success success, Failure failure) {
    const auto fields = [=] {
        return Fields{{"room", room}, {"char", character}, {"r", std::to_string(place)}, {"hc", Hash()}};
    };
    Ask(Errands::MATCHES, "completeBattle", fields, std::move(success), std::move(failure),
        [](const Json&) { StopBattle(); });
}

void ClientServerController::GiveUpBattle(const std::string& room, const std::string& character, Success success,
                                          Failure failure) {
    Ask(
        Errands::MATCHES, "giveupBattle",
        [=] {
            return Fields{{"room", room}, {"char", character}};
        },
        std::move(success), std::move(failure), [](const Json&) { StopBattle(); });
}

// Settles a match that is still saved. Without a place it was left in the middle and is given up;
// with one it is completed. If the place is 2, completeBattle goes out with "r" as 2: code 0 leads
// to giving up, while codes 1 and 2 keep all three keys, so that the check after the next login
// tries again.
void ClientServerController::CheckGiveUp() {
    if (!Preferences::Has(ROOM)) return;
    const auto giveUp = [this] { GiveUpBattle(Preferences::Text(ROOM), Preferences::Text(CHARACTER)); };
    if (!Preferences::Has(PLACE)) return giveUp();
    CompleteBattle(Preferences::Int(PLACE), {}, [giveUp](int code, const std::string&) {
        if (code == 0) giveUp();  // that match isn't known there
    });
}

// The mark is written before the server is asked, so that a reward the player has earned with a
// video survives a closed game. DoubleWhatIsOwed picks it up in the next run.
void ClientServerController::DoubleReward(Success success, Failure failure) {
    if (!b_dryRun) {
        Preferences::SetInt(TO_DOUBLE, 1);
        Preferences::FlushBeside();
    }
    const auto refused = [failure = std::move(failure)](int code, const std::string& why) {
        // A refusal is final and takes the mark away. After code 1 or 2 the mark stays, because
        // the server may not have booked anything.
        if (code == 0) Preferences::Delete(TO_DOUBLE);
        Tarvik::Utils::Callback(failure, code, why);
    };
    Ask(Errands::MATCHES, "doubleReward", {}, std::move(success), refused,
        [](const Json&) { Preferences::Delete(TO_DOUBLE); });
}

// Of an earlier run that ended in between.
void ClientServerController::DoubleWhatIsOwed() {
    // The flag is set by the first call even if there is no mark. Otherwise a second login in the
    // same run could send a doubling again that is still on its way.
    if (std::exchange(b_hasDoubled, true) || !Preferences::Has(TO_DOUBLE)) return;
    DoubleReward();
}

// On disk at once: whoever pulls the plug in a match has given it up.
void ClientServerController::SaveBattle(const std::string& room, const std::string& character) {
    Preferences::SetText(ROOM, room);
    Preferences::SetText(CHARACTER, character);
    Preferences::FlushBeside();
}

void ClientServerController::SavePlace(int place) {
    // A place is saved only beside a room. StartBattle looks at the place alone and relies on
    // this.
    if (!Preferences::Has(ROOM)) return;
    Preferences::SetInt(PLACE, place);
    Preferences::FlushBeside();
}

// Room, character and place are deleted together, since a place left alone would be taken for an
// unbooked match. The saved match goes whichever room the answered call was about.
void ClientServerController::StopBattle() {
    if (!Preferences::Has(ROOM)) return;
    Preferences::Delete(ROOM);
    Preferences::Delete(CHARACTER);
    Preferences::Delete(PLACE);
    Preferences::FlushBeside();
}

// --- characters and skins

void ClientServerController::UnlockCharLv(const std::string& character, Success success, Failure failure) {
    Ask(
        Errands::MATCHES, "unlockCharLv",
        [=] {
            return Fields{{"char", character}};
        },
        std::move(success), std::move(failure));
}

void ClientServerController::BuyChar(const std::string& character, Success success, Failure failure) {
    Ask(
        Errands::MATCHES, "buyChar",
        [=] {
            return Fields{{"char", character}};
        },
        std::move(success), std::move(failure));
}

void ClientServerController::BuySkin(const std::string& skin, Success success, Failure failure) {
    Ask(
        Errands::MATCHES, "buySkin",
        [=] {
            return Fields{{"skin", skin}};
        },
        std::move(success), std::move(failure));
}

void ClientServerController::WatchAdFor(const std::string& skin, Success success, Failure failure) {
    // Counts the requests, whether or not the server accepts them. Dry runs don't count.
    if (!b_dryRun) ++watchAdCount;
    Ask(
        Errands::MATCHES, "watchAdFor",
        [=] {
            return Fields{{"skin", skin}, {"hc", Hash()}};
        },
        std::move(success), std::move(failure));
}

void ClientServerController::RefillEnergy(const std::string& character, Success success, Failure failure) {
    Ask(
        Errands::MATCHES, "refillEnergy",
        [=] {
            return Fields{{"char", character}, {"hc", Hash()}};
        },
        std::move(success), std::move(failure));
}

// --- the player

void ClientServerController::SetName(const std::string& name, Success success, Failure failure) {
    Ask(
        Errands::MATCHES, "setName",
        [=] {
            return Fields{{"name", name}};
        },
        std::move(success), std::move(failure));
}

// With onlyLoggedIn and no login it returns at once and calls neither function. If account calls
// may not go at present, that counts as success and nothing is sent.
void ClientServerController::ReportG(bool onlyLoggedIn, Success success, Failure failure) {
    if (onlyLoggedIn && !b_isLoggedIn) return;
    if (!Errands::ACCOUNT.a_mayGo()) return Tarvik::Utils::Callback(success);
    const auto fields = [this] {
        // The gems are read when the fields are built, so a call that had to wait sends the count
        // of that later moment.
        const std::string gems = std::to_string(PlayerData::Instance().i_coins);
        reportG += "r:" + gems;
        return Fields{{"g", gems}};
    };
    Ask(Errands::ACCOUNT, "reportG", fields, std::move(success), std::move(failure));
}

void ClientServerController::ReportScore(const std::string& board, int score, Success success, Failure failure) {
    const auto fields = [=] { return Fields{{"board", board}, {"score", std::to_string(score)}}; };
    Ask(Errands::SCORES, "reportScore", fields, std::move(success), std::move(failure));
}

void ClientServerController::GetScores(const std::string& board, std::function<void(const ScoreTable&)> done,
                                       Failure failure) {
    if (b_dryRun) return done({});
    const auto fields = [=] { return Fields{{"board", board}}; };
    // Success takes no arguments, so the table is delivered from the function that reads the
    // reply, and the place for success stays empty. A result that can't be read as a table ends as
    // failure 2.
    const auto read = [=](const Json& reply) {
        if (const auto table = ScoreTable::Read(*Tarvik::Utils::Member(reply, "result"))) return done(*table);
        Fail(failure, 2, SERVER_RETURNED_NULL);
    };
    Ask(Errands::SCORES, "getScores", fields, {}, failure, read);
}

// These two only count for whoever runs a server for others.
void ClientServerController::WatchAdSingle(Success success, Failure failure) {
    // With the player's own server, or while account calls may not go, the caller is told of
    // success though nothing was sent.
    if (GameServer::IsOwn() || !Errands::ACCOUNT.a_mayGo()) return Tarvik::Utils::Callback(success);
    Ask(
        Errands::ACCOUNT, "watchAdSingle",
        [] {
            return Fields{{"hc", Hash()}};
        },
        std::move(success), std::move(failure));
}

void ClientServerController::reportInstallation(const std::string& adID, Success success, Failure failure) {
    const bool isTold = !b_dryRun && !GameServer::IsOwn() && Errands::INSTALLATION.a_mayGo();
    if (!isTold) return Tarvik::Utils::Callback(success);
    Post(Errands::INSTALLATION, "reportInstallation", {{"adID", adID}}, std::move(success), std::move(failure));
}

void ClientServerController::ResetAccount(Success success, Failure failure) {
    // Dropping the login makes the next call that needs an account log in afresh.
    Ask(Errands::MATCHES, "resetAccount", {}, std::move(success), std::move(failure),
        [this](const Json&) { b_isLoggedIn = false; });
}

// The characters in the local record are cleared only after the server has reset the account, so a
// failure leaves them as they were. OnReset is called first: its listeners still find the old
// characters in the record.
void ClientServerController::reset() {
    const auto empty = [] {
        OnReset();
        PlayerData::Instance().l_charData.clear();
        PlayerData::SaveAndWrite();
    };
    ResetAccount(empty, [](int code, const std::string& why) { OnResetFailed(code, why); });
}
