#include "game/session/GC_Time.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/rules/MatchCountdown.h"
#include "game/session/GameController.h"

namespace {
constexpr float MAX_DELAY_SECONDS = 0.25f;  // maximum delay to the other players in seconds before the clock jumps
}  // namespace

namespace GC {

void GC_Time::Update() {
    f_step = 0;
    if (b_time_mp && (!b_time_mp_started || m_gc()->Match().IsOver())) return;
    const float before = f_time;
    if (f_time_wait > 0)
        f_time_wait -= Clock::FrameTime();
    else
        f_time += Clock::FrameTime();
    if (b_time_mp) SyncWithMatch();
    f_step = f_time - before;
}

// Long frames are shortened, but the other players' match continues meanwhile.
void GC_Time::SyncWithMatch() {
    const IMatch& match = m_gc()->Match();
    if (!match.HasRemoteBoards()) return;
    const auto elapsed = static_cast<float>(match.Clock() - d_time_mp_start);
    if (elapsed - MATCH_COUNTDOWN_SECONDS - (f_time - f_time_wait) > MAX_DELAY_SECONDS) SetElapsed(elapsed);
}

float GC_Time::RoomTime() const {
    const IMatch& match = m_gc()->Match();
    if (!match.HasRemoteBoards()) return f_time;
    return std::max(f_time, static_cast<float>(match.Clock() - d_time_mp_start) - MATCH_COUNTDOWN_SECONDS);
}

void GC_Time::SetElapsed(float seconds) {
    f_time_wait = std::max(0.0f, MATCH_COUNTDOWN_SECONDS - seconds);
    f_time = std::max(0.0f, seconds - MATCH_COUNTDOWN_SECONDS);
}

void GC_Time::Start(double d) {
    d_time_mp_start = d;
    b_time_mp = b_time_mp_started = true;
    const double now = m_gc()->Match().Clock();
    const float elapsed = static_cast<float>(now - d);
    Log::Info("Start after: {}, {}, {}", elapsed, now, d);
    // Players who join late or rejoin start in the middle.
    SetElapsed(elapsed);
}

void GC_Time::EndMatch() {
    b_time_mp = b_time_mp_started = false;
    f_time_wait = 0;
}

}  // namespace GC
