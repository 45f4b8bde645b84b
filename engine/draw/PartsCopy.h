#pragma once

#include "engine/base/Maths.h"

#include <vector>

class RenderTexture;

// Copies parts of a picture to the bound framebuffer, which must have the same size. Uses one draw call for many parts,
// because the software renderer has a high cost per call.
namespace PartsCopy {

// parts: in whole pixels from the bottom left.
void Draw(RenderTexture& picture, const std::vector<Rect>& parts);

}  // namespace PartsCopy
