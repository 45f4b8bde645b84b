#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"

#include <optional>

// Tells other parts of the screen where the goals of a stage are, so that they can make room.
namespace StageAims {

// The lower edge, in world space; nullopt outside stages.
inline EventWithResult<std::optional<Vec3>> OnAskBottom{"StageAims.OnAskBottom"};

}  // namespace StageAims
