#include "game/screens/world/globe/AutoRotateEarth.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(AutoRotateEarth);

void AutoRotateEarth::OnFrame() {
    const Quat turn = Quat::FromEuler(velocity * Clock::FrameTime());
    Object().SetLocalRotation((Object().LocalRotation() * turn).Normalised());
}

void AutoRotateEarth::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(velocity);
}
