#include "game/screens/world/globe/WaterSurface.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"

REGISTER_COMPONENT(WaterSurface);

void WaterSurface::OnFrame() {
    if (renderer && renderer->SharedMaterial())
        renderer->SharedMaterial()->SetFloat("_uTime", float(Clock::GameTime()));
}

void WaterSurface::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(renderer);
}
