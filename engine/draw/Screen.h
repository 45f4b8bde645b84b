#pragma once

#include "engine/base/Maths.h"

#include <memory>
#include <vector>

class RenderTexture;

// The picture drawn by the game. Usually it has the same size as the window; with another resolution, it is scaled to
// the window.
//
// Each picture reuses the previous one. Where the window's framebuffer is undefined after each frame, as with graphics
// cards, and with another resolution, the picture is therefore stored in a separate texture.
namespace Screen {

// Size of the picture. Doesn't change while the window is minimised.
int Width();
int Height();
inline float Aspect() { return Height() > 0 ? float(Width()) / float(Height()) : 1; }
Vec2 WindowSize();

// Size to be used while no window is open, for example to test layouts.
void SetSizeWithoutWindow(int width, int height);
// 0, 0: back to the window's size.
void SetResolution(int width, int height);

// The picture is bound between these two calls. Only called by the renderer.
bool BeginPicture();  // false: it is new, without the previous content
// changed: the parts that were painted, in whole pixels.
void FinishPicture(const std::vector<Rect>& changed);
void BindPicture();

}  // namespace Screen
