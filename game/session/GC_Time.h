#pragma once

#include <algorithm>

#include "game/rules/Abs_.h"

namespace GC {

// The time played. A match has one clock for all players, which counts down before it starts.
class GC_Time : public Abs_ {
public:
    using Abs_::Abs_;

    float f_time = 0;                // seconds of the game, or of the match after its countdown
    float f_time_wait = 0;           // seconds left of the countdown
    bool b_time_mp = false;          // a match's clock
    bool b_time_mp_started = false;  // and the start is known
    double d_time_mp_start = 0;      // on the network's clock

    void Init() override { f_time = 0; }
    void Update() override;

    void Start(double d);  // a match that began then, on the network's clock
    void EndMatch();       // back to the clock of a single game
    bool AllowInput() const { return !b_time_mp || (b_time_mp_started && f_time_wait <= 0); }

    float f_time_left() const { return std::max(0.0f, 300 - f_time); }
    bool CanSelectChar() const { return false; }

private:
    void KeepUp();
    void SetElapsed(float seconds);  // since the start of the match
};

}  // namespace GC
