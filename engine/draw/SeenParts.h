#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Batcher.h"

#include <array>
#include <vector>

class Camera;
class Drawable;

// Finds the parts of the screen that opaque objects leave visible, so that nothing is painted behind a wide plate or
// the sky. See Drawable::OpaquePart.
//
// A picture is a list of items, grouped by camera. Each is reported before painting.
class SeenParts {
public:
    void Begin(Vec2 picture, bool seesAll);
    // Returns the pixels that the item hides. Small items are ignored and return an empty area.
    Rect AddItem(const Camera& camera, const Drawable& drawable, const Batcher::Item& item);
    void EndCamera();
    // Considers only the opaque items up to this one.
    void Decide(int camera, int item);

    // A range of items, ending before this one and starting at the previous range, with the parts of the picture in
    // which they are visible. Items after the last range are visible everywhere. Cameras are numbered from 0.
    struct Stretch {
        int i_camera = 0, i_end = 0;
        std::array<Rect, 4> l_parts;  // in whole pixels
        size_t i_parts = 0;
        // Limits the result to these parts of the picture.
        void FindSeen(const std::vector<Rect>& parts, std::vector<Rect>& seen) const;
    };
    const std::vector<Stretch>& Stretches() const { return l_stretches; }

private:
    struct Plate {
        int i_camera = 0, i_item = 0;
        Rect m_hidden;  // in pixels
    };
    int i_camera = 0, i_item = 0;  // the item being reported
    bool b_seesAll = false;
    Vec2 v2_picture;
    std::vector<Plate> l_plates;  // from back to front
    std::vector<Stretch> l_stretches;
};
