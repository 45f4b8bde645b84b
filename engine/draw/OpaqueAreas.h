#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Image.h"

#include <optional>
#include <utility>
#include <vector>

// The opaque areas of a picture: what is behind them needn't be painted.
class OpaqueAreas {
public:
    OpaqueAreas() = default;  // nothing is opaque
    // scale: of the image, compared with the pixels of LargestIn; 1 or 0.5.
    OpaqueAreas(const Image& image, float scale);

    // Returns the largest opaque rectangle in a part of the picture. Both are in pixels from the top left. The part may
    // have zero width, for example the centre of a panel that consists only of corners.
    std::optional<Rect> LargestIn(const Rect& part);

private:
    struct Area {
        int i_left = 0, i_top = 0, i_right = 0, i_bottom = 0;
        bool operator==(const Area&) const = default;
        int Size() const { return (i_right - i_left) * (i_bottom - i_top); }
    };
    Area Find(const Area& part) const;

    int i_columns = 0, i_rows = 0;
    std::vector<bool> l_opaque;  // row by row
    // Cached results, because widgets ask for the same parts in each frame
    std::vector<std::pair<Area, Area>> l_cachedResults;
};
