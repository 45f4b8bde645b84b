#include "game/board/effects/RocketVFX.h"

#include "engine/data/Binder.h"
#include "game/board/effects/EffectsController.h"

REGISTER_COMPONENT(RocketVFX);

namespace {

void Tell(void (EffectsController::*play)()) {
    if (EffectsController* controller = EffectsController::Instance) (controller->*play)();
}

}  // namespace

void RocketVFX::PlayRocketCW_A() { Tell(&EffectsController::PlayRocketCW_A); }
void RocketVFX::PlayRocketCCW_A() { Tell(&EffectsController::PlayRocketCCW_A); }
void RocketVFX::PlayRocketCW_B() { Tell(&EffectsController::PlayRocketCW_B); }
void RocketVFX::PlayRocketCCW_B() { Tell(&EffectsController::PlayRocketCCW_B); }
void RocketVFX::PlayRocketCW_C() { Tell(&EffectsController::PlayRocketCW_C); }
void RocketVFX::PlayRocketCCW_C() { Tell(&EffectsController::PlayRocketCCW_C); }

void RocketVFX::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("PlayRocketCW_A", this, &RocketVFX::PlayRocketCW_A);
    binder.Method("PlayRocketCCW_A", this, &RocketVFX::PlayRocketCCW_A);
    binder.Method("PlayRocketCW_B", this, &RocketVFX::PlayRocketCW_B);
    binder.Method("PlayRocketCCW_B", this, &RocketVFX::PlayRocketCCW_B);
    binder.Method("PlayRocketCW_C", this, &RocketVFX::PlayRocketCW_C);
    binder.Method("PlayRocketCCW_C", this, &RocketVFX::PlayRocketCCW_C);
}
