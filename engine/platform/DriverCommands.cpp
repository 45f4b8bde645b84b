// Driver commands for time, system and screen.

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/data/Preferences.h"
#include "engine/platform/Driver.h"
#include "engine/platform/Platform.h"

#include <nlohmann/json.hpp>

#include <cstdio>

#ifdef BUILD_DEVELOPMENT

namespace {

using Driver::Arguments;
using Driver::Value;

constexpr double FRAMES_PER_SECOND = 60, FRAME_SECONDS = 1 / FRAMES_PER_SECOND, MAX_FRAMES = 10'000'000;

Value RunFrames(double count, double frameSeconds = FRAME_SECONDS) {
    if (!(count >= 0 && count <= MAX_FRAMES)) throw Driver::Error("invalid number of frames");
    if (!(frameSeconds > 0 && frameSeconds <= 1)) throw Driver::Error("invalid length of a frame");
    Clock::SetManualStep(frameSeconds);
    Driver::RunFrames(static_cast<int>(count));
    Clock::SetManualStep(FRAME_SECONDS);
    return {{"frame", Clock::FrameCount()}};
}

bool IsOn(const Arguments& given) {
    if (given.At(0) == "on") return true;
    if (given.At(0) == "off") return false;
    throw Driver::Error("expected 'on' or 'off'");
}

void PrintEvent(const char* name, const std::string& arguments) {
    const Value line = {{"event", name}, {"arguments", arguments}, {"frame", Clock::FrameCount()}};
    std::puts(line.dump(-1, ' ', false, Value::error_handler_t::replace).c_str());
}

// Longer frames are those of a slow machine.
Value Frames(const Arguments& given) {
    return RunFrames(std::floor(given.Number(0)), given.Count() > 1 ? given.Number(1) : FRAME_SECONDS);
}

// Rounds up to whole frames, with a tolerance: 0.1 s are six frames, not seven.
Value Seconds(const Arguments& given) { return RunFrames(std::ceil(given.Number(0) * FRAMES_PER_SECOND - 1e-6)); }

// Simulates a suspended system: only the wall clock advances.
Value Sleep(const Arguments& given) {
    if (!Clock::IsManual()) throw Driver::Error("the clock isn't manual");
    Clock::UseManual(Clock::WallTime() + given.Number(0));
    return {};
}

Value Shot(const Arguments& given) {
    const std::string& path = given.At(0);
    if (!Window::SavePicture(path)) throw Driver::Error("can't write the picture " + path);
    return {{"width", Window::Width()}, {"height", Window::Height()}};
}

Value Resize(const Arguments& given) {
    int width = 0, height = 0;
    char end = 0;
    const bool isSize = std::sscanf(given.At(0).c_str(), "%dx%d%c", &width, &height, &end) == 2;
    constexpr int MIN_SIDE = 64, MAX_SIDE = 8192;
    if (!isSize || std::min(width, height) < MIN_SIDE || std::max(width, height) > MAX_SIDE)
        throw Driver::Error("expected a size such as 720x1280");
    Window::SetSize(width, height);
    return {{"width", Window::Width()}, {"height", Window::Height()}};
}

Value Events(const Arguments& given) {
    EventTrace::hook = IsOn(given) ? PrintEvent : nullptr;
    return {};
}

Value Seed(const Arguments& given) {
    const double seed = given.Number(0);
    if (seed != std::floor(seed) || std::abs(seed) > 2147483647)
        throw Driver::Error("the seed must be a 32-bit integer");
    Random::SeedAll(static_cast<int>(seed));
    return {};
}

Value Save(const Arguments&) {
    if (!Preferences::Flush()) throw Driver::Error("can't write the preferences");
    return {};
}

Value Focus(const Arguments& given) {
    Platform::SetFocused(IsOn(given));
    return {};
}

template <auto Function, auto... Values>
Value Call(const Arguments&) {
    Function(Values...);
    return {};
}

const bool b_areAdded =
    Driver::Add("frames", "N [SECONDS]", Frames) && Driver::Add("seconds", "S", Seconds) &&
    Driver::Add("sleep", "S", Sleep) && Driver::Add("shot", "FILE.png", Shot) && Driver::Add("size", "WxH", Resize) &&
    Driver::Add("events", "on|off", Events) && Driver::Add("seed", "N", Seed) && Driver::Add("save", "", Save) &&
    Driver::Add("pause", "", Call<Platform::SetPaused, true>) &&
    Driver::Add("resume", "", Call<Platform::SetPaused, false>) && Driver::Add("focus", "on|off", Focus) &&
    Driver::Add("restart", "", Call<Platform::Restart>) && Driver::Add("quit", "", Call<Platform::Quit>);

}  // namespace

#endif
