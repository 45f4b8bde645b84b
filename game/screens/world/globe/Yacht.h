#pragma once

#include "engine/scene/Component.h"

// Rocks in place.
class Yacht : public Component {
public:
    void OnFirstFrame() override;
};
