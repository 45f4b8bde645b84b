#pragma once

#include "engine/base/Maths.h"

#include <memory>

class Camera;
class RenderTexture;

// Takes a picture of the board in its land, without anything that lies over it. What it frames is always within
// the window, so nothing is missing at its edges; its pixels are its own, however small the window is.
namespace TownPicture {

bool IsThere();
// What it frames: pixels of the screen, from its lower left.
Rect Frame(float shape);  // width / height

// Turns the camera to it and gives it a texture to paint. None when there is no board.
std::shared_ptr<RenderTexture> Aim(Camera& camera, int width, int height);

}  // namespace TownPicture
