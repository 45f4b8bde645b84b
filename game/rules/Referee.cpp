#include "game/rules/Referee.h"

#include "game/records/PassState.h"
#include "game/records/Skill.h"
#include "game/rules/MatchCountdown.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/rules/tuning/GameTuning.h"

#include <algorithm>
#include <utility>

namespace {

constexpr size_t SENDER_OFFSET = 4, RECEIVER_OFFSET = 5;  // offsets of the seats in the records of passed objects
constexpr int MAX_SAVED_THROWS = 4, MAX_SAVED_SKILLS = 5, MAX_SAVED_HOLES = 5;

int ByteAt(std::string_view record, size_t offset) { return static_cast<uint8_t>(record.at(offset)); }

// Stones, bombs, flasks and skills need a merge to level 7. A swipe adds at most one building of level 2.
double TopMergeSeconds() {
    const int swipes = 1 << (DebugSettings::Instance().i_surv_building2stone_lvl - 2);
    return swipes * static_cast<double>(GameTuning::Instance().f_totalAnimationTime);
}

// Lunard continues on boards that others have built.
double SkillSeconds() { return TopMergeSeconds() / 3; }

}  // namespace

void Referee::Start(double now) {
    if (!d_firstStart) d_firstStart = now;
    d_started = now + MATCH_COUNTDOWN_SECONDS;
    const double first = *d_started + TopMergeSeconds();
    for (Seat& seat : l_seats) {
        seat = {};
        seat.m_throws.d_usedUntil = seat.m_unknownBombs.d_usedUntil = *d_started;
        seat.m_skills.d_usedUntil = first - SkillSeconds();
        // A black hole takes two stones. Before any fall, only merges to level 7 leave some.
        seat.m_holes.d_usedUntil = seat.m_holeStones.d_usedUntil = first + TopMergeSeconds() - HoleSeconds(now);
    }
}

bool Referee::Effort::Spend(double seconds, int saved, double now) {
    const double begun = std::max(d_usedUntil, now - seconds * saved);
    if (begun + seconds > now) return false;
    d_usedUntil = begun + seconds;
    return true;
}

bool Referee::Allow(NetMessageType type, std::string_view record, double now) {
    using enum NetMessageType;
    // Games refuse later starts, too.
    if (type == SRV_START) return !d_firstStart || now - *d_firstStart < MAX_MESSAGE_DELAY;
    const bool isThrow = type == SRV_PASS_STONE || type == SRV_PASS_BOMB || type == SRV_PASS_FLASK;
    if (!isThrow && type != SKILL) return true;
    if (!d_started) return false;
    Seat& sender = SeatAt(record, isThrow ? SENDER_OFFSET : 0);
    if (type == SKILL) return AllowSkill(sender, record, now);
    if (type == SRV_PASS_BOMB) return AllowBomb(sender, record, now);
    return type == SRV_PASS_STONE ? AllowStone(sender, record, now)
                                  : sender.m_throws.Spend(TopMergeSeconds(), MAX_SAVED_THROWS, now);
}

Referee::Seat& Referee::SeatAt(std::string_view record, size_t offset) {
    return l_seats[static_cast<size_t>(std::clamp(ByteAt(record, offset), 1, 4) - 1)];
}

// Black holes feed on stones, so they come more often when more stones fall.
double Referee::HoleSeconds(double now) const {
    return static_cast<double>(DebugSettings::Instance().StoneInterval(static_cast<float>(now - *d_started))) / 4;
}

bool Referee::AllowStone(Seat& sender, std::string_view record, double now) {
    constexpr int OPPONENTS = 3;  // a black hole sends a stone to each
    const bool isFromHole = ByteAt(record, record.size() - 1) == static_cast<int>(IndicatorType::Blackhole);
    return isFromHole ? sender.m_holeStones.Spend(HoleSeconds(now) / OPPONENTS, MAX_SAVED_HOLES * OPPONENTS, now)
                      : sender.m_throws.Spend(TopMergeSeconds(), MAX_SAVED_THROWS, now);
}

// New bombs need a merge. Others have been received before, but the server doesn't know of those that were thrown while
// a line had failed.
bool Referee::AllowBomb(Seat& sender, std::string_view record, double now) {
    const bool isNew = ByteAt(record, record.size() - 1) == 1;
    if (!isNew && sender.i_bombs > 0) {
        --sender.i_bombs;
    } else {
        Effort& effort = isNew ? sender.m_throws : sender.m_unknownBombs;
        if (!effort.Spend(TopMergeSeconds(), MAX_SAVED_THROWS, now)) return false;
    }
    ++SeatAt(record, RECEIVER_OFFSET).i_bombs;
    return true;
}

bool Referee::AllowSkill(Seat& sender, std::string_view record, double now) {
    constexpr size_t SKILL_OFFSET = 1, TARGET_OFFSET = 3;
    const std::string skill = Skill::ToID(ByteAt(record, SKILL_OFFSET));
    if (skill == Skill::mirelle) return sender.m_holes.Spend(HoleSeconds(now), MAX_SAVED_HOLES, now);
    if (!sender.m_skills.Spend(SkillSeconds(), MAX_SAVED_SKILLS, now)) return false;
    if (skill == Skill::lunard && record.size() > TARGET_OFFSET) {
        // The bombs change places with the boards. Both players may have passed some on before they learn of it.
        Seat& other = SeatAt(record, TARGET_OFFSET);
        sender.i_bombs = other.i_bombs = sender.i_bombs + other.i_bombs;
    }
    return true;
}
