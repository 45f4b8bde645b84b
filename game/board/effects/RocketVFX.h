#pragma once

#include "engine/scene/Component.h"

// Where the rockets' animations call when one reaches the own board.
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
