#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/Errands.h"
#include "game/model/services/GameServer.h"
#include "game/model/shell/Callback.h"

// What the player has won, or watched a video for, can't be forgotten:
//
//   Book            writes it into his record, then sends what stands there, one by one, oldest first
//   it is booked    in one write with what the server gave for it, it leaves the record
//   a final no      it leaves the record
//   anything else   it stays, and all behind it; the next login sends them again, in the next run too
//
// Each waits for the server that owes it. While the game uses another one, it stays and holds up nobody.
//
// An answer may be lost after the server has booked: it knows a request that it has had before, and gives once.
//
// The record shows a result before it is booked. The player's own server may lose its data meanwhile: then it learns
// the account as it was before that result, and books again what came since.

using Tarvik::Utils::Callback;

namespace {

constexpr const char* ROOM = "roomID";
constexpr const char* CHARACTER = "roomID_cID";
constexpr const char* SERVER = "roomID_server";
constexpr const char* BEFORE = "User";  // stays here
constexpr const char *START = "startBattle", *COMPLETE = "completeBattle", *GIVE_UP = "giveupBattle";

std::vector<Promise>& Promises() { return PlayerData::Instance().l_promises; }

bool IsSame(const Promise& one, const Promise& other) {
    return one.s_command == other.s_command && one.s_for == other.s_for && one.s_server == other.s_server;
}

bool IsDue(const Promise& promise) { return promise.s_server.empty() || GameServer::IsID(promise.s_server); }

// Of the promises of the present server, the next to be sent.
const Promise* NextPromise() {
    const auto next = std::ranges::find_if(Promises(), IsDue);
    return next == Promises().end() ? nullptr : &*next;
}

// Asked for again it keeps its place, the check value by which the server knows it, and what was before.
void Keep(Promise promise) {
    auto known = Promises().rbegin();
    const auto isNextMatch = [&](const Promise& one) { return one.s_command == START && one.s_for == promise.s_for; };
    while (known != Promises().rend() && !IsSame(*known, promise) && !isNextMatch(*known)) ++known;
    if (known == Promises().rend() || !IsSame(*known, promise)) {
        Promises().push_back(std::move(promise));
    } else {
        for (Promise::Field& field : promise.l_fields) {
            if (field.s_name == "hc" || field.s_name == BEFORE) field.s_value = known->Value(field.s_name);
        }
        *known = std::move(promise);
    }
    PlayerData::SaveAndWrite();
}

void Forget(const Promise& promise) {
    const auto found = std::ranges::find_if(Promises(), [&](const Promise& one) { return IsSame(one, promise); });
    if (found != Promises().end()) Promises().erase(found);
    PlayerData::SaveAndWrite();
}

}  // namespace

void ClientServerController::Book(Promise promise, Success success, Failure failure) {
    if (b_dryRun) return Callback(success);
    if (promise.s_server.empty()) promise.s_server = GameServer::ID();
    l_waitingForBooking.push_back({promise.s_command, promise.s_for, std::move(success), std::move(failure)});
    Keep(std::move(promise));
    SendPromises();
}

bool ClientServerController::IsPromised(std::string_view what) {
    return std::ranges::any_of(Promises(), [what](const Promise& one) { return one.s_for == what && IsDue(one); });
}

void ClientServerController::SendPromises() {
    if (b_isBooking || Promises().empty()) return;
    b_isBooking = true;
    if (NeedsLogin() || !l_waitingForLogin.empty()) {  // which tells what server this is
        b_isUnasked = false;
        const auto goOn = [this] {
            b_isBooking = false;
            SendPromises();
        };
        return Login(goOn, [this](Reason reason, const std::string& why) { PutOff(reason, why); });
    }
    const Promise* next = NextPromise();
    if (!next) return PutOff({1}, Texts::Get("server_unavailable"));  // only other servers owe something
    const Promise promise = *next;
    const auto fields = [promise] {
        Fields all;
        for (const Promise::Field& field : promise.l_fields) {
            if (field.s_name != BEFORE) all.emplace_back(field.s_name, field.s_value);
        }
        return all;
    };
    const auto booked = [=, this] {
        for (const WaitingForBooking& one : TakeWaitingFor(promise)) Callback(one.m_success);
    };
    const auto failed = [=, this](Reason reason, const std::string& why) {
        if (!reason.b_isFinal) return PutOff(reason, why);
        const Promise* first = NextPromise();
        if (!first || !IsSame(*first, promise)) {  // the server had lost its data, and has to hear of the match first
            b_isBooking = false;
            return SendPromises();
        }
        for (const WaitingForBooking& one : TakeWaitingFor(promise)) Callback(one.m_failure, reason, why);
        if (promise.s_command == START) StopBattle();  // an older one must not be completed in its place
        EndPromise(promise);
    };
    Ask(Errands::MATCHES, promise.s_command, fields, booked, failed, [=, this](const Json&) {
        if (promise.s_command == START) SaveBattle(promise.s_for, promise.Value("char"));
        if (promise.s_command == COMPLETE || promise.s_command == GIVE_UP) StopBattle();
        EndPromise(promise);
    });
}

void ClientServerController::EndPromise(const Promise& promise) {
    Forget(promise);
    b_isBooking = false;
    SendPromises();
}

// Callers who wait for a later promise wait for this one, too.
void ClientServerController::PutOff(Reason reason, const std::string& why) {
    b_isBooking = false;
    const std::string all = why + "\n" + Texts::Get("server_later");
    for (const WaitingForBooking& one : std::exchange(l_waitingForBooking, {})) {
        Callback(one.m_failure, reason, all);
    }
}

std::vector<ClientServerController::WaitingForBooking> ClientServerController::TakeWaitingFor(const Promise& promise) {
    std::vector<WaitingForBooking> waiting;
    std::erase_if(l_waitingForBooking, [&](const WaitingForBooking& one) {
        if (one.s_command != promise.s_command || one.s_for != promise.s_for) return false;
        waiting.push_back(one);
        return true;
    });
    return waiting;
}

// --- public matches

// The one that was begun last. Its start may still wait to be booked, and so may its end.
ClientServerController::Battle ClientServerController::LastBattle() {
    for (auto promise = Promises().rbegin(); promise != Promises().rend(); ++promise) {
        if (!IsDue(*promise)) continue;
        const bool isEnd = promise->s_command == COMPLETE || promise->s_command == GIVE_UP;
        if (isEnd || promise->s_command == START)
            return {promise->s_for, promise->Value("char"), promise->s_server, isEnd};
    }
    Battle booked{Preferences::Text(ROOM), Preferences::Text(CHARACTER), Preferences::Text(SERVER)};
    // Its end may wait for another server than the present one.
    const auto isItsEnd = [&booked](const Promise& one) {
        return one.s_command != START && one.s_for == booked.s_room && one.s_server == booked.s_server;
    };
    booked.b_hasEnded = !Preferences::Has(ROOM) || std::ranges::any_of(Promises(), isItsEnd);
    return booked;
}

void ClientServerController::StartBattle(const std::string& room, const std::string& character, Success success,
                                         Failure failure) {
    s_roomNow = room;
    Book({START, room, {{"room", room}, {"char", character}}}, std::move(success), std::move(failure));
}

Promise ClientServerController::Result(int place, const Battle& battle) {
    const PlayerData& player = PlayerData::Instance();
    Promise result{
        COMPLETE,
        battle.s_room,
        {{"room", battle.s_room}, {"char", battle.s_character}, {"r", std::to_string(place)}, {"hc", player.s_hash}},
        battle.s_server};
    if (GameServer::IsOwn()) result.l_fields.push_back({BEFORE, PlayerData_Remote::Describe(player)});
    return result;
}

void ClientServerController::SavePlace(int place) {
    if (const Battle last = LastBattle(); !last.b_hasEnded) Keep(Result(place, last));
}

void ClientServerController::CompleteBattle(int place, Success success, Failure failure) {
    Book(Result(place, LastBattle()), std::move(success), std::move(failure));
}

void ClientServerController::CompleteBattle(int place, const std::string& room, const std::string& character,
                                            Success success, Failure failure) {
    Book(Result(place, {room, character, GameServer::ID()}), std::move(success), std::move(failure));
}

void ClientServerController::GiveUpBattle(const std::string& room, const std::string& character, Success success,
                                          Failure failure) {
    Book({GIVE_UP, room, {{"room", room}, {"char", character}}}, std::move(success), std::move(failure));
}

void ClientServerController::CheckGiveUp() {
    const Battle last = LastBattle();
    if (last.b_hasEnded) return;
    Book({GIVE_UP, last.s_room, {{"room", last.s_room}, {"char", last.s_character}}, last.s_server}, {}, {});
}

void ClientServerController::DoubleReward(Success success, Failure failure) {
    Book({"doubleReward", LastBattle().s_room, {}}, std::move(success), std::move(failure));
}

// On disk at once: whoever pulls the plug in a match has given it up.
void ClientServerController::SaveBattle(const std::string& room, const std::string& character) {
    Preferences::SetText(ROOM, room);
    Preferences::SetText(CHARACTER, character);
    Preferences::SetText(SERVER, GameServer::ID());
    Preferences::FlushBeside();
}

void ClientServerController::StopBattle() {
    if (!Preferences::Has(ROOM)) return;
    Preferences::Delete(ROOM);
    Preferences::Delete(CHARACTER);
    Preferences::Delete(SERVER);
    Preferences::FlushBeside();
}

// --- what earlier runs have left

// Matches of earlier runs are over: won, or given up.
void ClientServerController::SettleEarlierRuns() {
    SendPromises();
    if (LastBattle().s_room != s_roomNow) CheckGiveUp();
}

std::string ClientServerController::LastBookedAccount() {
    for (const Promise& promise : Promises()) {
        if (!IsDue(promise)) continue;
        if (std::string account = promise.Value(BEFORE); !account.empty()) return account;
    }
    return PlayerData_Remote::Describe(PlayerData::Instance());
}

// The player's own server has lost its data, and doesn't know the match that waits to be completed.
void ClientServerController::BeginMatchAnew() {
    const auto isOfMatches = [](const Promise& one) {
        return IsDue(one) && (one.s_command == START || one.s_command == COMPLETE);
    };
    const auto first = std::ranges::find_if(Promises(), isOfMatches);
    if (first == Promises().end() || first->s_command == START) return;
    Promise start{START, first->s_for, {{"room", first->s_for}, {"char", first->Value("char")}}, first->s_server};
    Promises().insert(first, std::move(start));
}

// Records of older versions have a mark for each kind of reward.
void ClientServerController::TakeOldMarks() {
    constexpr const char *PLACE = "roomPlace", *TO_DOUBLE = "doubleReward", *VIDEOS = "owedVideos";
    const std::string check = PlayerData::Instance().s_hash;
    if (Preferences::Has(PLACE)) SavePlace(Preferences::Int(PLACE));
    if (Preferences::Has(TO_DOUBLE)) Keep({"doubleReward", LastBattle().s_room, {}});
    std::istringstream videos(Preferences::Text(VIDEOS));
    for (std::string id; videos >> id;) {
        const bool isSkin = id.starts_with('s');
        Keep({isSkin ? "watchAdFor" : "refillEnergy", id, {{isSkin ? "skin" : "char", id}, {"hc", check}}});
    }
    for (const char* mark : {PLACE, TO_DOUBLE, VIDEOS}) Preferences::Delete(mark);
}
