#include "game/rules/Referee.h"

#include "engine/base/Bytes.h"
#include "game/records/PassState.h"
#include "game/records/Skill.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/rules/tuning/GameTuning.h"

#include <algorithm>
#include <utility>

namespace {

// Seconds in which messages may arrive together, because a line has held them up.
constexpr double MAX_DELAY = MAX_MESSAGE_DELAY;
constexpr double MAX_IDLE = 20;  // seconds; after 3 s without a swipe, players get a building, or are out
// Seconds between two swipes, at least: of a computer player, and of others, whose clocks may be fast.
constexpr double COMPUTERS_PAUSE = 0.2, PAUSE = 0.45;
constexpr double CLOCK_DIFFERENCE = 2;  // seconds by which a player's clock may be ahead
constexpr double QUILLERS_SECONDS = 3;
constexpr int EARLY_FALLS = 2;  // stones that a board may be ahead or behind, because two players have run it in turn

}  // namespace

void Referee::Begin(const Players& players) {
    d_firstStart = d_started = {};
    for (size_t i = 0; i < l_seats.size(); ++i) {
        l_seats[i] = {};
        l_seats[i].m_board.Begin(players[i]);
    }
}

void Referee::Start(double now, double playBegins) {
    if (!d_firstStart) d_firstStart = now;
    d_started = playBegins;
    for (Seat& seat : l_seats) seat.d_usedUntil = seat.d_changed = std::max(playBegins, now);
}

void Referee::Forget() {
    for (Seat& seat : l_seats) seat.m_board.Forget();
}

void Referee::Excuse(double now) {
    for (Seat& seat : l_seats) {
        seat.d_changed = now;
        seat.b_isExcused = true;
        seat.i_excused = FallsUntil(now) - seat.m_board.i_falls;
        for (FollowedBoard::Landing& landing : seat.m_board.l_landings)
            landing.d_since = FollowedBoard::Landing::EXCUSED;
    }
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

bool Referee::Allow(NetMessageType type, std::string_view record, double now, bool isComputers) {
    switch (type) {
        // Games refuse later starts, too.
        case NetMessageType::SRV_START: return !d_firstStart || now - *d_firstStart < MAX_MESSAGE_DELAY;
        case NetMessageType::SYNC: return AllowChange(record, now, isComputers);
        case NetMessageType::SKILL: return d_started && AllowSkill(record, now);
        case NetMessageType::SRV_PASS_STONE:
        case NetMessageType::SRV_PASS_BOMB:
        case NetMessageType::SRV_PASS_FLASK: return d_started && AllowThrow(type, record);
        case NetMessageType::SRV_FINISH: SeatAt(ByteReader(record).Byte()).b_isOut = true; return true;
        default: return true;
    }
}

// Merges that were on their way when Quiller used the skill count, too.
void Referee::Seat::Damage(double now, int points) {
    std::erase_if(l_damage, [now](const auto& damage) { return damage.first < now - MAX_DELAY; });
    if (points > 0) l_damage.emplace_back(now, points);
    if (now < d_damagedUntil) m_board.i_damage += points;
}

bool Referee::AllowChange(std::string_view record, double now, bool isComputers) {
    GhostData data;
    if (!data.Deserialize(record)) return false;
    Seat& seat = SeatAt(data.index);
    if (seat.b_isOut) return true;
    const bool isSlide = data.ev && data.ev->mv;
    const bool isForIdle = data.ev && !isSlide && data.ev->cr && data.ev->cr->l_creates.front().level > 0;
    if (isSlide || isForIdle) {
        const double idle = static_cast<double>(DebugSettings::Instance().f_surv_idle2building);
        const double taken = seat.m_board.IsEmpty() ? 0 : isForIdle ? idle : isComputers ? COMPUTERS_PAUSE : PAUSE;
        const double used = std::max(seat.d_usedUntil, now - MAX_DELAY) + taken;
        if (used > now + CLOCK_DIFFERENCE && taken > 0) return false;
        seat.d_usedUntil = used;
    }
    seat.m_board.i_maxFalls = FallsUntil(now + CLOCK_DIFFERENCE) + EARLY_FALLS;
    if (!seat.m_board.Follow(data)) {
        if (!std::exchange(seat.b_isExcused, false)) return false;
        seat.m_board.Forget();
    }
    if (isSlide || isForIdle) seat.d_changed = std::max(seat.d_changed, now);
    for (Seat& other : l_seats) {
        if (isSlide && &other != &seat) other.Damage(now, seat.m_board.m_earned.i_damage);
    }
    return true;
}

bool Referee::AllowSkill(std::string_view record, double now) {
    ByteReader reader(record);
    Seat& caster = SeatAt(reader.Byte());
    const std::string skill = Skill::ToID(reader.Byte());
    if (caster.b_isOut || caster.m_board.m_earned.i_skills-- <= 0) return false;
    if (skill == Skill::quiller) {
        for (const auto& [time, points] : caster.l_damage) caster.m_board.i_damage += points;
        caster.d_damagedUntil = now + QUILLERS_SECONDS + MAX_DELAY;
    }
    if (skill != Skill::lunard) return true;
    reader.Skip(1);
    Seat& other = SeatAt(reader.Byte());
    if (reader.HasFailed() || &caster == &other || other.b_isOut) return false;
    FollowedBoard::Exchange(caster.m_board, other.m_board);
    return true;
}

bool Referee::AllowThrow(NetMessageType type, std::string_view record) {
    ByteReader reader(record);
    reader.Skip(4);
    Seat &sender = SeatAt(reader.Byte()), &receiver = SeatAt(reader.Byte());
    reader.Skip(2);
    const int x = reader.Byte(), y = reader.Byte();
    FollowedBoard::Earned& earned = sender.m_board.m_earned;
    const auto spend = [&earned] { return earned.i_throws-- > 0; };
    if (sender.b_isOut) return false;
    if (type == NetMessageType::SRV_PASS_FLASK) {
        const int kind = reader.Byte();
        receiver.m_board.l_flasks.push_back({{x, y}, kind, reader.Byte()});
        return spend();
    }
    if (type == NetMessageType::SRV_PASS_STONE) {
        const int strength = reader.Byte();
        if (strength != earned.i_strength || !spend()) return false;
        receiver.m_board.l_landings.push_back({{x, y}, strength});
        return true;
    }
    reader.Skip(4);
    const int bomb = reader.Int32();
    const bool isNew = reader.Byte() == 1;
    if (isNew ? !spend() : !sender.m_board.TakeBomb(bomb)) return false;
    receiver.m_board.l_landings.push_back({{x, y}, 0, bomb});
    return true;
}
