#include "engine/platform/Window.h"

#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/data/Settings.h"
#include "engine/draw/Image.h"
#include "engine/platform/PartialSwap.h"
#include "engine/platform/PictureFile.h"
#include "engine/platform/WindowPlace.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <cstdlib>
#include <cstring>
#include <optional>

namespace Window {
namespace {

// Desktops find the icon and name of a window by its class, which must be the name of the .desktop file.
constexpr const char* WINDOW_CLASS = "veldaria";
constexpr const char* ICON = "app_icon.png";
constexpr const char* FULL_SCREEN_KEY = "isFullScreen";  // key of the preferences

SDL_Window* m_window = nullptr;
SDL_GLContext m_context = nullptr;
std::string s_title;
int i_width = 0, i_height = 0;
bool b_isOffscreen = false;
bool b_keepsPicture = false;
Pixels m_keptPicture;
Rect m_changedArea;  // contains all changes since the last Show(); empty: none were reported

// In the order in which they are tried. Some remote displays lack GLX, or refuse its requests.
enum class Graphics { Hardware, Software, SoftwareWithoutGlx };

// Environment variables that libraries read while the window opens. Restores them afterwards, so that programs started
// by the game don't inherit them.
class ScopedEnvironment {
public:
    explicit ScopedEnvironment(Graphics graphics) {
        Set("SDL_VIDEO_X11_WMCLASS", WINDOW_CLASS);
        Set("SDL_VIDEO_WAYLAND_WMCLASS", WINDOW_CLASS);
        // Mesa maps a file of its shader cache into memory: on a full disk, that would end the game. This folder isn't
        // on a disk; the first start after each login takes longer instead.
        if (const char* folder = std::getenv("XDG_RUNTIME_DIR")) Set("MESA_SHADER_CACHE_DIR", folder);
        if (graphics != Graphics::Hardware) Set("LIBGL_ALWAYS_SOFTWARE", "1");
        Set("LIBGL_ALWAYS_INDIRECT", nullptr);  // it would limit the game to OpenGL 1.4
    }
    ~ScopedEnvironment() {
        for (const auto& [name, value] : l_previous) value ? setenv(name, value->c_str(), 1) : unsetenv(name);
    }
    ScopedEnvironment(const ScopedEnvironment&) = delete;
    ScopedEnvironment& operator=(const ScopedEnvironment&) = delete;

private:
    void Set(const char* name, const char* value) {
        const char* previous = std::getenv(name);
        l_previous.emplace_back(name, previous ? std::optional<std::string>(previous) : std::nullopt);
        value ? setenv(name, value, 1) : unsetenv(name);
    }

    std::vector<std::pair<const char*, std::optional<std::string>>> l_previous;
};

// Xlib ends a program when the display refuses a request, as remote displays do. SDL's own handler calls the one that
// was there before SDL connected.
void SurviveRefusedRequests() {
    using Handler = int (*)(void* display, void* error);
    void* const xlib = SDL_LoadObject("libX11.so.6");
    const auto set = reinterpret_cast<Handler (*)(Handler)>(SDL_LoadFunction(xlib, "XSetErrorHandler"));
    if (!set) return;
    set([](void*, void*) {
        static bool b_isReported = false;  // it may be one in each frame
        if (!std::exchange(b_isReported, true)) Log::Warning("window: the display refuses a request");
        return 0;
    });
}

bool HasOffscreenDriver() { return std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0; }

// Without a display, uses the offscreen driver with software rendering.
bool StartVideo() {
    if (SDL_WasInit(SDL_INIT_VIDEO) || ConnectToDisplay()) return true;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) return true;
    Log::Error("window: can't start the video driver: {}", SDL_GetError());
    return false;
}

SDL_Window* MakeWindow(const WindowPlace::Place& place) {
    constexpr Uint32 FLAGS = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    return SDL_CreateWindow(s_title.c_str(), place.i_x, place.i_y, place.i_width, place.i_height, FLAGS);
}

bool IsFullScreenKey(const SDL_Event& event) {
    if (event.type != SDL_KEYDOWN) return false;
    const SDL_Keysym& key = event.key.keysym;
    return key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && (key.mod & KMOD_ALT));
}

void ToggleFullScreen() {
    const bool isFull = SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN;
    Window::SetFullScreen(!isFull);
    Preferences::SetInt(FULL_SCREEN_KEY, !isFull);
}

void SetIcon() {
    const auto file = b_isOffscreen ? std::nullopt : Resources::FindFile(ICON);
    Image image = file ? Image::LoadPng(*file) : Image{};
    if (image.IsEmpty()) return;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(image.Pixels(), image.Width(), image.Height(), 32,
                                                           image.Width() * 4, SDL_PIXELFORMAT_RGBA32);
    if (icon) SDL_SetWindowIcon(m_window, icon);
    SDL_FreeSurface(icon);
}

void UpdateSize() {
    if (!m_window) return;
    const int oldWidth = i_width, oldHeight = i_height;
    SDL_GL_GetDrawableSize(m_window, &i_width, &i_height);
    if (i_width == oldWidth && i_height == oldHeight) return;
    if (PartialSwap::IsSupported()) SDL_GL_SwapWindow(m_window);  // gets a framebuffer of the new size
    m_keptPicture = {};
    OnPictureLost();
    OnResized(i_width, i_height);
}

bool LosesPicture(Uint8 windowEvent) {
    switch (windowEvent) {
        case SDL_WINDOWEVENT_EXPOSED:
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_SIZE_CHANGED:
        case SDL_WINDOWEVENT_DISPLAY_CHANGED: return true;
        default: return false;
    }
}

Pixels ReadFramebuffer() {
    Pixels pixels{i_width, i_height, {}};
    const size_t row = static_cast<size_t>(i_width) * 4;
    std::vector<uint8_t> upsideDown(row * static_cast<size_t>(i_height));
    pixels.l_bytes.resize(upsideDown.size());
    GLint bound = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &bound);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, i_width, i_height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<GLuint>(bound));
    for (size_t y = 0; y < static_cast<size_t>(i_height); ++y) {
        std::memcpy(&pixels.l_bytes[y * row], &upsideDown[upsideDown.size() - (y + 1) * row], row);
    }
    return pixels;
}

// Prefers the core profile, which only newer versions have. OpenGL 3.1 is enough, and all that a Raspberry Pi offers.
SDL_GLContext CreateContext(SDL_Window* window) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    if (SDL_GLContext context = SDL_GL_CreateContext(window)) return context;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 1);
    return SDL_GL_CreateContext(window);
}

// Returns false, after a warning, if these graphics lack OpenGL 3.1.
bool OpenWith(Graphics graphics, const Options& options) {
    constexpr const char* NAMES[] = {"with hardware graphics", "with software graphics", "without GLX"};
    const ScopedEnvironment environment(graphics);
    if (graphics == Graphics::SoftwareWithoutGlx) SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    if (!StartVideo()) return false;
    SDL_GL_LoadLibrary(nullptr);  // never unloaded: graphics drivers leak memory when they are unloaded
    b_isOffscreen = HasOffscreenDriver();

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);

    m_window = MakeWindow(WindowPlace::Choose(options.i_width, options.i_height, b_isOffscreen));
    m_context = m_window ? CreateContext(m_window) : nullptr;
    if (m_context) return true;
    Log::Warning("window: no OpenGL 3.1 {}: {}", NAMES[static_cast<int>(graphics)], SDL_GetError());
    Close();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);  // graphics are chosen when the display is connected
    return false;
}

}  // namespace

bool ConnectToDisplay() {
    // Without these, SDL would look for displays that nobody has asked for, such as the console.
    const bool isExpected = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
    if (!isExpected || SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    if (!HasOffscreenDriver()) return true;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);  // SDL's last resort if the display can't be reached
    return false;
}

bool Open(const Options& options) {
    if (m_window) return true;
    s_title = options.s_title;
    SurviveRefusedRequests();
    if (!OpenWith(Graphics::Hardware, options) && !OpenWith(Graphics::Software, options) &&
        !OpenWith(Graphics::SoftwareWithoutGlx, options)) {
        Log::Error("window: OpenGL 3.1 isn't available");
        return false;
    }
    PartialSwap::Init();
    SDL_GL_SetSwapInterval(0);  // no vertical synchronisation: the frame loop limits the rate
    SetIcon();
    if (!b_isOffscreen) WindowPlace::SetOpened(m_window);
    UpdateSize();
    glViewport(0, 0, i_width, i_height);
    return true;
}

void Close() {
    if (m_context) OnClosing();
    if (m_context) SDL_GL_DeleteContext(m_context);
    if (m_window) SDL_DestroyWindow(m_window);
    m_context = nullptr;
    m_window = nullptr;
    m_keptPicture = {};
    i_width = i_height = 0;
}

bool IsOpen() { return m_window != nullptr; }
bool IsOffscreen() { return b_isOffscreen; }
int Width() { return i_width; }
int Height() { return i_height; }

void SetSize(int width, int height) {
    if (!m_window) return;
    width = std::clamp(width, MIN_WINDOW_SIDE, MAX_WINDOW_SIDE);
    height = std::clamp(height, MIN_WINDOW_SIDE, MAX_WINDOW_SIDE);
    if (width == i_width && height == i_height) return;
    if (b_isOffscreen) {
        // An offscreen surface can't be resized: create a new one and move the context to it.
        SDL_Window* larger = MakeWindow({.i_width = width, .i_height = height});
        if (!larger || SDL_GL_MakeCurrent(larger, m_context) != 0) {
            Log::Error("window: can't create a surface of {}x{}: {}", width, height, SDL_GetError());
            if (larger) SDL_DestroyWindow(larger);
            return;
        }
        SDL_DestroyWindow(std::exchange(m_window, larger));
    } else {
        SDL_SetWindowSize(m_window, width, height);
    }
    UpdateSize();
}

void SetFullScreen(bool on) {
    if (!m_window || b_isOffscreen) return;
    WindowPlace::SetFullScreen(m_window, on);
    UpdateSize();
}

void RestoreFullScreen() { SetFullScreen(Preferences::Int(FULL_SCREEN_KEY, Settings::Flag("window.fullScreen")) != 0); }

void PollEvents(void (*first)(const SDL_Event&)) {
    const bool isOnScreen = m_window && !b_isOffscreen;
    if (isOnScreen) WindowPlace::Adjust(m_window);
    bool hasChanged = false;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // Ignore late events of a replaced offscreen window: its "hidden" event must not pause the game.
        const Uint32 window = event.type == SDL_WINDOWEVENT ? event.window.windowID : 0;
        if (window != 0 && m_window && window != SDL_GetWindowID(m_window)) continue;
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) UpdateSize();
        if (event.type == SDL_WINDOWEVENT && LosesPicture(event.window.event)) {
            OnPictureLost();
            hasChanged = true;
        }
        if (IsFullScreenKey(event)) {
            if (event.key.repeat == 0) ToggleFullScreen();
            continue;
        }
        if (first) first(event);
        OnSystemEvent(event);
    }
    if (isOnScreen && hasChanged) WindowPlace::Remember(m_window);
}

bool KeepsFramebuffer() { return b_isOffscreen || PartialSwap::IsSupported(); }

void AddChange(const Rect& part) { m_changedArea = m_changedArea.Union(part); }

void Show() {
    const Rect changed = std::exchange(m_changedArea, {});
    if (!m_window) return;
    if (b_isOffscreen) {
        glFlush();  // no screen; the picture stays readable
        return;
    }
    if (b_keepsPicture) m_keptPicture = ReadFramebuffer();
    if (changed.Area() > 0 && PartialSwap::Show(changed, i_width, i_height)) return;
    SDL_GL_SwapWindow(m_window);
    if (PartialSwap::IsSupported()) OnPictureLost();
}

Pixels ReadPixels() {
    if (!m_window) return {};
    return m_keptPicture.l_bytes.empty() ? ReadFramebuffer() : m_keptPicture;
}

void SetReadableAfterShow(bool keeps) {
    b_keepsPicture = keeps;
    m_keptPicture = {};
    OnPictureLost();
}

bool SavePicture(const std::string& path) {
    const Pixels pixels = ReadPixels();
    if (pixels.l_bytes.empty()) return false;
    // Blending may leave any alpha value, but the window shows the picture as opaque.
    std::vector<uint8_t> opaque = pixels.l_bytes;
    for (size_t i = 3; i < opaque.size(); i += 4) opaque[i] = 255;
    return WritePicture(path, pixels.i_width, pixels.i_height, opaque.data());
}

}  // namespace Window
