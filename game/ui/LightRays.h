#pragma once

#include "engine/widgets/Widget.h"

// Broad rays of light behind an important object. A shader draws them, so they are sharp at any size.
class LightRays : public Widget {
public:
    void OnCreate() override;

protected:
    void OnFill(Geometry& geometry) override;
};
