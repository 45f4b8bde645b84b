#pragma once

#include "engine/base/Maths.h"

#include <memory>

class Camera;
class RenderTexture;

// Renders a picture of the board and its landscape without the interface. It always contains the whole town: in a low
// window it extends below the visible area, where there is more land. The resolution doesn't depend on the window.
namespace TownPicture {

bool IsAvailable();
// Returns the area of the picture in screen pixels, from the lower left corner. It can extend below the screen.
Rect PictureArea(float shape);  // width / height

// Points the camera at the area and gives it a render target. Returns null if there is no board.
std::shared_ptr<RenderTexture> Aim(Camera& camera, int width, int height);

}  // namespace TownPicture
