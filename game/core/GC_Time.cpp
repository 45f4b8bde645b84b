/*
 * Advances the session's time each frame: the wait runs down first, then the playing time runs up.
 * In a match both stand still before Start and once the match is finished.
 */
#include "game/core/GC_Time.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/core/GameController.h"
#include "game/multiplayer/net/GC_Multiplayer.h"

namespace {
constexpr float COUNTDOWN = 6;
}

namespace GC {

void GC_Time::Update() {
    if (b_time_mp && (!b_time_mp_started || m_gc()->gc_multiplayer->b_finished)) return;
    if (f_time_wait > 0)
        f_time_wait -= Clock::FrameTime();
    else
        f_time += Clock::FrameTime();
}

void GC_Time::Start(double d) {
    d_time_mp_start = d;
    b_time_mp = b_time_mp_started = true;
    const double now = m_gc()->gc_multiplayer->Clock();
    const float elapsed = static_cast<float>(now - d);
    Log::Info("Start after: {}, {}, {}", elapsed, now, d);
    // Who comes late, or again, begins in the middle.
    f_time_wait = std::max(0.0f, COUNTDOWN - elapsed);
    // 2 seconds after the start, 4 are left to wait and the time is 0; after 10 there is no wait
    // and the time is 4.
    f_time = std::max(0.0f, elapsed - COUNTDOWN);
}

void GC_Time::EndMatch() {
    b_time_mp = b_time_mp_started = false;
    f_time_wait = 0;
}

}  // namespace GC
