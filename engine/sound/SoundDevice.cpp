#include "engine/sound/SoundDevice.h"

#include "engine/base/Log.h"
#include "engine/sound/Track.h"

#include <SDL.h>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace SoundDevice {
namespace {

using namespace std::chrono_literals;
using Time = std::chrono::steady_clock::time_point;

struct State {
    std::mutex m_lock;
    std::condition_variable m_change;
    bool b_hasThread = false;
    bool b_isWanted = false, b_isOpen = false, b_isLost = false;
    int i_requestsUntilClose = 0;  // when it isn't wanted any more
    std::atomic<Render> m_render = nullptr;
    std::atomic<Time> m_lastRequest = Time();

    // Used only by the thread.
    SDL_AudioDeviceID i_device = 0;
    const char* s_driver = nullptr;  // the one that has worked before
    bool b_hasFailed = false;
};

// Never destroyed: the thread may still wait for a sound server when the game ends.
State& Get() {
    static auto* state = new State();
    return *state;
}

// A lost device continues to ask for samples.
void OnRequest(void*, Uint8* bytes, int size) {
    State& state = Get();
    state.m_lastRequest = std::chrono::steady_clock::now();
    state.m_render.load()({reinterpret_cast<float*>(bytes), static_cast<size_t>(size) / sizeof(float)});
    const std::lock_guard lock(state.m_lock);
    state.b_isLost = SDL_GetAudioDeviceStatus(state.i_device) == SDL_AUDIO_STOPPED;
    if (!state.b_isWanted) --state.i_requestsUntilClose;
    if (state.b_isLost || !state.b_isWanted) state.m_change.notify_all();
}

// These return whether the device is open.
bool CloseNow() {
    SDL_AudioQuit();
    return false;
}

// When a sound server restarts, this waits for it: otherwise the game would occupy the hardware that the server needs.
SDL_AudioDeviceID OpenDefaultDevice(const SDL_AudioSpec& format) {
    State& state = Get();
    if (SDL_AudioInit(state.s_driver) != 0) return 0;
    if (state.b_hasFailed && SDL_GetNumAudioDevices(0) == 0) return 0;  // ALSA would complain on the terminal each time
    return SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
}

bool OpenNow() {
    State& state = Get();
    SDL_AudioSpec format{};
    format.freq = Track::SAMPLE_RATE;
    format.format = AUDIO_F32SYS;
    format.channels = 2;
    format.samples = 1536;  // 35 ms; with fewer, slow computers leave gaps
    format.callback = OnRequest;
    state.i_device = OpenDefaultDevice(format);
    const bool hadFailed = std::exchange(state.b_hasFailed, state.i_device == 0);
    if (state.b_hasFailed) {
        if (!hadFailed) Log::Info("sound: waiting for a device: {}", SDL_GetError());
        return CloseNow();
    }
    state.s_driver = SDL_GetCurrentAudioDriver();
    SDL_PauseAudioDevice(state.i_device, 0);
    return true;
}

[[noreturn]] void Run() {
    constexpr auto RETRY_INTERVAL = 1s;
    State& state = Get();
    std::unique_lock lock(state.m_lock);
    while (true) {
        state.m_change.wait(lock, [&state] {
            if (!state.b_isOpen) return state.b_isWanted;
            return state.b_isLost || (!state.b_isWanted && state.i_requestsUntilClose <= 0);
        });
        const bool wasOpen = state.b_isOpen;
        lock.unlock();
        const bool isOpen = wasOpen ? CloseNow() : OpenNow();
        lock.lock();
        state.b_isOpen = isOpen;
        state.b_isLost = false;
        state.m_change.notify_all();
        if (!wasOpen && !isOpen) state.m_change.wait_for(lock, RETRY_INTERVAL, [&state] { return !state.b_isWanted; });
    }
}

void SetWanted(bool wanted) {
    State& state = Get();
    const std::lock_guard lock(state.m_lock);
    if (std::exchange(state.b_isWanted, wanted) == wanted) return;
    state.i_requestsUntilClose = 2;  // a sound that fades out may begin to do so within the first
    state.m_change.notify_all();
    if (wanted && !std::exchange(state.b_hasThread, true)) std::thread(Run).detach();
}

}  // namespace

// Until the first request, sounds wait for the device: otherwise their beginning wouldn't be heard.
void Open(Render render) {
    Get().m_render = render;
    Get().m_lastRequest = std::chrono::steady_clock::now();
    SetWanted(true);
}

void Close() { SetWanted(false); }

void WaitUntilClosed() {
    constexpr auto MAX_TIME = 500ms;
    State& state = Get();
    std::unique_lock lock(state.m_lock);
    state.m_change.wait_for(lock, MAX_TIME, [&state] { return !state.b_isOpen; });
}

bool IsPlaying() {
    constexpr auto MAX_INTERVAL = 500ms;
    return std::chrono::steady_clock::now() - Get().m_lastRequest.load() < MAX_INTERVAL;
}

}  // namespace SoundDevice
