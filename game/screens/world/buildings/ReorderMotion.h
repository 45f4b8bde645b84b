#pragma once

#include "engine/scene/Routine.h"
#include "game/board/TileView.h"

#include <array>
#include <vector>

// Demonstrates the reordering in a loop: a few unsorted buildings jump over each other until they are sorted by size.
class ReorderSamples : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    Routine Play();
    void HopTo(size_t tile, int place, double delay);
    Vec3 PlaceOf(int place) const;

    std::vector<Ref<TileView>> l_tiles;  // smallest first
    float f_apart = 80;
    std::vector<int> l_places;  // current position of each
};

// A light that runs across the board in its new order, moving each building slightly. Starts when its object is
// enabled.
class ReorderLight : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine Run();
};
