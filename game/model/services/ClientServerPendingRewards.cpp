#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/Purposes.h"
#include "game/model/shell/Callback.h"

// Pending rewards: what the player has won, or earned with a video, must not be lost.
//
//   SubmitReward     stores it in the player's record, then sends all stored entries one by one, oldest first
//   confirmed        removed from the record, saved together with the server's reward
//   final refusal    removed from the record
//   other failures   kept, with all entries behind it; the next login sends them again, also in later runs
//
// Each entry belongs to a server. While the game uses another server, it is kept and doesn't block other entries.
//
// If the server's answer was lost, the server recognises the repeated request and gives the reward only once.
//
// The record already contains a match's result before the server has confirmed it. If the player's own server loses its
// data in the meantime, it receives the account as it was before that result, and the pending entries again.

using Tarvik::Utils::Callback;

namespace {

constexpr const char* ROOM_KEY = "roomID";
constexpr const char* CHARACTER_KEY = "roomID_cID";
constexpr const char* SERVER_KEY = "roomID_server";
constexpr const char* ACCOUNT_FIELD = "User";  // only stored, never sent
constexpr const char* PLACE_FIELD = "r";
constexpr const char *START_COMMAND = "startBattle", *COMPLETE_COMMAND = "completeBattle",
                     *GIVE_UP_COMMAND = "giveupBattle";

std::vector<PendingReward>& PendingRewards() { return PlayerData::Instance().l_pendingRewards; }

bool IsSame(const PendingReward& one, const PendingReward& other) {
    return one.s_command == other.s_command && one.s_for == other.s_for && one.s_server == other.s_server;
}

bool IsDue(const PendingReward& reward) { return reward.s_server.empty() || GameServer::IsID(reward.s_server); }

// The next entry to be sent to the current server.
const PendingReward* NextPendingReward() {
    const auto next = std::ranges::find_if(PendingRewards(), IsDue);
    return next == PendingRewards().end() ? nullptr : &*next;
}

// A repeated request keeps its position, the check value by which the server recognises it, and the account before it.
void AddPending(PendingReward reward) {
    auto known = PendingRewards().rbegin();
    const auto isNextMatch = [&](const PendingReward& one) {
        return one.s_command == START_COMMAND && one.s_for == reward.s_for;
    };
    while (known != PendingRewards().rend() && !IsSame(*known, reward) && !isNextMatch(*known)) ++known;
    if (known == PendingRewards().rend() || !IsSame(*known, reward)) {
        PendingRewards().push_back(std::move(reward));
    } else {
        for (PendingReward::Field& field : reward.l_fields) {
            if (field.s_name == "hc" || field.s_name == ACCOUNT_FIELD) field.s_value = known->Value(field.s_name);
        }
        *known = std::move(reward);
    }
    PlayerData::SaveAndWrite();
}

// Keeps an entry whose place has risen since it was sent.
void RemovePending(const PendingReward& reward) {
    const auto found = std::ranges::find_if(PendingRewards(), [&](const PendingReward& one) {
        return IsSame(one, reward) && one.Value(PLACE_FIELD) == reward.Value(PLACE_FIELD);
    });
    if (found != PendingRewards().end()) PendingRewards().erase(found);
    PlayerData::SaveAndWrite();
}

}  // namespace

void ClientServerController::SubmitReward(PendingReward reward, Success success, Failure failure) {
    if (b_dryRun) return Callback(success);
    if (reward.s_server.empty()) reward.s_server = GameServer::ID();
    l_rewardCallbacks.push_back({reward.s_command, reward.s_for, std::move(success), std::move(failure)});
    AddPending(std::move(reward));
    SendPendingRewards();
}

bool ClientServerController::IsRewardPending(std::string_view what) {
    return std::ranges::any_of(PendingRewards(),
                               [what](const PendingReward& one) { return one.s_for == what && IsDue(one); });
}

void ClientServerController::SendPendingRewards() {
    if (b_isSendingReward || PendingRewards().empty()) return;
    b_isSendingReward = true;
    if (NeedsLogin() || !l_waitingForLogin.empty()) {  // the login also tells which server this is
        b_isAutomaticLogin = false;
        const auto goOn = [this] {
            b_isSendingReward = false;
            SendPendingRewards();
        };
        return Login(goOn, [this](Reason reason, const std::string& why) { PostponeRewards(reason, why); });
    }
    const PendingReward* next = NextPendingReward();
    if (!next) return PostponeRewards({1}, Texts::Get("server_unavailable"));  // all entries belong to other servers
    const PendingReward reward = *next;
    const auto fields = [reward] {
        Fields all;
        for (const PendingReward::Field& field : reward.l_fields) {
            if (field.s_name != ACCOUNT_FIELD) all.emplace_back(field.s_name, field.s_value);
        }
        return all;
    };
    const auto confirmed = [=, this] {
        for (const RewardCallbacks& one : TakeCallbacks(reward)) Callback(one.m_success);
    };
    const auto failed = [=, this](Reason reason, const std::string& why) {
        if (!reason.b_isFinal) return PostponeRewards(reason, why);
        const PendingReward* first = NextPendingReward();
        // The server had lost its data, and must first be told about the match
        if (!first || !IsSame(*first, reward)) {
            b_isSendingReward = false;
            return SendPendingRewards();
        }
        for (const RewardCallbacks& one : TakeCallbacks(reward)) Callback(one.m_failure, reason, why);
        if (reward.s_command == START_COMMAND) StopBattle();  // an older match must not be completed in its place
        EndPendingReward(reward);
    };
    SendCommand(Purposes::MATCHES, reward.s_command, fields, confirmed, failed, [=, this](const Json&) {
        if (reward.s_command == START_COMMAND) SaveBattle(reward.s_for, reward.Value("char"));
        if (reward.s_command == COMPLETE_COMMAND || reward.s_command == GIVE_UP_COMMAND) StopBattle();
        EndPendingReward(reward);
    });
}

void ClientServerController::EndPendingReward(const PendingReward& reward) {
    RemovePending(reward);
    b_isSendingReward = false;
    SendPendingRewards();
}

// Notifies all callers, because the entries behind this one are delayed as well.
void ClientServerController::PostponeRewards(Reason reason, const std::string& why) {
    b_isSendingReward = false;
    const std::string all = why + "\n" + Texts::Get("server_later");
    for (const RewardCallbacks& one : std::exchange(l_rewardCallbacks, {})) {
        Callback(one.m_failure, reason, all);
    }
}

std::vector<ClientServerController::RewardCallbacks> ClientServerController::TakeCallbacks(
    const PendingReward& reward) {
    std::vector<RewardCallbacks> callbacks;
    std::erase_if(l_rewardCallbacks, [&](const RewardCallbacks& one) {
        if (one.s_command != reward.s_command || one.s_for != reward.s_for) return false;
        callbacks.push_back(one);
        return true;
    });
    return callbacks;
}

// --- public matches

// The match that was started last. Its start and its end may still be pending.
ClientServerController::Battle ClientServerController::LastBattle() {
    for (auto reward = PendingRewards().rbegin(); reward != PendingRewards().rend(); ++reward) {
        if (!IsDue(*reward)) continue;
        const bool isEnd = reward->s_command == COMPLETE_COMMAND || reward->s_command == GIVE_UP_COMMAND;
        if (isEnd || reward->s_command == START_COMMAND)
            return {reward->s_for, reward->Value("char"), reward->s_server, isEnd};
    }
    Battle battle{Preferences::Text(ROOM_KEY), Preferences::Text(CHARACTER_KEY), Preferences::Text(SERVER_KEY)};
    // Its end may wait for another server than the present one.
    const auto isItsEnd = [&battle](const PendingReward& one) {
        return one.s_command != START_COMMAND && one.s_for == battle.s_room && one.s_server == battle.s_server;
    };
    battle.b_hasEnded = !Preferences::Has(ROOM_KEY) || std::ranges::any_of(PendingRewards(), isItsEnd);
    return battle;
}

void ClientServerController::StartBattle(const std::string& room, const std::string& character, Success success,
                                         Failure failure) {
    s_currentRoom = room;
    SubmitReward({START_COMMAND, room, {{"room", room}, {"char", character}}}, std::move(success), std::move(failure));
}

PendingReward ClientServerController::Result(int place, const Battle& battle) {
    const PlayerData& player = PlayerData::Instance();
    PendingReward result{COMPLETE_COMMAND,
                         battle.s_room,
                         {{"room", battle.s_room},
                          {"char", battle.s_character},
                          {PLACE_FIELD, std::to_string(place)},
                          {"hc", player.s_hash}},
                         battle.s_server};
    if (GameServer::IsOwn()) result.l_fields.push_back({ACCOUNT_FIELD, PlayerData_Remote::Describe(player)});
    return result;
}

void ClientServerController::SavePlace(int place) {
    if (const Battle last = LastBattle(); !last.b_hasEnded) AddPending(Result(place, last));
}

void ClientServerController::CompleteBattle(int place, Success success, Failure failure) {
    SubmitReward(Result(place, LastBattle()), std::move(success), std::move(failure));
}

void ClientServerController::CompleteBattle(int place, const std::string& room, const std::string& character,
                                            Success success, Failure failure) {
    SubmitReward(Result(place, {room, character, GameServer::ID()}), std::move(success), std::move(failure));
}

void ClientServerController::GiveUpBattle(const std::string& room, const std::string& character, Success success,
                                          Failure failure) {
    SubmitReward({GIVE_UP_COMMAND, room, {{"room", room}, {"char", character}}}, std::move(success),
                 std::move(failure));
}

void ClientServerController::CheckGiveUp() {
    const Battle last = LastBattle();
    if (last.b_hasEnded) return;
    SubmitReward({GIVE_UP_COMMAND, last.s_room, {{"room", last.s_room}, {"char", last.s_character}}, last.s_server}, {},
                 {});
}

void ClientServerController::DoubleReward(Success success, Failure failure) {
    SubmitReward({"doubleReward", LastBattle().s_room, {}}, std::move(success), std::move(failure));
}

// Written to disk immediately: if the game is killed during a match, the match counts as given up.
void ClientServerController::SaveBattle(const std::string& room, const std::string& character) {
    Preferences::SetText(ROOM_KEY, room);
    Preferences::SetText(CHARACTER_KEY, character);
    Preferences::SetText(SERVER_KEY, GameServer::ID());
    Preferences::FlushAsync();
}

void ClientServerController::StopBattle() {
    if (!Preferences::Has(ROOM_KEY)) return;
    Preferences::Delete(ROOM_KEY);
    Preferences::Delete(CHARACTER_KEY);
    Preferences::Delete(SERVER_KEY);
    Preferences::FlushAsync();
}

// --- earlier runs

// Matches of earlier runs have ended: reports their result or gives them up.
void ClientServerController::SettleEarlierRuns() {
    SendPendingRewards();
    if (LastBattle().s_room != s_currentRoom) CheckGiveUp();
}

std::string ClientServerController::LastConfirmedAccount() {
    for (const PendingReward& reward : PendingRewards()) {
        if (!IsDue(reward)) continue;
        if (std::string account = reward.Value(ACCOUNT_FIELD); !account.empty()) return account;
    }
    return PlayerData_Remote::Describe(PlayerData::Instance());
}

// The player's own server has lost its data: it must be told about the start of a match whose result is pending.
void ClientServerController::RequeueMatchStart() {
    const auto isOfMatches = [](const PendingReward& one) {
        return IsDue(one) && (one.s_command == START_COMMAND || one.s_command == COMPLETE_COMMAND);
    };
    const auto first = std::ranges::find_if(PendingRewards(), isOfMatches);
    if (first == PendingRewards().end() || first->s_command == START_COMMAND) return;
    PendingReward start{
        START_COMMAND, first->s_for, {{"room", first->s_for}, {"char", first->Value("char")}}, first->s_server};
    PendingRewards().insert(first, std::move(start));
}

// Older versions stored pending rewards as separate preferences.
void ClientServerController::MigratePendingRewards() {
    constexpr const char *OLD_PLACE_KEY = "roomPlace", *OLD_DOUBLE_KEY = "doubleReward", *OLD_VIDEOS_KEY = "owedVideos";
    const std::string check = PlayerData::Instance().s_hash;
    if (Preferences::Has(OLD_PLACE_KEY)) SavePlace(Preferences::Int(OLD_PLACE_KEY));
    if (Preferences::Has(OLD_DOUBLE_KEY)) AddPending({"doubleReward", LastBattle().s_room, {}});
    std::istringstream videos(Preferences::Text(OLD_VIDEOS_KEY));
    for (std::string id; videos >> id;) {
        const bool isSkin = id.starts_with('s');
        AddPending({isSkin ? "watchAdFor" : "refillEnergy", id, {{isSkin ? "skin" : "char", id}, {"hc", check}}});
    }
    for (const char* mark : {OLD_PLACE_KEY, OLD_DOUBLE_KEY, OLD_VIDEOS_KEY}) Preferences::Delete(mark);
}
