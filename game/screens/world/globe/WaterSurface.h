#pragma once

#include "engine/draw/Drawable.h"

// Passes the time to the water's material for its glitter.
class WaterSurface : public Component {
public:
    Ref<Drawable> renderer;

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
