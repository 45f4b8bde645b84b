#include "game/board/effects/AutoRecycleVfx.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(AutoRecycleVfx);

void AutoRecycleVfx::Recycle() {
    startRecycle = true;
    timer = 0;
}

void AutoRecycleVfx::ForceRecycle() {
    startRecycle = false;
    Object().SetActive(false);
}

void AutoRecycleVfx::OnFrame() {
    if (!startRecycle) return;
    timer += Clock::FrameTime();
    if (timer < duration) return;
    timer = 0;
    ForceRecycle();
}

void AutoRecycleVfx::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(duration);
    FIELD(startRecycle);
    binder.Method("Recycle", this, &AutoRecycleVfx::Recycle);
    binder.Method("ForceRecycle", this, &AutoRecycleVfx::ForceRecycle);
}
