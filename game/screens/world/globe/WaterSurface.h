#pragma once

#include "engine/draw/Drawable.h"

// Gives the water's material the time, by which it glitters.
class WaterSurface : public Component {
public:
    Ref<Drawable> renderer;

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
