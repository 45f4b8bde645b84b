#pragma once

#include "engine/scene/Component.h"

// Demonstrates the effects of countries on the globe.
class ExampleUsage : public Component {
public:
    void OnFirstFrame() override;
};
