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
constexpr int EARLY_FALLS = 2;  // stones that a board may be ahead or behind, because two players have run it in turn

using Kind = FollowedBoard::Landing::Kind;

}  // namespace

void Referee::Begin(const Players& players, float matchStart) {
    d_firstStart = d_started = {};
    for (size_t i = 0; i < l_seats.size(); ++i) {
        l_seats[i] = {};
        l_seats[i].m_board.Begin(players[i], matchStart, static_cast<int>(i) + 1);
    }
}

void Referee::Start(double now, double playBegins) {
    if (!d_firstStart) d_firstStart = now;
    d_started = playBegins;
    for (Seat& seat : l_seats) {
        seat.d_usedUntil = std::max(playBegins, now - MAX_IDLE);  // a running match may continue here
        seat.d_changed = std::max(playBegins, now);
    }
}

void Referee::ChangeRunner(int number, double now, bool isOutdated) {
    Seat& seat = SeatAt(number);
    seat.b_isOutdated = isOutdated;
    seat.b_isCorrected = false;
    seat.d_changed = now;
    seat.i_excused = FallsUntil(now) - seat.m_board.i_falls;
    for (FollowedBoard::Landing& landing : seat.m_board.l_landings) landing.d_since = FollowedBoard::Landing::EXCUSED;
}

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
    const DebugSettings& tuning = DebugSettings::Instance();
    const double time = now - d_started.value_or(now);
    int count = 0;
    for (double next = static_cast<double>(tuning.f_surv_drop_start); next <= time; ++count)
        next += static_cast<double>(tuning.StoneInterval(static_cast<float>(next)));
    return count;
}

std::vector<int> Referee::FindOverdue(double now) {
    std::vector<int> seats;
    for (int number = 1; d_started && number <= 4; ++number) {
        Seat& seat = SeatAt(number);
        const int falls = seat.m_board.i_falls + seat.m_board.i_explosions + seat.i_excused;
        const bool isOverdue = seat.m_board.IsOverdue(now) || now - seat.d_changed > MAX_IDLE ||
                               falls + EARLY_FALLS < FallsUntil(now - FollowedBoard::MAX_OMISSION);
        if (isOverdue && !seat.b_isOut) seats.push_back(number);
    }
    return seats;
}

Referee::Verdict Referee::Judge(NetMessageType type, std::string_view record, double now, bool isComputers) {
    using enum NetMessageType;
    const MatchRule rule = RuleOf(type);
    if (rule.m_sender != MatchRule::SEAT) {
        const bool isLate = type == SRV_START && d_firstStart && now - *d_firstStart >= MAX_MESSAGE_DELAY;
        return isLate ? Verdict::Impossible : Verdict::Possible;  // games refuse later starts, too
    }
    Seat& seat = SeatAt(ByteReader(record.substr(MatchRecord::Find(rule.m_kind)->SeatOffset())).Byte());
    if (type == SRV_FINISH) seat.b_isOut = true;
    if (type == SRV_FINISH || type == SRV_CHAR) return Verdict::Possible;

    GhostData data;
    if (type == SYNC && !data.Deserialize(record)) return Verdict::Impossible;
    if (type == SYNC && seat.b_isOut) return seat.m_board.Follow(data), Verdict::Possible;  // only shown
    if (seat.b_isOutdated && !(data.sync && seat.m_board.Equals(*data.sync))) return Verdict::Outdated;
    seat.b_isOutdated = seat.b_isCorrected = false;
    if (type == SYNC && !AllowChange(seat, data, now, isComputers)) seat.b_isOutdated = true;
    const bool isPossible = type == SYNC    ? !seat.b_isOutdated
                            : type == SKILL ? AllowSkill(seat, record, now)
                                            : AllowThrow(seat, type, record);
    return isPossible ? Verdict::Possible : Verdict::Impossible;
}

// Merges that were on their way when Quiller used the skill count, too.
void Referee::Seat::Damage(double now, int points) {
    std::erase_if(l_damage, [now](const auto& damage) { return damage.first < now - MAX_DELAY; });
    if (points > 0) l_damage.emplace_back(now, points);
    if (now < d_damagedUntil) m_board.i_damage += points;
}

bool Referee::AllowChange(Seat& seat, const GhostData& data, double now, bool isComputers) {
    const bool isSlide = data.ev && data.ev->mv;
    const bool isForIdle = data.ev && !isSlide && data.ev->cr && data.ev->cr->l_creates.front().level > 0;
    if (isSlide || isForIdle) {
        const double idle = static_cast<double>(DebugSettings::Instance().f_surv_idle2building);
        const double taken = seat.m_board.IsEmpty() ? 0 : isForIdle ? idle : isComputers ? COMPUTERS_PAUSE : PAUSE;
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

bool Referee::AllowSkill(Seat& caster, std::string_view record, double now) {
    ByteReader reader(record.substr(1));
    const std::string skill = Skill::ToID(reader.Byte());
    if (!d_started || caster.b_isOut || caster.m_board.m_earned.i_skills-- <= 0) return false;
    if (skill == Skill::quiller) {
        for (const auto& [time, points] : caster.l_damage) caster.m_board.i_damage += points;
        caster.d_damagedUntil = now + QUILLERS_SECONDS + MAX_DELAY;
    }
    if (skill != Skill::lunard) return true;
    reader.Skip(1);
    Seat& other = SeatAt(reader.Byte());
    if (reader.HasFailed() || &caster == &other) return false;
    FollowedBoard::Exchange(caster.m_board, other.m_board);
    return true;
}

bool Referee::AllowThrow(Seat& sender, NetMessageType type, std::string_view record) {
    ByteReader reader(record.substr(4));
    const int from = reader.Byte();
    std::vector<FollowedBoard::Landing>& landings = SeatAt(reader.Byte()).m_board.l_landings;
    reader.Skip(2);
    const int x = reader.Byte(), y = reader.Byte();
    FollowedBoard::Earned& earned = sender.m_board.m_earned;
    const auto spend = [&earned] { return earned.i_throws-- > 0; };
    if (!d_started || sender.b_isOut) return false;
    if (type == NetMessageType::SRV_PASS_STONE) {
        const int strength = reader.Byte();
        if (strength != earned.i_strength || !spend()) return false;
        landings.push_back({Kind::Stone, {x, y}, strength});
    } else if (type == NetMessageType::SRV_PASS_FLASK) {
        const int flask = reader.Byte(), value = FollowedBoard::Landing::ValueOfFlask(from, reader.Byte());
        const int lost = MatchRules::LevelsLostByFlaskC(sender.m_board.Owner().i_level);
        if (!spend()) return false;
        if (flask == MatchRules::FLASK_B) landings.push_back({Kind::FlaskB, {x, y}, value});
        if (flask == MatchRules::FLASK_C) landings.push_back({Kind::FlaskC, {x, y}, value, lost});
    } else {
        reader.Skip(4);
        const int bomb = reader.Int32();
        const bool isNew = reader.Byte() == 1;
        if (isNew ? !spend() : !sender.m_board.TakeBomb(bomb)) return false;
        landings.push_back({Kind::Bomb, {x, y}, bomb});
    }
    return true;
}
