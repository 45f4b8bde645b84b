#pragma once

#include "engine/base/Maths.h"

#include <memory>

class RenderTexture;

// The picture that the game draws. Usually it has the window's pixels; at another resolution it is
// stretched over the window, which stays as the player left it.
namespace Screen {

// Of the picture. A window without height (minimised) changes nothing.
int Width();
int Height();
inline float Aspect() { return Height() > 0 ? float(Width()) / float(Height()) : 1; }
Vec2 WindowSize();

// What counts while no window is open: layouts can be tried without one.
void SetSizeWithoutWindow(int width, int height);
// 0, 0: the window's own again.
void SetResolution(int width, int height);

// Between these two the picture is bound. Called by the renderer.
void BeginPicture();
void FinishPicture();
void BindPicture();

}  // namespace Screen
