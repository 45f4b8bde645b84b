#pragma once

struct SDL_Window;

// The size and the screen of the window: as the player left it, otherwise the settings "window.width" and
// "window.height", otherwise 720x1280, or more on a fine screen. A window that is too large for its screen opens
// smaller, with the same aspect ratio. Only what the player changes is remembered: on a larger screen, the window has
// its full size again.
namespace WindowPlace {

struct Place {
    int i_x = 0, i_y = 0;  // for SDL_CreateWindow
    int i_width = 0, i_height = 0;
};

// Returns the place for a new window. A given size, unless 0, is used as it is. An offscreen window doesn't depend on
// what the player did.
Place Choose(int width, int height, bool isOffscreen);
// Called for windows on a screen.
void SetOpened(SDL_Window* window);
// Called once per frame. Wayland ends programs whose window is maximised before its first frame. The window manager
// adds its decorations some time after the window was opened: one as high as the screen must then be made smaller.
void Adjust(SDL_Window* window);
// Afterwards, the window returns to its size and place.
void SetFullScreen(SDL_Window* window, bool on);
// Called after each change of size or screen. The preferences are written later, with all others.
void Remember(SDL_Window* window);

}  // namespace WindowPlace
