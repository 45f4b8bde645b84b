#pragma once

#include "engine/draw/Fingerprint.h"
#include "engine/draw/Texture.h"

#include <vector>

// Freezes everything below a translucent overlay while much moves in front of it, such as a dragged list. For up to
// half a second it is drawn as a single picture instead of all its layers.
//
// A picture is a list of items, grouped by camera. Each is reported before painting.
class StillGround {
public:
    // Reports a picture.
    void Begin();
    void AddItem(const Fingerprint& item, bool isVeil);
    void EndCamera() { l_cameraEnds.push_back(i_items); }
    // Decides whether to use the frozen picture and whether to keep a new one while painting.
    void Decide(Vec2 size);
    bool IsShown() const { return i_ground > 0; }
    bool IsInUse() const { return i_ground > 0 || i_keepNow > 0; }

    // How to paint the items of a camera, numbered from 0.
    struct Plan {
        bool b_isCovered = false;  // the whole camera is in the frozen picture
        int i_ground = 0;          // number of items in the frozen picture, which replaces them
        int i_keep = 0;            // keep a new picture after that many items; 0: don't
    };
    Plan For(int camera) const;
    void Show() { m_picture->CopyToBound(); }
    void Keep() { m_picture->CopyFromBound(); }
    void Forget();

private:
    bool MovesAbove();  // since the last picture

    int i_items = 0, i_veil = 0;  // position of the last overlay; 0: none
    std::vector<int> l_cameraEnds;
    std::vector<Fingerprint> l_above, l_lastAbove;  // from the overlay up
    std::shared_ptr<RenderTexture> m_picture;
    int i_kept = 0;                   // number of items in the picture; 0: invalid
    int i_pictures = 0;               // number of frames that have used it
    int i_ground = 0, i_keepNow = 0;  // the decision for this frame
};
