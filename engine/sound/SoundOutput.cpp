#define AL_ALEXT_PROTOTYPES
#include "engine/sound/SoundOutput.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/scene/Frame.h"
#include "engine/sound/SoundStream.h"
#include "engine/sound/Voice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <chrono>
#include <cstdlib>
#include <future>
#include <thread>

namespace SoundOutput {
namespace {

struct State {
    std::future<ALCcontext*> m_preparedContext;  // opened by OpenAsync
    ALCdevice* m_device = nullptr;
    ALCcontext* m_context = nullptr;
    bool b_isSilent = false;  // without a real device: rendered in step with the frames
    bool b_isPaused = false;
    bool b_hasFailed = false;    // opening is only tried once per run
    int i_openCount = 0;         // counts how often the output was opened
    double d_pendingFrames = 0;  // fractional samples carried over to the next frame
    bool b_isRecording = false;
    std::vector<float> l_recorded;
    std::vector<float> l_rendered;
};

State& Get() {
    static State state;
    return state;
}

// Samples are played at exactly their volume, without spatial effects. The limiter lowers the volume briefly when
// several sounds together would clip.
ALCcontext* MakeContext(ALCdevice* device, bool silent) {
    if (!device) return nullptr;
    std::vector<ALCint> wishes = {ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE};
    if (silent) {
        wishes.insert(wishes.end(), {ALC_FREQUENCY, SILENT_SAMPLE_RATE, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                                     ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT});
    }
    wishes.push_back(0);
    ALCcontext* context = alcCreateContext(device, wishes.data());
    if (!context) alcCloseDevice(device);
    return context;
}

void Delete(ALCcontext* context) {
    ALCdevice* device = alcGetContextsDevice(context);
    alcDestroyContext(context);
    alcCloseDevice(device);
}

bool MakeCurrent(ALCcontext* context, bool silent) {
    if (!context) return false;
    if (!alcMakeContextCurrent(context)) {
        Delete(context);
        return false;
    }
    Get().m_device = alcGetContextsDevice(context);
    Get().m_context = context;
    Get().b_isSilent = silent;
    alDistanceModel(AL_NONE);
    return true;
}

void Render(double seconds) {
    State& state = Get();
    state.d_pendingFrames += seconds * SILENT_SAMPLE_RATE;
    const auto moments = static_cast<ALCsizei>(state.d_pendingFrames);
    state.d_pendingFrames -= moments;
    state.l_rendered.reserve(SILENT_SAMPLE_RATE);  // allocate once, enough for any frame
    state.l_rendered.resize(static_cast<size_t>(moments) * 2);
    alcRenderSamplesSOFT(state.m_device, state.l_rendered.data(), moments);
    if (!state.b_isRecording) return;
    state.l_recorded.insert(state.l_recorded.end(), state.l_rendered.begin(), state.l_rendered.end());
}

// Stops the output while the game is paused. No frames run until then, so this waits until all sounds have faded out.
void Pause() {
    constexpr double FADE_SECONDS = 0.02;
    constexpr std::chrono::milliseconds FADE_OUT_TIME(120);  // the fade, and the blocks that the device has buffered
    State& state = Get();
    if (!Frame::IsPaused() || !state.m_context || state.b_isPaused) return;
    if (state.b_isSilent) {
        Render(FADE_SECONDS);
    } else {
        std::this_thread::sleep_for(FADE_OUT_TIME);
        alcDevicePauseSOFT(state.m_device);
    }
    state.b_isPaused = true;
}

ALCcontext* OpenDevice() { return MakeContext(alcOpenDevice(nullptr), false); }

// Without this setting, OpenAL 1.19 stays with the device that it found at the start, even when it is unplugged.
void FollowTheSystemsDevice() {
    const std::optional<std::filesystem::path> settings = Resources::FindFile("config/openal.conf");
    if (settings) setenv("ALSOFT_CONF", settings->c_str(), /*replace=*/0);
}

}  // namespace

void OpenAsync() {
    if (Clock::IsManual() || Get().m_context || Get().m_preparedContext.valid()) return;
    FollowTheSystemsDevice();
    Get().m_preparedContext = std::async(std::launch::async, OpenDevice);
}

bool Open() {
    State& state = Get();
    if (state.m_context) return true;
    if (state.b_hasFailed) return false;
    FollowTheSystemsDevice();
    const bool isOpen =
        (!Clock::IsManual() &&
         MakeCurrent(state.m_preparedContext.valid() ? state.m_preparedContext.get() : OpenDevice(), false)) ||
        MakeCurrent(MakeContext(alcLoopbackOpenDeviceSOFT(nullptr), true), true);
    state.b_hasFailed = !isOpen;
    ++state.i_openCount;
    if (!Ensure(isOpen, "sound: can't open any output; the game runs without sound")) return false;
    Frame::GetSteps().m_stepSounds = &Update;
    Frame::OnPaused.Add(&Pause);
    return true;
}

void Close() {
    State& state = Get();
    state.b_hasFailed = false;
    if (state.m_preparedContext.valid()) {  // opened by OpenAsync, but never used
        if (ALCcontext* context = state.m_preparedContext.get()) Delete(context);
    }
    if (!state.m_context) return;
    Voice::EndAll();
    SoundStream::StopWorker();
    Frame::OnPaused.Remove(&Pause);
    alcMakeContextCurrent(nullptr);
    Delete(state.m_context);
    state.m_context = nullptr;
    state.m_device = nullptr;
    state.b_isPaused = false;
    state.l_recorded.clear();
}

int DeviceGeneration() { return Get().m_context ? Get().i_openCount : 0; }

void Update() {
    State& state = Get();
    if (!state.m_context) return;
    if (state.b_isPaused) {
        if (!state.b_isSilent) alcDeviceResumeSOFT(state.m_device);
        state.b_isPaused = false;
    }
    Voice::UpdateAll(Clock::UnscaledFrameTime());
    if (state.b_isSilent) Render(Clock::UnscaledFrameTime());
}

void SetRecording(bool on) { Get().b_isRecording = on; }
std::vector<float> TakeRecorded() { return std::exchange(Get().l_recorded, {}); }

}  // namespace SoundOutput
