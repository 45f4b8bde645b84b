#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"

#include <cstdint>
#include <string>
#include <vector>

union SDL_Event;

// The only window, with its OpenGL context (functions from <epoxy/gl.h>). Without a display it is offscreen:
// drawing works as usual, and the result can be read back. Sizes are in pixels.
//
// Everything is drawn into framebuffer 0 between two calls of Show(). The context is always current.
namespace Window {

constexpr int MIN_WINDOW_SIDE = 64, MAX_WINDOW_SIDE = 8192;

struct Options {
    int i_width = 0, i_height = 0;  // 0: as the player left it (see WindowPlace.h)
    const char* s_title = "Veldaria";
};

// RGBA pixels, top row first.
struct Pixels {
    int i_width = 0, i_height = 0;
    std::vector<uint8_t> l_bytes;
    const uint8_t* At(int x, int y) const { return &l_bytes[(static_cast<size_t>(y) * i_width + x) * 4]; }
};

// After any change of the window's size.
inline Event<int, int> OnResized{"Window.OnResized"};
// The window's content is lost and must be drawn again: after a change of its size, when it was covered, or with a new
// surface.
inline Event<> OnPictureLost{"Window.OnPictureLost"};
// All system events, for the input. Raised in the first step of the frame.
inline Event<const SDL_Event&> OnSystemEvent;
// The context is about to be destroyed: listeners release their graphics resources.
inline Event<> OnClosing;

// Returns false, after an error, on failure. If the window is already open, it keeps its size.
bool Open(const Options& options = {});
void Close();
bool IsOpen();
bool IsOffscreen();
// Starts SDL's video for windows that the player sees. Returns false if there is no display or it can't be reached.
bool ConnectToDisplay();

int Width();
int Height();
void SetSize(int width, int height);
void SetFullScreen(bool on);  // uses the desktop's resolution
// As the player left it with F11 or Alt+Enter, otherwise the setting "window.fullScreen".
void RestoreFullScreen();

// Raises the events above. Calls the given function first for each event.
void PollEvents(void (*first)(const SDL_Event&) = nullptr);

// Whether framebuffer 0 still contains the last picture after Show(), so that drawing the changes is enough. After
// OnPictureLost, everything must be drawn.
bool KeepsFramebuffer();
// Tells which part of framebuffer 0 was drawn, in pixels from the bottom left.
void AddChange(const Rect& part);
// Shows the finished picture: only the reported changes, if there are any and the system supports it. The picture can
// still be read until the next one is drawn.
void Show();
Pixels ReadPixels();
// Makes ReadPixels work after Show() even for a real window. Costs some time in each frame.
void SetReadableAfterShow(bool keeps);
bool SavePicture(const std::string& path);  // PNG; returns false if the file can't be written

}  // namespace Window
