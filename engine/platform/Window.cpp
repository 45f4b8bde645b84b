#include "engine/platform/Window.h"

#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/data/Settings.h"
#include "engine/draw/Image.h"
#include "engine/platform/PartialSwap.h"
#include "engine/platform/PictureFile.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <cstdlib>
#include <cstring>

namespace Window {
namespace {

constexpr int REFERENCE_WIDTH = 720, REFERENCE_HEIGHT = 1280;

// Desktops find the icon and name of a window by its class, which must be the name of the .desktop file.
constexpr const char* WINDOW_CLASS = "veldaria";
constexpr const char* ICON = "app_icon.png";
// Keys of the preferences.
constexpr const char *FULL_SCREEN_KEY = "isFullScreen", *WIDTH_KEY = "windowWidth", *HEIGHT_KEY = "windowHeight";

SDL_Window* m_window = nullptr;
SDL_GLContext m_context = nullptr;
std::string s_title;
int i_width = 0, i_height = 0;
SDL_Point m_fittedSize{};            // size chosen by FitToDisplay, until the window's decorations are known; 0: none
SDL_Point m_defaultSize{};           // last result of FitToDisplay
bool b_isLeavingFullScreen = false;  // until the window has its new size
bool b_isOffscreen = false;
bool b_keepsPicture = false;
Pixels m_keptPicture;
Rect m_changedArea;  // contains all changes since the last Show(); empty: none were reported

// Sets the environment variables from which SDL reads the window class at startup, and removes them afterwards, so that
// programs started by the game don't inherit them.
class ScopedWindowClass {
public:
    ScopedWindowClass() {
        for (const char* name : ENVIRONMENT_VARIABLES) setenv(name, WINDOW_CLASS, 1);
    }
    ~ScopedWindowClass() {
        for (const char* name : ENVIRONMENT_VARIABLES) unsetenv(name);
    }

private:
    static constexpr const char* ENVIRONMENT_VARIABLES[] = {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"};
};

// Without a display, uses the offscreen driver with software rendering.
bool StartVideo() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) return true;
    const ScopedWindowClass variables;
    const bool isChosen = std::getenv("SDL_VIDEODRIVER") != nullptr;
    const bool hasDisplay = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    if ((hasDisplay || isChosen) && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) return true;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) return true;
    Log::Error("window: can't start the video driver: {}", SDL_GetError());
    return false;
}

// Width of the window manager's decorations.
struct Decorations {
    int i_top = 0, i_left = 0, i_bottom = 0, i_right = 0;
};

// Returns 720x1280 or, if that is too large for the desktop, the largest size with this aspect ratio.
void FitToDisplay(int& width, int& height, const Decorations& frame = {}) {
    width = REFERENCE_WIDTH;
    height = REFERENCE_HEIGHT;
    SDL_Rect room;
    if (b_isOffscreen || SDL_GetDisplayUsableBounds(0, &room) != 0) return;
    room.w -= frame.i_left + frame.i_right;
    room.h -= frame.i_top + frame.i_bottom;
    if (room.w <= 0 || room.h <= 0) return;
    const float fit =
        std::min({1.0f, static_cast<float>(room.w) / REFERENCE_WIDTH, static_cast<float>(room.h) / REFERENCE_HEIGHT});
    width = static_cast<int>(REFERENCE_WIDTH * fit);
    height = static_cast<int>(REFERENCE_HEIGHT * fit);
    m_defaultSize = {width, height};
}

// As the player left it, otherwise the setting. 0: neither, or it doesn't fit on this screen.
SDL_Point LastSize() {
    const auto read = [](const char* key, const char* setting) {
        const double side = Settings::Number(setting, 0, Window::MIN_WINDOW_SIDE, Window::MAX_WINDOW_SIDE);
        return Preferences::Int(key, static_cast<int>(side));
    };
    const SDL_Point size{read(WIDTH_KEY, "window.width"), read(HEIGHT_KEY, "window.height")};
    SDL_Rect room;
    const bool isTooLarge = SDL_GetDisplayUsableBounds(0, &room) == 0 && (size.x > room.w || size.y > room.h);
    return isTooLarge ? SDL_Point{} : size;
}

void RememberSize() {
    if (b_isOffscreen || (SDL_GetWindowFlags(m_window) & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED))) return;
    SDL_Point size;
    SDL_GetWindowSize(m_window, &size.x, &size.y);
    if (size.x == m_defaultSize.x && size.y == m_defaultSize.y) return;
    Preferences::SetInt(WIDTH_KEY, size.x);
    Preferences::SetInt(HEIGHT_KEY, size.y);
}

SDL_Window* MakeWindow(int width, int height) {
    constexpr Uint32 FLAGS = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    return SDL_CreateWindow(s_title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, FLAGS);
}

// The window manager adds the decorations some time after the window was opened. A window as high as the desktop must
// then be made smaller.
void ShrinkForDecorations() {
    if (m_fittedSize.x == 0 || b_isLeavingFullScreen || (SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN)) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(m_window, &width, &height);
    const bool isAsOpened = width == m_fittedSize.x && height == m_fittedSize.y;
    Decorations frame;
    SDL_GetWindowBordersSize(m_window, &frame.i_top, &frame.i_left, &frame.i_bottom, &frame.i_right);
    const bool isKnown = frame.i_top + frame.i_left + frame.i_bottom + frame.i_right > 0;
    if (isAsOpened && !isKnown) return;
    m_fittedSize = {};
    SDL_Rect room;
    if (!isAsOpened || SDL_GetDisplayUsableBounds(0, &room) != 0) return;

    FitToDisplay(width, height, frame);
    SDL_SetWindowSize(m_window, width, height);
    SDL_SetWindowPosition(m_window, room.x + frame.i_left + (room.w - frame.i_left - width - frame.i_right) / 2,
                          room.y + frame.i_top + (room.h - frame.i_top - height - frame.i_bottom) / 2);
}

bool IsFullScreenKey(const SDL_Event& event) {
    if (event.type != SDL_KEYDOWN) return false;
    const SDL_Keysym& key = event.key.keysym;
    return key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && (key.mod & KMOD_ALT));
}

void ToggleFullScreen() {
    const bool isFull = SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN;
    b_isLeavingFullScreen = isFull;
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

}  // namespace

bool Open(const Options& options) {
    if (m_window) return true;
    if (!StartVideo()) return false;
    // Never unloaded: graphics drivers leak memory when they are unloaded.
    static const bool b_isLibraryHeld [[maybe_unused]] = SDL_GL_LoadLibrary(nullptr) == 0;
    b_isOffscreen = std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0;
    s_title = options.s_title;

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);

    auto [width, height] = options.i_width > 0 ? SDL_Point{options.i_width, options.i_height} : LastSize();
    const bool isFitted = width <= 0 || height <= 0;
    if (isFitted) FitToDisplay(width, height);
    m_window = MakeWindow(width, height);
    m_context = m_window ? SDL_GL_CreateContext(m_window) : nullptr;
    if (!m_context) {
        Log::Error("window: OpenGL 3.3 isn't available: {}", SDL_GetError());
        Close();
        return false;
    }
    PartialSwap::Init();
    SDL_GL_SetSwapInterval(0);  // no vertical synchronisation: the frame loop limits the rate
    SetIcon();
    if (isFitted && !b_isOffscreen) m_fittedSize = {width, height};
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
    m_fittedSize = {};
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
        SDL_Window* larger = MakeWindow(width, height);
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
    const bool isDone = SDL_SetWindowFullscreen(m_window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) == 0;
    Ensure(isDone, "window: can't switch to or from full screen: {}", SDL_GetError());
    UpdateSize();
}

void RestoreFullScreen() { SetFullScreen(Preferences::Int(FULL_SCREEN_KEY, Settings::Flag("window.fullScreen")) != 0); }

void PollEvents(void (*first)(const SDL_Event&)) {
    if (m_window) ShrinkForDecorations();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // Ignore late events of a replaced offscreen window: its "hidden" event must not pause the game.
        const Uint32 window = event.type == SDL_WINDOWEVENT ? event.window.windowID : 0;
        if (window != 0 && m_window && window != SDL_GetWindowID(m_window)) continue;
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
            b_isLeavingFullScreen = false;
            UpdateSize();
            RememberSize();
        }
        if (event.type == SDL_WINDOWEVENT && LosesPicture(event.window.event)) OnPictureLost();
        if (IsFullScreenKey(event)) {
            if (event.key.repeat == 0) ToggleFullScreen();
            continue;
        }
        if (first) first(event);
        OnSystemEvent(event);
    }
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
