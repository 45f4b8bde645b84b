#pragma once

#include "engine/base/Maths.h"

#include <memory>
#include <vector>

class RenderTexture;

// The picture that the game draws. Usually it has the window's pixels; at another resolution it is
// stretched over the window, which stays as the player left it.
//
// It lies in a texture of its own, since what a window shows is gone with the next picture: so a picture can begin
// with what the last one left.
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
bool BeginPicture();  // false: it is new, nothing of the last one is there
// The parts in which it changed, in whole pixels.
void FinishPicture(const std::vector<Rect>& changed);
void BindPicture();

}  // namespace Screen
