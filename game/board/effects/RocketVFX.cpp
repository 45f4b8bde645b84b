/*
 * Forwards calls made by name, as animations do, to the EffectsController of the scene, which then
 * plays a large rocket. Bind publishes each method under a text name, and each method passes the
 * matching controller method to CallController.
 */
#include "game/board/effects/RocketVFX.h"

#include "engine/data/Binder.h"
#include "game/board/effects/EffectsController.h"

REGISTER_COMPONENT(RocketVFX);

namespace {

// Takes a pointer to the method so that the check for a controller stands in one place. Without a
// controller the call is dropped.
void CallController(void (EffectsController::*play)()) {
    if (EffectsController* controller = EffectsController::Instance) (controller->*play)();
}

}  // namespace

void RocketVFX::PlayRocketCW_A() { CallController(&EffectsController::PlayRocketCW_A); }
void RocketVFX::PlayRocketCCW_A() { CallController(&EffectsController::PlayRocketCCW_A); }
void RocketVFX::PlayRocketCW_B() { CallController(&EffectsController::PlayRocketCW_B); }
void RocketVFX::PlayRocketCCW_B() { CallController(&EffectsController::PlayRocketCCW_B); }
void RocketVFX::PlayRocketCW_C() { CallController(&EffectsController::PlayRocketCW_C); }
void RocketVFX::PlayRocketCCW_C() { CallController(&EffectsController::PlayRocketCCW_C); }

void RocketVFX::Bind(Binder& binder) {
    Component::Bind(binder);
    // The texts are what callers look up, so renaming one means changing the animations that use
    // it too.
    binder.Method("PlayRocketCW_A", this, &RocketVFX::PlayRocketCW_A);
    binder.Method("PlayRocketCCW_A", this, &RocketVFX::PlayRocketCCW_A);
    binder.Method("PlayRocketCW_B", this, &RocketVFX::PlayRocketCW_B);
    binder.Method("PlayRocketCCW_B", this, &RocketVFX::PlayRocketCCW_B);
    binder.Method("PlayRocketCW_C", this, &RocketVFX::PlayRocketCW_C);
    binder.Method("PlayRocketCCW_C", this, &RocketVFX::PlayRocketCCW_C);
}
