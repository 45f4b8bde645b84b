#pragma once

#include "engine/scene/Routine.h"
#include "game/board/TileView.h"

#include <array>
#include <vector>

// Shows what the reordering does: a few buildings stand in disorder, hop over each other and stand lined up by
// size, again and again.
class ReorderSamples : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    Routine Play();
    void HopTo(size_t tile, int place, double delay);
    Vec3 PlaceOf(int place) const;

    std::vector<Ref<TileView>> l_tiles;  // from the smallest on
    float f_apart = 80;
    std::vector<int> l_places;  // where each stands
};

// Light that runs over the board along its new order; each building nods as it passes. Begins when its object
// goes on.
class ReorderLight : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine Run();
};
