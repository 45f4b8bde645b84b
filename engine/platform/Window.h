#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <string>
#include <vector>

union SDL_Event;

// The one window with its OpenGL 3.3 core context (functions come from <epoxy/gl.h>). Without a
// display it is offscreen: everything is drawn as usual and can be read back. Sizes are in pixels.
//
// Drawing goes to framebuffer 0 between two calls of Show(); the context is always current.
namespace Window {

constexpr int SMALLEST_SIDE = 64, LARGEST_SIDE = 8192;

struct Options {
    int i_width = 0, i_height = 0;  // 0: the largest portrait shape that fits
    const char* s_title = "Veldaria";
};

// Rows from the top, four bytes a pixel: red, green, blue, alpha.
struct Pixels {
    int i_width = 0, i_height = 0;
    std::vector<uint8_t> l_bytes;
    const uint8_t* At(int x, int y) const { return &l_bytes[(static_cast<size_t>(y) * i_width + x) * 4]; }
};

// After a resize, whoever did it.
inline Event<int, int> OnResized{"Window.OnResized"};
// What was shown is gone, or nobody kept it: a resize, a window that was covered, a new surface.
inline Event<> OnPictureLost{"Window.OnPictureLost"};
// Each event of the system, for input. Raised in the first step of the frame.
inline Event<const SDL_Event&> OnSystemEvent;
// The context is about to go: what lies in graphics memory is given back.
inline Event<> OnClosing;

// False after one log line. Opening an open window is fine; its size stays.
bool Open(const Options& options = {});
void Close();
bool IsOpen();
bool IsOffscreen();

int Width();
int Height();
void SetSize(int width, int height);
void SetFullScreen(bool on);  // of the desktop's own size

// Raises the events above. Window and quit events are told to the given function first.
void PollEvents(void (*first)(const SDL_Event&) = nullptr);

// The picture is done: shows it. It can still be read until the next one is begun.
void Show();
Pixels ReadPixels();
// Reading works after Show() in a real window too, for some time a frame.
void SetKeepsPicture(bool keeps);
bool SavePicture(const std::string& path);  // PNG; false when it can't be written

}  // namespace Window
