#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"

#include <optional>

// Tells other parts of the screen where the goals of a stage are, so that they can make room.
namespace StageAims {

// Their area in world space; nullopt outside stages.
inline EventWithResult<std::optional<Rect>> OnAskArea{"StageAims.OnAskArea"};

}  // namespace StageAims
