#pragma once

#include "engine/scene/Component.h"

// Tells by two lines whether a room is joined, and how the connection stands.
class DebugPNet : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Draw();
};
