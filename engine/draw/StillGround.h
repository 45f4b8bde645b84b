#pragma once

#include "engine/draw/Fingerprint.h"
#include "engine/draw/Texture.h"

#include <vector>

// What lies below a veil. While much moves above it, such as a list that is dragged, nobody looks at the clouds
// behind: they stand still for up to half a second, as one picture in place of all their layers. Once it is
// quiet above, they go on.
//
// The screen's picture is a row of items, camera after camera. Before it is painted each of them is told.
class StillGround {
public:
    // Telling the picture.
    void Begin();
    void AddItem(const Fingerprint& item, bool isVeil);
    void EndCamera() { l_cameraEnds.push_back(i_items); }
    // Whether there is a ground to start from, and whether to keep one while painting.
    void Decide(Vec2 size);
    bool IsShown() const { return i_ground > 0; }
    bool IsInUse() const { return i_ground > 0 || i_keepNow > 0; }

    // How to paint a camera's items, which are numbered from 0.
    struct Plan {
        bool b_isCovered = false;  // all of it lies in the ground
        int i_ground = 0;          // so many lie in it: show it in their place
        int i_keep = 0;            // after so many, keep a new one; 0: none
    };
    Plan For(int camera) const;
    void Show() { m_picture->CopyToBound(); }
    void Keep() { m_picture->CopyFromBound(); }
    void Forget();

private:
    bool MovesAbove();  // since the last picture

    int i_items = 0, i_veil = 0;  // the last veil's place; 0: there is none
    std::vector<int> l_cameraEnds;
    std::vector<Fingerprint> l_above, l_lastAbove;  // from the veil up
    std::shared_ptr<RenderTexture> m_picture;
    int i_kept = 0;                   // items in the picture; 0: it is of no use any more
    int i_pictures = 0;               // that it served
    int i_ground = 0, i_keepNow = 0;  // decided for this picture
};
