#pragma once

#include "engine/base/Maths.h"

#include <memory>

class Camera;
class RenderTexture;

// Takes a picture of the board in its land, without anything that lies over it. What it frames holds the whole town: in
// a low window it reaches below that, where there is land too. Its pixels are its own, however small the window is.
namespace TownPicture {

bool IsThere();
// What it frames: pixels of the screen, from its lower left; the lowest may lie below it.
Rect Frame(float shape);  // width / height

// Turns the camera to it and gives it a texture to paint. None when there is no board.
std::shared_ptr<RenderTexture> Aim(Camera& camera, int width, int height);

}  // namespace TownPicture
