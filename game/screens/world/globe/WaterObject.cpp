#include "game/screens/world/globe/WaterObject.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(WaterObject);

void WaterObject::OnFrame() { UpdateHeight(float(Clock::GameTime())); }

void WaterObject::UpdateHeight(float time) {
    if (!parent || shaderScale == 0) return;
    const Vec3 place = parent->Position();
    const float wave = calculateSurface(place.x, place.z, time) - calculateSurface(0, 0, time);
    Object().SetPosition({place.x, place.y + shaderStrength * wave, place.z});
}

float WaterObject::calculateSurface(float x, float z, float t) const {
    const float s = shaderScale;
    const float along = std::sin(x / s + t) + std::sin(1.5f * t + 2.3f * x / s) + std::sin(0.4f * t + 3.3f * x / s);
    const float across =
        std::sin(1.8f * t + 0.2f * z / s) + std::sin(1.8f * t + 1.8f * z / s) + std::sin(0.8f * t + 2.8f * z / s);
    return along / 3 + across / 3;
}

void WaterObject::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(parent);
    FIELD(shaderStrength);
    FIELD(shaderScale);
    FIELD(d_time);
    binder.Method("d_debug", this, &WaterObject::d_debug);
}
