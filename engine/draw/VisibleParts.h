#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Batcher.h"

#include <array>
#include <vector>

class Camera;
class Drawable;

// Finds the parts of the screen that are visible behind large opaque items, such as a panel or a sky; the rest isn't
// painted. See Drawable::OpaquePart for what counts as opaque.
//
// The screen's picture is treated as a list of items, camera after camera. All of them are reported before it is
// painted.
class VisibleParts {
public:
    void Begin(Vec2 picture, bool seesAll);
    // Returns the pixels that it hides; empty for small items, which are ignored.
    Rect AddItem(const Camera& camera, const Drawable& drawable, const Batcher::Item& item);
    void EndCamera();
    // Uses only the opaque items before the given one.
    void FindRanges(int camera, int item);

    // Visible parts of the items from the end of the previous range up to i_itemsEnd. Cameras are numbered in drawing
    // order, from 0. Items after the last range are visible everywhere.
    struct ItemRange {
        int i_camera = 0, i_itemsEnd = 0;
        std::array<Rect, 4> l_parts;  // in whole pixels
        size_t i_parts = 0;
        // Intersects the given parts with the visible ones.
        void FindVisible(const std::vector<Rect>& parts, std::vector<Rect>& seen) const;
    };
    const std::vector<ItemRange>& Ranges() const { return l_ranges; }

private:
    struct Occluder {
        int i_camera = 0, i_item = 0;
        Rect m_hidden;  // in pixels
    };
    int i_currentCamera = 0, i_currentItem = 0;
    bool b_seesAll = false;
    Vec2 v2_pictureSize;
    std::vector<Occluder> l_occluders;  // from back to front
    std::vector<ItemRange> l_ranges;
};
