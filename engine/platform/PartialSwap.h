#pragma once

struct Rect;

// Shows only a part of the back buffer (framebuffer 0) in the window. The back buffer keeps its content, unlike after a
// normal swap. Available on X11 with Mesa's software renderer, where sending a whole picture to the display is
// expensive. Graphics cards swap whole buffers, which costs them nothing and avoids tearing.
namespace PartialSwap {

// Checks whether the new OpenGL context supports it.
void Init();
bool IsSupported();
// part: in pixels from the bottom left. Returns false if the back buffer doesn't have the given size, which is normal
// after the window was resized: a normal swap is then needed to get a new one.
bool Show(const Rect& part, int width, int height);

}  // namespace PartialSwap
