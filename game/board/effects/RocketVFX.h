#pragma once

#include "engine/scene/Component.h"

// Called by the rockets' animations when a rocket reaches the player's own board.
class RocketVFX : public Component {
public:
    void PlayRocketCW_A();
    void PlayRocketCCW_A();
    void PlayRocketCW_B();
    void PlayRocketCCW_B();
    void PlayRocketCW_C();
    void PlayRocketCCW_C();
    void Bind(Binder& binder) override;
};
