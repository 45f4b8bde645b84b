#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Image.h"

#include <optional>
#include <utility>
#include <vector>

// The opaque parts of a picture. Nothing behind them needs to be painted.
class OpaqueFields {
public:
    OpaqueFields() = default;  // no opaque parts
    explicit OpaqueFields(const Image& image);

    // The largest opaque rectangle in a part of the picture, both in pixels from the top left. A part with zero width
    // or height is allowed, as in the centre of a sliced plate.
    std::optional<Rect> LargestIn(const Rect& part);

private:
    struct Area {
        int i_left = 0, i_top = 0, i_right = 0, i_bottom = 0;
        bool operator==(const Area&) const = default;
        int Size() const { return (i_right - i_left) * (i_bottom - i_top); }
    };
    Area Find(const Area& part) const;

    int i_columns = 0, i_rows = 0;
    std::vector<bool> l_opaque;                    // row by row
    std::vector<std::pair<Area, Area>> l_answers;  // cached results, because widgets ask the same in every frame
};
