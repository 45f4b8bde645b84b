#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Batcher.h"

#include <array>
#include <vector>

class Camera;
class Drawable;

// What opaque things leave to be seen of the screen: behind a wide plate or a sky nobody needs the picture. What is
// opaque follows from what it shows (Drawable::OpaquePart).
//
// The screen's picture is a row of items, camera after camera. Before it is painted each of them is told.
class SeenParts {
public:
    void Begin(Vec2 picture, bool seesAll);
    // Returns the pixels that it hides: none of small things, which aren't worth a thought.
    Rect AddItem(const Camera& camera, const Drawable& drawable, const Batcher::Item& item);
    void EndCamera();
    // By the plates before this item alone.
    void Decide(int camera, int item);

    // Of the cameras in their order, from 0: the items before this one, back to the stretch before, are seen in these
    // parts of the picture alone. What lies in front of all stretches is seen everywhere.
    struct Stretch {
        int i_camera = 0, i_end = 0;
        std::array<Rect, 4> l_parts;  // whole pixels
        size_t i_parts = 0;
        // Of these parts of the picture.
        void FindSeen(const std::vector<Rect>& parts, std::vector<Rect>& seen) const;
    };
    const std::vector<Stretch>& Stretches() const { return l_stretches; }

private:
    struct Plate {
        int i_camera = 0, i_item = 0;
        Rect m_hidden;  // pixels
    };
    int i_camera = 0, i_item = 0;  // that are being told
    bool b_seesAll = false;
    Vec2 v2_picture;
    std::vector<Plate> l_plates;  // from back to front
    std::vector<Stretch> l_stretches;
};
