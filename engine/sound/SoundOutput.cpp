#include "engine/sound/SoundOutput.h"

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/sound/Limiter.h"
#include "engine/sound/SoundDevice.h"
#include "engine/sound/SoundStream.h"
#include "engine/sound/Track.h"
#include "engine/sound/Voice.h"

#include <mutex>

namespace SoundOutput {
namespace {

struct State {
    bool b_isOpen = false;
    bool b_usesDevice = false;
    bool b_isPaused = false;
    double d_pendingFrames = 0;  // fractional samples carried over to the next frame
    std::vector<float> l_unheard;

    std::mutex m_lock;  // guards the rest: the device renders in a thread of its own
    Limiter m_limiter;
    bool b_isRecording = false;
    std::vector<float> l_recorded;
};

// Never destroyed: a device that doesn't answer may outlive the game's other objects.
State& Get() {
    static auto* state = new State();
    return *state;
}

void Render(std::span<float> stereo) {
    State& state = Get();
    const std::lock_guard lock(state.m_lock);
    Track::MixAll(stereo);
    state.m_limiter.Apply(stereo);
    if (state.b_isRecording) state.l_recorded.insert(state.l_recorded.end(), stereo.begin(), stereo.end());
}

void RenderWithoutDevice(double seconds) {
    State& state = Get();
    state.d_pendingFrames += seconds * Track::SAMPLE_RATE;
    const auto frames = static_cast<size_t>(state.d_pendingFrames);
    state.d_pendingFrames -= static_cast<double>(frames);
    state.l_unheard.reserve(static_cast<size_t>(Track::SAMPLE_RATE + 1) * 2);  // allocate once, enough for any frame
    state.l_unheard.resize(frames * 2);
    Render(state.l_unheard);
}

// Closes the device while the game is minimised.
void Pause() {
    constexpr double FADE_SECONDS = 0.02;
    State& state = Get();
    if (!Frame::IsPaused() || state.b_isPaused) return;
    state.b_isPaused = true;
    state.b_usesDevice ? SoundDevice::Close() : RenderWithoutDevice(FADE_SECONDS);
}

}  // namespace

void Open() {
    State& state = Get();
    if (std::exchange(state.b_isOpen, true)) return;
    Frame::GetSteps().m_stepSounds = &Update;
    Frame::OnPaused.Add(&Pause);
    state.b_usesDevice = !Clock::IsManual();
    if (state.b_usesDevice) SoundDevice::Open(&Render);
}

void Close() {
    State& state = Get();
    if (!std::exchange(state.b_isOpen, false)) return;
    Voice::EndAll();
    if (std::exchange(state.b_usesDevice, false)) {
        SoundDevice::Close();
        SoundDevice::WaitUntilClosed();
    }
    SoundStream::StopWorker();
    Track::FreeAll();
    Frame::OnPaused.Remove(&Pause);
    state.b_isPaused = false;
    const std::lock_guard lock(state.m_lock);
    state.m_limiter = {};
    state.l_recorded.clear();
}

void Update() {
    State& state = Get();
    if (!state.b_isOpen) return;
    if (std::exchange(state.b_isPaused, false) && state.b_usesDevice) SoundDevice::Open(&Render);
    Voice::UpdateAll(Clock::UnscaledFrameTime());
    if (!state.b_usesDevice || !SoundDevice::IsPlaying()) RenderWithoutDevice(Clock::UnscaledFrameTime());
}

void SetRecording(bool on) {
    const std::lock_guard lock(Get().m_lock);
    Get().b_isRecording = on;
}

std::vector<float> TakeRecorded() {
    const std::lock_guard lock(Get().m_lock);
    return std::exchange(Get().l_recorded, {});
}

}  // namespace SoundOutput
