#include "game/screens/world/globe/Yacht.h"

#include "engine/motion/Timeline.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Yacht);

namespace {

constexpr float MAX_HEEL_DEGREES = 10;  // maximum angle in degrees
constexpr double HEEL_SECONDS = 4;

}  // namespace

// It leans over in a third of the period and comes back in the rest.
void Yacht::OnFirstFrame() {
    const auto heel = [object = &Object(), rest = Object().LocalRotation()](float degrees) {
        object->SetLocalRotation(rest * Quat::FromAxis({0, 0, 1}, degrees));
    };
    Sequence()
        .Append(Tween::Float(0, MAX_HEEL_DEGREES, HEEL_SECONDS / 3, heel))
        .Append(Tween::Float(MAX_HEEL_DEGREES, 0, HEEL_SECONDS * 2 / 3, heel))
        .SetLoops(ENDLESS, LoopKind::BackAndForth)
        .SetTarget(this);
}
