#include "game/model/services/SessionController.h"

#include "engine/base/Clock.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "game/model/player/GameSettings.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/shell/TimeController.h"

REGISTER_COMPONENT(SessionController);

namespace {

constexpr const char *SESSION_START_KEY = "session_start", *SESSION_END_KEY = "session_end";

bool IsClockAvailable() { return TimeController::Instance && TimeController::Instance->b_isAvailable; }

// Returns nothing if the value is missing or not a number.
std::optional<double> Read(const char* key) {
    const std::optional<double> time = Parse::Double(Preferences::Text(key));
    return time && std::isfinite(*time) ? time : std::nullopt;
}
void Write(const char* key, double time) { Preferences::SetText(key, fmt::format("{:.15g}", time)); }

std::string LengthName(double span) {
    std::string name = span < 600 ? "session_under10" : span < 1800 ? "session_10" : "session_30";
    const GameSettings& settings = GameSettings::Instance();
    return settings.FreeUFO(false) || settings.FreeContinue() ? name + "_new" : name;
}

}  // namespace

void SessionController::OnCreate() {
    RequestValidation();
    TimeController::OnRefreshed.Add(this, &SessionController::_OnRefreshedTime);
}

void SessionController::OnPause(bool paused) {
    if (!paused) return RequestValidation();
    if (IsClockAvailable()) Write(SESSION_END_KEY, TimeController::d_currentTime());
}

void SessionController::OnQuit() {
    if (IsClockAvailable()) SessionEnd(TimeController::d_currentTime() - session_start);
}

void SessionController::RequestValidation() {
    b_readyToValidate = true;
    d_validationTimeSinceStartUp = Clock::RealTime();
}

void SessionController::_OnRefreshedTime() {
    if (b_readyToValidate) ValidateSession();
}

void SessionController::ValidateSession() {
    b_readyToValidate = false;
    if (!IsClockAvailable()) return;

    const double now = TimeController::d_currentTime();
    const std::optional<double> start = Read(SESSION_START_KEY), end = Read(SESSION_END_KEY);
    if (start && (!end || now - *end <= d_newSessionInterval)) return ContinueSession(*start);
    if (start) SessionEnd(*end - *start);
    SessionStart(now - (Clock::RealTime() - d_validationTimeSinceStartUp));
}

void SessionController::SessionStart(double time) {
    session_start = time;
    Write(SESSION_START_KEY, time);
    Preferences::Delete(SESSION_END_KEY);
    OnSessionStart();
}

void SessionController::ContinueSession(double time) {
    session_start = time;
    OnSessionContinue();
}

void SessionController::SessionEnd(double span) {
    const double length = std::max(span, 0.0);  // negative if the clock was set back
    AnalyticsController::LogEvent("session_time", "time", length);
    AnalyticsController::LogEvent(LengthName(length));
    Preferences::Delete(SESSION_START_KEY);
    Preferences::Delete(SESSION_END_KEY);
    OnSessionEnd();
}
