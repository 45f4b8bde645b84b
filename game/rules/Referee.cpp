#include "game/rules/Referee.h"

#include "engine/base/Bytes.h"
#include "game/records/Skill.h"
#include "game/rules/MatchRules.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/rules/tuning/GameTuning.h"

#include <algorithm>
#include <utility>

namespace {

// Seconds in which messages may arrive together, because a line has held them up.
constexpr double MAX_DELAY = MAX_MESSAGE_DELAY;
// Seconds without a swipe; after three, players get a building, or are out. Later swipes can make up for that much
// time.
constexpr double MAX_IDLE = 20;
// Seconds between two swipes, at least: of a computer player, and of others, whose clocks may be fast.
constexpr double COMPUTERS_PAUSE = 0.2, PAUSE = 0.45;
// Seconds by which a player's clock may be ahead. Slow connections and busy machines make it inexact.
constexpr double CLOCK_DIFFERENCE = 4;
constexpr double QUILLERS_SECONDS = 3;
constexpr double MAX_FUSE = 40;  // seconds after which each bomb has exploded, flights included
constexpr int FIRST_TILES = 2;   // on an empty board
constexpr int EARLY_FALLS = 2;   // stones that a board may be ahead or behind, because two players have run it in turn

int CountBuildings(const CreateEvent& event) {
    return static_cast<int>(
        std::ranges::count_if(event.l_creates, [](const CreateEventInfo& info) { return info.level > 0; }));
}

}  // namespace

using Landing = FollowedBoard::Landing;

void Referee::Begin(const Players& players, float matchStart) {
    *this = {};
    f_matchStart = matchStart;
    for (size_t i = 0; i < l_seats.size(); ++i) {
        l_seats[i].m_board.Begin(players[i], matchStart, static_cast<int>(i) + 1);
        l_players.push_back(l_seats[i].m_board.m_player);
    }
}

void Referee::Start(double now, double playBegins) {
    d_started = playBegins;
    for (Seat& seat : l_seats) {
        seat.d_usedUntil = std::max(playBegins, now - MAX_IDLE);
        seat.d_changed = std::max(playBegins, now);
        seat.m_board.i_falls = FallsUntil(now);
        seat.m_board.l_landings.clear();
    }
}

void Referee::ChangeRunner(int number, double now) {
    Seat& seat = SeatAt(number);
    seat.b_isOutdated = seat.b_isCorrected = false;
    seat.d_usedUntil = std::max(seat.d_usedUntil, now);
}

void Referee::Return(int number, double now) {
    if (!IsOut(number)) SeatAt(number).m_board.CatchUp(FallsUntil(now) - EARLY_FALLS);
    ChangeRunner(number, now);
}

// --- The whole match

NetMessage_SRV_REJOIN Referee::Describe(double now) const {
    NetMessage_SRV_REJOIN match;
    match.room.emplace().f_startTime = f_matchStart;
    for (const auto& [bomb, lit] : l_bombs) {
        const double burnt = std::clamp(now - lit, 0.0, MAX_FUSE);
        match.room->l_bombs.push_back({bomb, static_cast<float>(burnt), 0});
    }
    for (const Seat& seat : l_seats) {
        const PlayerState& player = *seat.m_board.m_player;
        if (player.s_uID.empty()) continue;
        match.l_players.push_back(player);
        match.l_sync.push_back(GhostIDSync{player.s_uID, seat.m_board.Snapshot()}.Serialize());
    }
    return match;
}

void Referee::Continue(const NetMessage_SRV_REJOIN& match, double now, double playBegins) {
    Players players;
    for (const PlayerState& player : match.l_players) players.at(static_cast<size_t>(player.i_index - 1)) = player;
    Begin(players, match.room->f_startTime);
    Start(now, playBegins);
    for (const BombState& bomb : match.room->l_bombs)
        l_bombs.push_back({bomb.i_bID, now - static_cast<double>(bomb.f_timer)});
    for (const GhostIDSync_Serialized& told : match.l_sync) {
        GhostIDSync board;
        for (Seat& seat : l_seats) {
            if (seat.m_board.m_player->s_uID == told.ID && board.Deserialize(told)) seat.m_board.Show(board.sync);
        }
    }
}

// ---

std::optional<std::string> Referee::TakeCorrection(int number) {
    Seat& seat = SeatAt(number);
    if (!seat.b_isOutdated || std::exchange(seat.b_isCorrected, true)) return {};
    GhostData data;
    data.index = number;
    data.sync = seat.m_board.Snapshot();
    seat.m_board.Show(*data.sync);
    std::string record;
    data.Serialize(record);
    return record;
}

int Referee::FallsUntil(double now) const {
    static const std::vector<double> times = [] {
        constexpr double MAX_MATCH_SECONDS = 1200;  // no match lasts so long
        const DebugSettings& tuning = DebugSettings::Instance();
        std::vector<double> falls{static_cast<double>(tuning.f_surv_drop_start)};
        while (falls.back() < MAX_MATCH_SECONDS)
            falls.push_back(falls.back() + static_cast<double>(tuning.StoneInterval(static_cast<float>(falls.back()))));
        return falls;
    }();
    return static_cast<int>(std::ranges::upper_bound(times, now - d_started.value_or(now)) - times.begin());
}

std::vector<int> Referee::FindOverdue(double now) {
    std::vector<int> seats;
    for (int number = 1; d_started && number <= 4; ++number) {
        Seat& seat = SeatAt(number);
        const int falls = seat.m_board.i_falls + seat.m_board.i_explosions;
        const bool isOverdue = seat.m_board.IsOverdue(now) || now - seat.d_changed > MAX_IDLE ||
                               falls + EARLY_FALLS < FallsUntil(now - FollowedBoard::MAX_OMISSION);
        if (isOverdue && !IsOut(number)) seats.push_back(number);
    }
    return seats;
}

bool Referee::Land(int number, double now) {
    Seat& seat = SeatAt(number);
    while (now - seat.d_changed > MAX_IDLE) {
        if (!seat.m_board.Build()) return false;
        seat.d_changed += static_cast<double>(DebugSettings::Instance().f_surv_idle2building);
    }
    const double before = now - FollowedBoard::MAX_OMISSION;
    seat.m_board.CatchUp(FallsUntil(before), before);
    seat.b_isOutdated = true, seat.b_isCorrected = false;
    return true;
}

template <class Message>
std::optional<Message> Referee::Read(NetMessageType type, std::string_view record) const {
    Message message;
    const MatchPayload payload{RuleOf(type).m_kind, std::string(record)};
    if (MessageCodes(l_players).Read(payload, message)) return {};
    return message;
}

Referee::Verdict Referee::Judge(NetMessageType type, std::string_view record, double now, bool isComputers) {
    using enum NetMessageType;
    const MatchRule rule = RuleOf(type);
    if (rule.m_sender != MatchRule::SEAT) {
        const bool isStart = type == SRV_START || type == SRV_RESTART;
        return isStart && !Read<NetMessage_SRV_START>(type, record) ? Verdict::Impossible : Verdict::Possible;
    }
    const int number = ByteReader(record.substr(MatchRecord::Find(rule.m_kind)->SeatOffset())).Byte();
    Seat& seat = SeatAt(number);
    if (type == SYNC) return Follow(seat, record, now, isComputers);
    if (seat.b_isOutdated && type != SRV_FINISH) return Verdict::Outdated;
    const auto allow = [&]<class Message>(const std::optional<Message>& message) {
        return message && d_started && !IsOut(number) && Allow(seat, *message, now);
    };
    const bool isPossible = type == SKILL            ? allow(Read<NetMessage_SKILL>(type, record))
                            : type == SRV_PASS_STONE ? allow(Read<NetMessage_SRV_PASS_STONE>(type, record))
                            : type == SRV_PASS_BOMB  ? allow(Read<NetMessage_SRV_PASS_BOMB>(type, record))
                            : type == SRV_PASS_FLASK ? allow(Read<NetMessage_SRV_PASS_FLASK>(type, record))
                            : type == SRV_FINISH     ? Finish(seat, Read<NetMessage_SRV_FINISH>(type, record), now)
                                                     : true;  // changes nothing on a board
    return isPossible ? Verdict::Possible : Verdict::Impossible;
}

Referee::Verdict Referee::Follow(Seat& seat, std::string_view record, double now, bool isComputers) {
    const auto message = Read<NetMessage_SYNC>(NetMessageType::SYNC, record);
    if (!message) return Verdict::Impossible;
    const GhostData& data = message->ghostData;
    PlayerState& player = *seat.m_board.m_player;
    if (player.b_finished) return seat.m_board.Follow(data) ? Verdict::Possible : Verdict::Outdated;  // only shown
    if (seat.b_isOutdated && !(data.sync && seat.m_board.Equals(*data.sync))) return Verdict::Outdated;
    seat.b_isCorrected = false;
    seat.b_isOutdated = !AllowChange(seat, data, now, isComputers);
    if (seat.b_isOutdated) return Verdict::Impossible;
    if (!isComputers) player.f_finish = std::clamp(data.t, 0.0f, static_cast<float>(std::max(0.0, Played(now))));
    return Verdict::Possible;
}

// As in GC_Multiplayer::Finish, the first result counts, and nobody wins while others are playing.
bool Referee::Finish(Seat& seat, const std::optional<NetMessage_SRV_FINISH>& message, double now) {
    PlayerState& player = *seat.m_board.m_player;
    if (!message || std::exchange(player.b_finished, true)) return message.has_value();
    player.f_finish = std::min(message->f_time, static_cast<float>(std::max(0.0, Played(now))));
    player.b_win = message->b_win && std::ranges::all_of(l_players, &PlayerState::b_finished,
                                                         [](const auto& one) -> const PlayerState& { return *one; });
    player.i_place = player.b_win ? 1 : 0;
    return true;
}

// Merges that were on their way when Quiller used the skill count, too.
void Referee::Seat::Damage(double now, int points) {
    std::erase_if(l_damage, [now](const auto& damage) { return damage.first < now - MAX_DELAY; });
    if (points > 0) l_damage.emplace_back(now, points);
    if (now < d_damagedUntil) m_board.i_damage += points;
}

bool Referee::AllowChange(Seat& seat, const GhostData& data, double now, bool isComputers) {
    const bool isSlide = data.ev && data.ev->mv;
    const int buildings = isSlide || !data.ev || !data.ev->cr ? 0 : CountBuildings(*data.ev->cr);
    if (isSlide || buildings > 0) {
        const int forIdle = std::max(0, buildings - (seat.m_board.IsEmpty() ? FIRST_TILES : 0));
        const double idle = static_cast<double>(DebugSettings::Instance().f_surv_idle2building) * forIdle;
        const double taken = !isSlide ? idle : isComputers ? COMPUTERS_PAUSE : PAUSE;
        const double used = std::max(seat.d_usedUntil, now - MAX_IDLE) + taken;
        if (used > now + CLOCK_DIFFERENCE && taken > 0) return false;
        seat.d_usedUntil = used;
        seat.d_changed = std::max(seat.d_changed, now);
    }
    seat.m_board.i_maxFalls = FallsUntil(now + CLOCK_DIFFERENCE) + EARLY_FALLS;
    if (!seat.m_board.Follow(data)) return false;
    for (Seat& other : l_seats) {
        if (isSlide && &other != &seat) other.Damage(now, seat.m_board.m_earned.i_damage);
    }
    return true;
}

bool Referee::Allow(Seat& caster, const NetMessage_SKILL& skill, double now) {
    if (caster.m_board.m_earned.i_skills-- <= 0) return false;
    if (skill.ID == Skill::quiller) {
        for (const auto& [time, points] : caster.l_damage) caster.m_board.i_damage += points;
        caster.d_damagedUntil = now + QUILLERS_SECONDS + MAX_DELAY;
    }
    if (skill.ID != Skill::lunard) return true;
    if (skill.players.empty()) return false;
    Seat& other = SeatAt(skill.players.front());
    if (&caster == &other) return false;
    FollowedBoard::Exchange(caster.m_board, other.m_board);
    std::swap(caster.m_board.m_player->s_theme, other.m_board.m_player->s_theme);
    return true;
}

bool Referee::Allow(Seat& sender, const NetMessage_SRV_PASS_STONE& stone, double /*now*/) {
    FollowedBoard::Earned& earned = sender.m_board.m_earned;
    return stone.level == earned.i_strength && earned.i_throws-- > 0 &&
           Throw(stone, {Landing::Kind::Stone, {}, stone.level});
}

bool Referee::Allow(Seat& sender, const NetMessage_SRV_PASS_FLASK& flask, double /*now*/) {
    const int value = Landing::ValueOfFlask(flask.i_from, flask.i_stype);
    const int lost = MatchRules::LevelsLostByFlaskC(sender.m_board.m_player->i_cLvl);
    if (sender.m_board.m_earned.i_throws-- <= 0) return false;
    if (flask.i_type == MatchRules::FLASK_B) return Throw(flask, {Landing::Kind::FlaskB, {}, value});
    return flask.i_type != MatchRules::FLASK_C || Throw(flask, {Landing::Kind::FlaskC, {}, value, lost});
}

bool Referee::Allow(Seat& sender, const NetMessage_SRV_PASS_BOMB& bomb, double now) {
    std::erase_if(l_bombs, [now](const Bomb& one) { return now - one.d_lit > MAX_FUSE; });
    const auto known = std::ranges::find(l_bombs, bomb.i_bID, &Bomb::i_bID);
    const auto burnt = static_cast<double>(bomb.bomb_timer);
    if (bomb.b_new) {
        if (burnt > 0 || sender.m_board.m_earned.i_throws-- <= 0) return false;
        ++sender.m_board.m_player->i_bombs;
    } else if (!sender.m_board.TakeBomb(bomb.i_bID)) {
        return false;
    } else if (known != l_bombs.end() && burnt > now - known->d_lit + MAX_DELAY) {
        return false;
    }
    if (known == l_bombs.end()) l_bombs.push_back({bomb.i_bID, now - burnt});
    return Throw(bomb, {Landing::Kind::Bomb, {}, bomb.i_bID});
}

// Games ignore what leaves from or flies to a cell that isn't there.
bool Referee::Throw(const NetMessage_SRV_PASS& pass, Landing landing) {
    FollowedBoard& to = SeatAt(pass.i_to).m_board;
    if (!to.HasCell(pass.x_to, pass.y_to) || !BoardOf(pass.i_from).HasCell(pass.x_from, pass.y_from)) return false;
    landing.m_cell = {pass.x_to, pass.y_to};
    to.l_landings.push_back(landing);
    return true;
}
