#include "engine/platform/WindowPlace.h"

#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "engine/platform/Device.h"
#include "engine/platform/SdlVersion.h"

#include <SDL.h>

namespace WindowPlace {
namespace {

constexpr SDL_Point STANDARD_SIZE{720, 1280};
constexpr float STANDARD_DENSITY = 96;  // dots per inch
constexpr int MIN_SIDE = 200;           // players would hardly find a smaller window again
constexpr int MAX_SIDE = 8192;
// Keys of the preferences.
constexpr const char *WIDTH_KEY = "windowWidth", *HEIGHT_KEY = "windowHeight", *DISPLAY_KEY = "windowDisplay",
                     *MAXIMISED_KEY = "isMaximised";

SDL_Point m_wantedSize{};         // before it was made to fit
SDL_Point m_fittedSize{};         // as opened, until the window's decorations are known; 0: a given size, which is kept
bool b_isMaximising = false;      // the window was maximised and will be again
SDL_Point m_ownSize{};            // chosen by the game or by the window manager, not by the player
SDL_Point m_rememberedAtStart{};  // 0: none
int i_ownDisplay = 0, i_displayAtStart = 0;  // the same for the screen
SDL_Point m_frameCorner{};                   // upper left corner of the decorations, before full screen
SDL_Point m_leftFullSize{};                  // of full screen, until the window has another one again; 0: it has

bool IsSame(SDL_Point a, SDL_Point b) { return a.x == b.x && a.y == b.y; }

// Width of the window manager's decorations; 0 while they are unknown.
struct Decorations {
    int i_top = 0, i_left = 0, i_bottom = 0, i_right = 0;

    explicit Decorations(SDL_Window* window) { SDL_GetWindowBordersSize(window, &i_top, &i_left, &i_bottom, &i_right); }
    bool AreKnown() const { return Width() + Height() > 0; }
    int Width() const { return i_left + i_right; }
    int Height() const { return i_top + i_bottom; }
};

SDL_Point SizeOf(SDL_Window* window) {
    SDL_Point size{};
    SDL_GetWindowSize(window, &size.x, &size.y);
    return size;
}

int DisplayOf(SDL_Window* window) { return std::max(SDL_GetWindowDisplayIndex(window), 0); }

bool IsWayland() { return std::string_view(SDL_GetCurrentVideoDriver()) == "wayland"; }

// The part of a screen that the desktop leaves to windows; empty if unknown. Wayland tells neither the size of panels
// nor that of decorations.
SDL_Rect RoomOn(int display) {
    constexpr int PANEL_AND_TITLE = 90;
    SDL_Rect room{};
    if (SDL_GetDisplayUsableBounds(display, &room) != 0) return {};
    if (IsWayland()) room.h -= PANEL_AND_TITLE;
    return room;
}

// Returns the largest size with this aspect ratio that fits, but not more than the given one.
SDL_Point Fit(SDL_Point size, int width, int height) {
    if (width <= 0 || height <= 0) return size;
    const double scale = std::min({1.0, static_cast<double>(width) / size.x, static_cast<double>(height) / size.y});
    return {static_cast<int>(size.x * scale), static_cast<int>(size.y * scale)};
}

// Returns 0 unless both sides are sensible.
SDL_Point SizeFrom(double (*read)(const char*), const char* width, const char* height) {
    const auto isSensible = [](double side) { return side >= MIN_SIDE && side <= MAX_SIDE; };
    const double x = read(width), y = read(height);
    return isSensible(x) && isSensible(y) ? SDL_Point{static_cast<int>(x), static_cast<int>(y)} : SDL_Point{};
}

SDL_Point RememberedSize() {
    return SizeFrom([](const char* key) -> double { return Preferences::Int(key); }, WIDTH_KEY, HEIGHT_KEY);
}

// On finer screens, the standard size has more pixels, otherwise the window would be small there. In steps of a tenth,
// because screens report rounded sizes.
SDL_Point SizeOfSettings(float density) {
    const SDL_Point size =
        SizeFrom([](const char* name) { return Settings::Number(name); }, "window.width", "window.height");
    const int tenths = std::max(Maths::RoundToInt(density / STANDARD_DENSITY * 10), 10);
    return size.x > 0 ? size : SDL_Point{STANDARD_SIZE.x * tenths / 10, STANDARD_SIZE.y * tenths / 10};
}

// Some window managers report a maximised window only after its new size.
bool FillsScreen(SDL_Window* window) {
    const SDL_Rect room = RoomOn(DisplayOf(window));
    const Decorations frame(window);
    const SDL_Point size = SizeOf(window);
    return room.w > 0 && size.x + frame.Width() >= room.w && size.y + frame.Height() >= room.h;
}

// Window managers may leave full screen late. Afterwards, a maximised window may be just as large.
bool IsLeavingFullScreen(SDL_Window* window) {
    const bool isMaximised = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
    if (isMaximised || !IsSame(SizeOf(window), m_leftFullSize)) m_leftFullSize = {};
    return m_leftFullSize.x > 0;
}

}  // namespace

Place Choose(int width, int height, bool isOffscreen) {
    if (isOffscreen) {
        const SDL_Point size = width > 0 ? SDL_Point{width, height} : SizeOfSettings(STANDARD_DENSITY);
        return {.i_width = size.x, .i_height = size.y};
    }
    i_displayAtStart = Preferences::Int(DISPLAY_KEY);
    const bool isThere = i_displayAtStart > 0 && i_displayAtStart < SDL_GetNumVideoDisplays();
    const int display = isThere ? i_displayAtStart : 0;
    const auto centre = static_cast<int>(SDL_WINDOWPOS_CENTERED_DISPLAY(display));
    m_rememberedAtStart = RememberedSize();
    m_fittedSize = {};
    b_isMaximising = false;
    if (width > 0 && height > 0) return {centre, centre, width, height};

    m_wantedSize = m_rememberedAtStart.x > 0 ? m_rememberedAtStart : SizeOfSettings(Device::DotsPerInch(display));
    // Leaves space for decorations, which Adjust fills: KDE maximises a new window that is as high as the screen, and
    // shrinks it after full screen.
    const SDL_Rect room = RoomOn(display);
    const int sixteenths = IsWayland() ? 16 : 15;
    m_fittedSize = Fit(m_wantedSize, room.w * sixteenths / 16, room.h * sixteenths / 16);
    b_isMaximising = Preferences::Int(MAXIMISED_KEY) != 0;
    return {centre, centre, m_fittedSize.x, m_fittedSize.y};
}

void SetOpened(SDL_Window* window) {
    SDL_PumpEvents();  // the window manager may have chosen another size or screen
    i_ownDisplay = DisplayOf(window);
    m_ownSize = SizeOf(window);
    SDL_SetWindowMinimumSize(window, std::min(m_ownSize.x, MIN_SIDE), std::min(m_ownSize.y, MIN_SIDE));
}

void Adjust(SDL_Window* window) {
    const Uint32 flags = SDL_GetWindowFlags(window);
    if ((flags & SDL_WINDOW_FULLSCREEN) || IsLeavingFullScreen(window)) return;
    const bool isMaximising = std::exchange(b_isMaximising, false);
    if (flags & SDL_WINDOW_MAXIMIZED) return;
    if (isMaximising) return SDL_MaximizeWindow(window);
    if (m_fittedSize.x == 0) return;
    const bool isAsOpened = IsSame(SizeOf(window), m_fittedSize);
    const Decorations frame(window);
    if (isAsOpened && !frame.AreKnown()) return;
    m_fittedSize = {};
    const SDL_Rect room = RoomOn(DisplayOf(window));
    if (!isAsOpened || room.w == 0) return;

    m_ownSize = Fit(m_wantedSize, room.w - frame.Width(), room.h - frame.Height());
    SDL_SetWindowSize(window, m_ownSize.x, m_ownSize.y);
    SDL_SetWindowPosition(window, room.x + frame.i_left + (room.w - frame.Width() - m_ownSize.x) / 2,
                          room.y + frame.i_top + (room.h - frame.Height() - m_ownSize.y) / 2);
}

void SetFullScreen(SDL_Window* window, bool on) {
    const Uint32 flags = SDL_GetWindowFlags(window);
    if (on == ((flags & SDL_WINDOW_FULLSCREEN) != 0)) return;
    const Decorations frame(window);
    if (on && !IsLeavingFullScreen(window)) {
        SDL_GetWindowPosition(window, &m_frameCorner.x, &m_frameCorner.y);
        m_frameCorner = {m_frameCorner.x - frame.i_left, m_frameCorner.y - frame.i_top};
        if (flags & SDL_WINDOW_MAXIMIZED) b_isMaximising = true;  // Openbox forgets it
    } else if (!on && !IsSdl3()) {
        // SDL 2.32 moves the window to where it was, but forgets the decorations that it doesn't have in full screen.
        SDL_SetWindowPosition(window, m_frameCorner.x + frame.i_left, m_frameCorner.y + frame.i_top);
    }
    m_leftFullSize = on ? SDL_Point{} : SizeOf(window);
    const bool isDone = SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) == 0;
    Ensure(isDone, "window: can't switch to or from full screen: {}", SDL_GetError());
}

void Remember(SDL_Window* window) {
    if (IsLeavingFullScreen(window)) return;
    const int display = DisplayOf(window);
    Preferences::SetInt(DISPLAY_KEY, display == i_ownDisplay ? i_displayAtStart : display);
    const Uint32 flags = SDL_GetWindowFlags(window);
    if (flags & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return;
    const bool isMaximised = (flags & SDL_WINDOW_MAXIMIZED) || FillsScreen(window);
    Preferences::SetInt(MAXIMISED_KEY, isMaximised);
    if (isMaximised) return;
    const SDL_Point size = SizeOf(window), chosen = IsSame(size, m_ownSize) ? m_rememberedAtStart : size;
    Preferences::SetInt(WIDTH_KEY, chosen.x);
    Preferences::SetInt(HEIGHT_KEY, chosen.y);
}

}  // namespace WindowPlace
