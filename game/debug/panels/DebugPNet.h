#pragma once

#include "engine/scene/Component.h"

// Shows in two lines whether a room was joined, and the state of the connection.
class DebugPNet : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Draw();
};
