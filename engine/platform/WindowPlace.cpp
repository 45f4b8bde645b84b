#include "engine/platform/WindowPlace.h"

#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"

#include <SDL.h>

namespace WindowPlace {
namespace {

constexpr SDL_Point STANDARD_SIZE{720, 1280};
constexpr int MIN_SIDE = 200;  // players would hardly find a smaller window again
constexpr int MAX_SIDE = 8192;
// Keys of the preferences.
constexpr const char *WIDTH_KEY = "windowWidth", *HEIGHT_KEY = "windowHeight", *DISPLAY_KEY = "windowDisplay",
                     *MAXIMISED_KEY = "isMaximised";

SDL_Point m_wantedSize{};         // before it was made to fit
SDL_Point m_fittedSize{};         // as opened, until the window's decorations are known; 0: a given size, which is kept
SDL_Point m_ownSize{};            // chosen by the game or by the window manager, not by the player
SDL_Point m_rememberedAtStart{};  // 0: none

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

// The part of the window's screen that the desktop leaves to windows; empty if unknown.
SDL_Rect RoomOf(SDL_Window* window) {
    SDL_Rect room{};
    const bool isKnown = SDL_GetDisplayUsableBounds(std::max(SDL_GetWindowDisplayIndex(window), 0), &room) == 0;
    return isKnown ? room : SDL_Rect{};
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

SDL_Point SizeOfSettings() {
    const SDL_Point size =
        SizeFrom([](const char* name) { return Settings::Number(name); }, "window.width", "window.height");
    return size.x > 0 ? size : STANDARD_SIZE;
}

// Some window managers report a maximised window only after its new size.
bool FillsScreen(SDL_Window* window) {
    const SDL_Rect room = RoomOf(window);
    const Decorations frame(window);
    const SDL_Point size = SizeOf(window);
    return room.w > 0 && size.x + frame.Width() >= room.w && size.y + frame.Height() >= room.h;
}

}  // namespace

Place Choose(int width, int height, bool isOffscreen) {
    if (isOffscreen) {
        const SDL_Point size = width > 0 ? SDL_Point{width, height} : SizeOfSettings();
        return {.i_width = size.x, .i_height = size.y};
    }
    const int last = Preferences::Int(DISPLAY_KEY);
    const int display = last > 0 && last < SDL_GetNumVideoDisplays() ? last : 0;
    const auto centre = static_cast<int>(SDL_WINDOWPOS_CENTERED_DISPLAY(display));
    m_rememberedAtStart = RememberedSize();
    m_fittedSize = {};
    if (width > 0 && height > 0) return {centre, centre, width, height, false};

    m_wantedSize = m_rememberedAtStart.x > 0 ? m_rememberedAtStart : SizeOfSettings();
    SDL_Rect room{};
    SDL_GetDisplayUsableBounds(display, &room);
    m_fittedSize = Fit(m_wantedSize, room.w, room.h);
    return {centre, centre, m_fittedSize.x, m_fittedSize.y, Preferences::Int(MAXIMISED_KEY) != 0};
}

void SetOpened(SDL_Window* window, const Place& place) {
    SDL_PumpEvents();  // the window manager may have chosen another size
    m_ownSize = place.b_isMaximised ? SDL_Point{place.i_width, place.i_height} : SizeOf(window);
    SDL_SetWindowMinimumSize(window, std::min(m_ownSize.x, MIN_SIDE), std::min(m_ownSize.y, MIN_SIDE));
}

void ShrinkForDecorations(SDL_Window* window) {
    if (m_fittedSize.x == 0 || (SDL_GetWindowFlags(window) & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED))) return;
    const bool isAsOpened = IsSame(SizeOf(window), m_fittedSize);
    const Decorations frame(window);
    if (isAsOpened && !frame.AreKnown()) return;
    m_fittedSize = {};
    const SDL_Rect room = RoomOf(window);
    if (!isAsOpened || room.w == 0) return;

    m_ownSize = Fit(m_wantedSize, room.w - frame.Width(), room.h - frame.Height());
    SDL_SetWindowSize(window, m_ownSize.x, m_ownSize.y);
    SDL_SetWindowPosition(window, room.x + frame.i_left + (room.w - frame.Width() - m_ownSize.x) / 2,
                          room.y + frame.i_top + (room.h - frame.Height() - m_ownSize.y) / 2);
}

void Remember(SDL_Window* window) {
    Preferences::SetInt(DISPLAY_KEY, std::max(SDL_GetWindowDisplayIndex(window), 0));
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
