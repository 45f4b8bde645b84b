#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <vector>

// The clock of a theme's sky: from morning through the night and back. Its lists hold one colour for
// each moment of the day; everything that follows the time of day blends its own list with Blend.
class UIGradientAnimation : public Component {
public:
    float f_duration = 120;            // seconds of a day
    float current = 0;                 // 0 to the last moment
    std::vector<Colour> tints;         // of everything around the board
    std::vector<Colour> tints_tile;    // of cells and buildings
    Colour currentBlend, currentTint;  // both, now

    // The colour between the two nearest moments; white without any.
    Colour Blend(const std::vector<Colour>& colours) const;

    void OnCreate() override { Update(); }
    void OnFrame() override;
    void OnFieldsChanged() override { Update(); }
    void Bind(Binder& binder) override;

private:
    void Update();
};
