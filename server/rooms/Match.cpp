#include "server/rooms/Match.h"

#include "game/records/Chars.h"
#include "server/Loop.h"
#include "server/rooms/MatchClock.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

constexpr double AFTERMATH_SECONDS = 10;  // seconds in which games show the end of a match and report their results

constexpr std::array<int, MatchPlayers::SEATS> ALL_SEATS{1, 2, 3, 4};

}  // namespace

// --- Who runs which board

int Match::RunnerOf(int seat) const {
    const auto player = d_players.find(PlayerAt(seat).s_uID);
    return player == d_players.end() ? i_master : player->second;
}

// Each new runner has followed the board, like everybody here.
void Match::UpdateRunners() {
    for (const int seat : ALL_SEATS) {
        const int runner = RunnerOf(seat), before = std::exchange(l_runners[static_cast<size_t>(seat - 1)], runner);
        if (runner != before && runner != 0) m_referee.ChangeRunner(seat, MatchClock::Now());
    }
}

void Match::SetMaster(int number) {
    i_master = number;
    UpdateRunners();
}

void Match::Enter(const std::string& user, int number) {
    const double now = MatchClock::Now();
    if (!HasBegun()) return void(d_players[user] = number);
    if (d_players.empty() && d_returning.empty()) m_referee.Start(now, d_playBegins);  // it has stood still
    d_returning[user] = {number, now};
}

void Match::Leave(const std::string& user) {
    d_players.erase(user);
    d_returning.erase(user);
    UpdateRunners();
}

void Match::Return(const std::string& user) {
    d_players[user] = d_returning.at(user).i_number;
    d_returning.erase(user);
    if (const PlayerState* player = Find(user)) {
        PlayerAt(player->i_index).b_AI = false;
        m_referee.Return(player->i_index, MatchClock::Now());
    }
    UpdateRunners();
}

bool Match::IsReturning(const std::string& user, double seconds) const {
    const auto player = d_returning.find(user);
    return player != d_returning.end() && MatchClock::Now() - player->second.d_since >= seconds;
}

// --- Start and end

void Match::Begin(Referee::Players players, float start, double playBegins) {
    int replaced = 0;
    for (PlayerState& player : players) {
        if (player.s_uID.empty()) continue;
        const bool isComputer = MatchPlayers::IsComputerID(player.s_uID);
        const bool isReplaced = HasBegun() && !isComputer && !IsHere(player.s_uID);
        player.b_AI = isComputer || isReplaced;
        if (isReplaced) player.s_name = fmt::format("AI {}", replaced++);
        player.s_theme = Character::Find(player.s_cID)->country;  // players may have exchanged theirs
    }
    m_referee.Begin(players, start);
    UpdateRunners();
    d_playBegins = playBegins;
    m_referee.Start(MatchClock::Now(), playBegins);
}

void Match::Continue(const NetMessage_SRV_REJOIN& match, std::set<std::string> users, double playBegins) {
    b_isFollowed = b_isFollowed && !match.l_sync.empty();
    l_users = std::move(users);
    d_playBegins = playBegins;
    m_referee.Continue(match, MatchClock::Now(), playBegins);
}

NetMessage_SRV_REJOIN Match::Describe() const {
    NetMessage_SRV_REJOIN match = m_referee.Describe(MatchClock::Now());
    if (!b_isFollowed) match.l_sync.clear();
    return match;
}

const PlayerState* Match::Find(const std::string& user) const {
    const auto seat = std::ranges::find(ALL_SEATS, user, [this](int one) { return PlayerAt(one).s_uID; });
    return seat == ALL_SEATS.end() ? nullptr : &PlayerAt(*seat);
}

bool Match::IsOver() const {
    return std::ranges::all_of(ALL_SEATS, [this](int seat) { return m_referee.IsOut(seat); });
}

bool Match::IsActive() const { return HasBegun() && !(IsOver() && Loop::Now() - d_overSince > AFTERMATH_SECONDS); }

// --- Boards

Referee::Verdict Match::Judge(int sender, NetMessageType type, std::string_view record) {
    using enum Referee::Verdict;
    if (!HasBegun() && d_players.size() < 2) return Possible;  // a player who is alone doesn't tell the start
    const double now = MatchClock::Now();
    const MatchRule rule = RuleOf(type);
    if (type == NetMessageType::SRV_VOTE_RESTART) {
        const PlayerState* voter = Find(std::string(record));
        if (voter) PlayerAt(voter->i_index).b_votedRestart = true;
    }
    if (rule.m_sender != MatchRule::SEAT) return b_isFollowed ? m_referee.Judge(type, record, now) : Possible;

    const int seat = static_cast<uint8_t>(record[MatchRecord::Find(rule.m_kind)->SeatOffset()]);
    const bool isOwn = d_players.contains(PlayerAt(seat).s_uID), isEnd = type == NetMessageType::SRV_FINISH;
    if (HasBegun() && RunnerOf(seat) != sender) return Outdated;  // the board has just been handed over
    if (isEnd && m_referee.IsOut(seat)) return Outdated;          // the first end counts
    if (isEnd && !isOwn && !MayEnd(seat)) return Impossible;
    if (!b_isFollowed && !isEnd) return Possible;
    if (isEnd) d_overSince = Loop::Now();
    const Referee::Verdict verdict = m_referee.Judge(type, record, now, !isOwn);
    if (HasBegun()) SendCorrection(seat);
    return verdict;
}

void Match::SendCorrection(int seat) {
    const std::optional<std::string> board = m_referee.TakeCorrection(seat);
    if (board) a_send(RunnerOf(seat), 0, NetMessageType::SYNC, *board);
}

// Whether the master may tell that the board of somebody else has ended. Players who are away may still return to it.
bool Match::MayEnd(int seat) const {
    if (!b_isFollowed || PlayerAt(seat).b_AI || m_referee.BoardOf(seat).IsFull()) return true;
    return std::ranges::all_of(ALL_SEATS, [&](int other) {
        const bool isGone = !PlayerAt(other).b_AI && !IsHere(PlayerAt(other).s_uID);
        return other == seat || m_referee.IsOut(other) || isGone;
    });
}

std::vector<int> Match::LandOverdue() {
    if (!b_isFollowed || IsOver() || d_players.size() < 2) return {};
    const double now = MatchClock::Now();
    const std::vector<int> overdue = m_referee.FindOverdue(now), before = std::exchange(l_overdue, overdue);
    std::vector<int> runners;
    for (const int seat : overdue) {
        // If the server was held up, it still has to read what the players have sent meanwhile. So it looks twice.
        const bool wasOverdue = std::ranges::find(before, seat) != before.end();
        if (!wasOverdue || PlayerAt(seat).s_uID.empty()) continue;
        const int runner = RunnerOf(seat);
        // A new master doesn't know what has landed on the boards of others while the previous one was silent.
        if (d_players.contains(PlayerAt(seat).s_uID)) runners.push_back(runner);
        if (m_referee.Land(seat, now)) {
            SendCorrection(seat);
            continue;
        }
        const MessageCodes::Players player{m_referee.BoardOf(seat).m_player};
        const auto played = static_cast<float>(m_referee.Played(now));
        const NetMessage_SRV_FINISH finish{.ID = player.front()->s_uID, .b_win = false, .f_time = played};
        const std::string record = MessageCodes(player).Write(finish).s_bytes;
        Judge(runner, NetMessageType::SRV_FINISH, record);
        a_send(0, runner, NetMessageType::SRV_FINISH, record);
    }
    return runners;
}
