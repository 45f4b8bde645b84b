#pragma once

#include "engine/scene/Component.h"

// Asks whether the player likes the game.
class TestBundles : public Component {
public:
    void rat();
    void Bind(Binder& binder) override;
};
