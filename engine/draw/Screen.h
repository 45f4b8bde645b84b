#pragma once

#include "engine/base/Maths.h"

#include <memory>
#include <vector>

class RenderTexture;

// The picture that the game draws. Usually it has the resolution of the window; otherwise it is scaled to the window.
//
// It is drawn into a separate texture, because a window doesn't keep its content: this allows painting only what has
// changed.
namespace Screen {

// Size of the picture. Ignores windows without height (minimised).
int Width();
int Height();
inline float Aspect() { return Height() > 0 ? float(Width()) / float(Height()) : 1; }
Vec2 WindowSize();

// The size while there is no window, to test layouts.
void SetSizeWithoutWindow(int width, int height);
// 0, 0: the resolution of the window.
void SetResolution(int width, int height);

// Bind and unbind the picture. Called by the renderer.
bool BeginPicture();  // returns false if the picture is new and has no content
// Copies the changed parts, in whole pixels, to the window.
void FinishPicture(const std::vector<Rect>& changed);
void BindPicture();

}  // namespace Screen
