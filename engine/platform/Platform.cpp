#include "engine/platform/Platform.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/SystemKeyboard.h"
#include "engine/net/Http.h"
#include "engine/net/RoomClient.h"
#include "engine/platform/Reminders.h"
#include "engine/scene/Frame.h"
#include "engine/sound/SoundOutput.h"

#include <SDL.h>
#include <pwd.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <thread>

namespace Platform {
namespace {

constexpr int PAUSED_WAIT_MS = 50;
constexpr double MANUAL_STEP = 1.0 / 60;

volatile std::sig_atomic_t b_wasSignalled = 0;
bool b_isEnding = false, b_isRestarting = false;
std::chrono::steady_clock::time_point m_nextFrame, m_unlimitedUntil;

// The first signal shuts the game down cleanly, a second one terminates it immediately. Except for SIGHUP: a closing
// terminal may send several.
void ListenToSignals() {
    struct sigaction action{};
    action.sa_handler = [](int) { b_wasSignalled = 1; };
    action.sa_flags = static_cast<int>(SA_RESETHAND);
    sigaction(SIGINT, &action, nullptr);
    sigaction(SIGTERM, &action, nullptr);
    action.sa_flags = 0;
    sigaction(SIGHUP, &action, nullptr);
    std::signal(SIGPIPE, SIG_IGN);
}

void UpdateInputSizes() {
    int width = Window::Width(), height = Window::Height();
    if (SDL_Window* window = SDL_GL_GetCurrentWindow()) SDL_GetWindowSize(window, &width, &height);
    Input::SetSizes({static_cast<float>(width), static_cast<float>(height)},
                    {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())});
}

void HandleWindowEvent(Uint8 event) {
    switch (event) {
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN: return SetPaused(true);
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_SHOWN: return SetPaused(false);
        case SDL_WINDOWEVENT_FOCUS_GAINED: return SetFocused(true);
        case SDL_WINDOWEVENT_FOCUS_LOST: return SetFocused(false);
        case SDL_WINDOWEVENT_CLOSE: return Quit();
        default: return;
    }
}

void HandleSystemEvent(const SDL_Event& event) {
    if (event.type == SDL_QUIT) Quit();
    if (event.type == SDL_WINDOWEVENT) HandleWindowEvent(event.window.event);
    Input::Handle(event);
}

void PollInput() {
    UpdateInputSizes();
    Window::PollEvents(HandleSystemEvent);
    if (!IsPaused()) Input::BeginFrame();
}

// Limits the frame rate. After a long frame, the following ones don't try to catch up.
void WaitForNextFrame() {
    const std::chrono::duration<double> length(1.0 / std::max(Clock::TargetFrameRate(), 1));
    const auto now = std::chrono::steady_clock::now();
    m_nextFrame += std::chrono::duration_cast<std::chrono::steady_clock::duration>(length);
    if (m_nextFrame <= now || now < m_unlimitedUntil) {
        m_nextFrame = now;
        return;
    }
    std::this_thread::sleep_until(m_nextFrame);
}

void Present() {
    // An unchanged picture needn't be shown again.
    static int shown = 0;
    if (std::exchange(shown, Renderer::DrawnFrameCount()) != shown) Window::Show();
    if (!Clock::IsManual()) WaitForNextFrame();
}

void RunNetworkCallbacks() {
    Http::RunCallbacks();
    RoomClient::RunCallbacks();
}

// Called when the program may be killed without notice.
void SaveAll() {
    Reminders::SaveAndSetTimer();
    Preferences::Flush();
}
[[maybe_unused]] const bool b_isSaveRegistered = (Frame::GetSteps().m_keep = SaveAll, true);

}  // namespace

bool Start(const Window::Options& options) {
    SDL_SetHint(SDL_HINT_APP_NAME, options.s_title);  // the desktop's sound settings show these
    SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, options.s_title);
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a click that returns to the window also presses its button
    ListenToSignals();
    if (!Window::Open(options)) return false;
    UpdateInputSizes();
    SystemKeyboard::Start();
    Input::SetTextFocus(false);                       // input methods are only for text fields
    if (!Window::IsOffscreen()) SoundOutput::Open();  // ready for the first sound. An offscreen run is silent or short

    Frame::Steps& steps = Frame::GetSteps();
    steps.m_pollInput = PollInput;
    steps.m_takeAnswers = RunNetworkCallbacks;
    if (!steps.m_draw) steps.m_draw = Renderer::DrawFrame;
    steps.m_present = Present;
    m_nextFrame = std::chrono::steady_clock::now();
    return true;
}

void SuspendFrameLimit(double seconds) {
    const auto length = std::chrono::duration<double>(seconds);
    m_unlimitedUntil =
        std::chrono::steady_clock::now() + std::chrono::duration_cast<std::chrono::steady_clock::duration>(length);
}

void RunFrame() {
    if (IsPaused() && Clock::IsManual()) Clock::AdvanceManual(MANUAL_STEP);
    if (IsPaused() && !Clock::IsManual()) SDL_WaitEventTimeout(nullptr, PAUSED_WAIT_MS);
    Frame::Run();
}

void Stop() {
    Frame::Shutdown();
    Reminders::SaveAndSetTimer();
    Http::Stop();
    SoundOutput::Close();
    Preferences::Flush();
    Window::Close();
}

void Quit() { b_isEnding = true; }
bool IsEnding() { return b_isEnding || b_wasSignalled; }
void Restart() { b_isEnding = b_isRestarting = true; }
bool IsRestarting() { return b_isRestarting; }

void SetPaused(bool paused) {
    if (paused && !IsPaused()) Input::ReleaseAll();
    Frame::ReportPause(paused);
}

void SetFocused(bool focused) {
    if (!focused) Input::ReleaseAll();
    Frame::ReportFocus(focused);
}

bool IsPaused() { return Frame::IsPaused(); }

void KeepAwake(bool awake) {
    if ((SDL_IsScreenSaverEnabled() == SDL_FALSE) == awake) return;
    awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

std::filesystem::path StandardDataFolder() {
    const auto variable = [](const char* name) -> std::filesystem::path {
        const char* value = std::getenv(name);
        return value ? value : "";
    };
    std::filesystem::path shared = variable("XDG_DATA_HOME");
    if (shared.is_relative()) {
        std::filesystem::path home = variable("HOME");
        const passwd* user = home.is_relative() ? getpwuid(getuid()) : nullptr;
        if (user && user->pw_dir) home = user->pw_dir;
        if (home.is_relative()) return {};
        shared = home / ".local" / "share";
    }
    return shared / "veldaria";
}

}  // namespace Platform
