#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <optional>
#include <utility>

namespace Clock {
namespace {

using Steady = std::chrono::steady_clock;

constexpr double MAX_STEP_SECONDS = 1.0 / 3;

struct State {
    Steady::time_point m_start = Steady::now();
    double d_frameBegan = 0;
    float f_frameTime = 0;
    float f_unscaledFrameTime = 0;
    double d_gameTime = 0;
    double d_unscaledGameTime = 0;
    int i_frameCount = 0;
    float f_timeScale = 1;
    int i_targetFrameRate = 60;

    bool b_isManual = false;
    double d_manualStep = 1.0 / 60;
    double d_manualTime = 0;
    double d_manualWallStart = 0;
    std::optional<double> d_wallLead;  // wall clock minus real time
};

State m_state;

double TakeStep() {
    if (m_state.b_isManual) m_state.d_manualTime += m_state.d_manualStep;
    const double now = RealTime();
    const double step = std::clamp(now - std::exchange(m_state.d_frameBegan, now), 0.0, MAX_STEP_SECONDS);
    m_state.f_unscaledFrameTime = static_cast<float>(step);
    return step;
}

}  // namespace

float FrameTime() { return m_state.f_frameTime; }
float UnscaledFrameTime() { return m_state.f_unscaledFrameTime; }
double GameTime() { return m_state.d_gameTime; }
double UnscaledGameTime() { return m_state.d_unscaledGameTime; }
int FrameCount() { return m_state.i_frameCount; }
bool IsStepDue(double clock, float frameTime, float step) {
    if (step <= 0) return true;
    return std::floor(clock / double(step)) != std::floor((clock - double(frameTime)) / double(step));
}
float TimeScale() { return m_state.f_timeScale; }
void SetTimeScale(float scale) { m_state.f_timeScale = std::max(scale, 0.0f); }
int TargetFrameRate() { return m_state.i_targetFrameRate; }
void SetTargetFrameRate(int framesPerSecond) { m_state.i_targetFrameRate = framesPerSecond; }

double RealTime() {
    if (m_state.b_isManual) return m_state.d_manualTime;
    return std::chrono::duration<double>(Steady::now() - m_state.m_start).count();
}

double WallTime() {
    if (m_state.b_isManual) return m_state.d_manualWallStart + m_state.d_manualTime;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration<double>(now).count();
}

bool DetectJump() {
    constexpr double MIN_JUMP_SECONDS = 10;
    const double lead = WallTime() - RealTime();
    if (!m_state.d_wallLead) m_state.d_wallLead = lead;
    if (std::abs(lead - *m_state.d_wallLead) < MIN_JUMP_SECONDS) return false;
    m_state.d_wallLead = lead;
    return true;
}

void BeginPausedFrame() { TakeStep(); }
void EndPause() { m_state.d_frameBegan = RealTime(); }

void BeginFrame() {
    const double step = TakeStep();
    m_state.f_frameTime = static_cast<float>(std::min(step * m_state.f_timeScale, MAX_STEP_SECONDS));
    m_state.d_unscaledGameTime += step;
    m_state.d_gameTime += std::min(step * m_state.f_timeScale, MAX_STEP_SECONDS);
    ++m_state.i_frameCount;
}

void UseManual(double wallSeconds) {
    m_state.b_isManual = true;
    m_state.d_manualWallStart = wallSeconds - m_state.d_manualTime;
}

bool IsManual() { return m_state.b_isManual; }
void SetManualStep(double seconds) { m_state.d_manualStep = seconds; }
void AdvanceManual(double seconds) { m_state.d_manualTime += std::max(seconds, 0.0); }
void Reset() { m_state = State{}; }

}  // namespace Clock
