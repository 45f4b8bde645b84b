#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"

#include <optional>

// Tells other parts of the screen where the goals of a stage are, so that they can make room.
namespace StageAims {

// In world space.
struct Areas {
    Rect m_all;
    Rect m_buildings;  // as far as time and score don't react to touches there
};
inline EventWithResult<std::optional<Areas>> OnAskAreas{"StageAims.OnAskAreas"};  // nullopt outside stages

}  // namespace StageAims
