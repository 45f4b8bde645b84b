#include "game/screens/world/globe/Earth.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Earth);

void Earth::OnCreate() {
    if (Instance) return Object().Destroy();
    Instance = this;
}

void Earth::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

void Earth::OnFrame() {
    if (!rotate) return;
    const Quat turn = Quat::FromAxis({0, 1, 0}, -angularSpeed * Clock::FrameTime());
    Object().SetLocalRotation((Object().LocalRotation() * turn).Normalised());
}

void Earth::AllowEffects() {
    if (container_itemsGenerated) container_itemsGenerated->SetActive(true);
}

void Earth::DisAllowEffects() {
    if (container_itemsGenerated) container_itemsGenerated->SetActive(false);
}

void Earth::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(container_itemsGenerated);
    FIELD(rotate);
    FIELD(angularSpeed);
    binder.Method("AllowEffects", this, &Earth::AllowEffects);
    binder.Method("DisAllowEffects", this, &Earth::DisAllowEffects);
}
