#pragma once

#include "engine/scene/Component.h"

// Shows on the globe what its countries' points can tell.
class ExampleUsage : public Component {
public:
    void OnFirstFrame() override;
};
