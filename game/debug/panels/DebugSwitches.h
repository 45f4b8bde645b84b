#pragma once

#include "engine/scene/Component.h"

// The switches of DebugOptions, for the panel, the inspector and the driver.
class DebugSwitches : public Component {
public:
    void Bind(Binder& binder) override;
};
