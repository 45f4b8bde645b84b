#pragma once

#include "engine/base/Maths.h"
#include "engine/base/Tracked.h"

#include <vector>

class SceneObject;
class TileView;

// Finds a place on the board where a building is completely visible: neither covered by words, badges or buttons in
// front of the board, nor cut off by the edge of the window.
class UncoveredPlace {
public:
    std::vector<Ref<SceneObject>> l_inFront;

    // The first one on the way between two positions, or the second position. `size`: the building's scale there.
    Vec3 Find(const TileView& building, float size, Vec3 from, Vec3 to) const;

private:
    bool IsFree(const Rect& area) const;
};
