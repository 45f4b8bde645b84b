#pragma once

#include "engine/scene/Component.h"

// The switches of DebugOptions, to be set by panel, inspector and driver.
class DebugSwitches : public Component {
public:
    void Bind(Binder& binder) override;
};
