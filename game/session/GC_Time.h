#pragma once

#include <algorithm>

#include "game/rules/Abs_.h"

namespace GC {

// The time played. All players of a match share a clock, with a countdown before the start.
class GC_Time : public Abs_ {
public:
    using Abs_::Abs_;

    float f_time = 0;                // seconds since the start of the game, or since the countdown of a match
    float f_time_wait = 0;           // remaining seconds of the countdown
    float f_step = 0;                // seconds by which the last frame has advanced f_time
    bool b_time_mp = false;          // uses the clock of a match
    bool b_time_mp_started = false;  // the start time is known
    double d_time_mp_start = 0;      // by the room's clock

    void Init() override { f_time = 0; }
    void Update() override;

    void Start(double d);  // a match that started at that time, by the room's clock
    void EndMatch();       // returns to the single-player clock
    // f_time after the next frame: messages may arrive before a game that has stood still has caught up.
    float RoomTime() const;
    bool AllowInput() const { return !b_time_mp || (b_time_mp_started && f_time_wait <= 0); }

    float f_time_left() const { return std::max(0.0f, 300 - f_time); }
    bool CanSelectChar() const { return false; }

private:
    void SyncWithMatch();
    void SetElapsed(float seconds);  // since the start of the match
};

}  // namespace GC
