#pragma once

#include "engine/draw/Fingerprint.h"
#include "engine/draw/Texture.h"

#include <vector>

// Caches the picture of everything below a "veil" (Drawable::b_isVeil). While many items change above the veil, for
// example in a dragged list, the background is frozen for up to half a second at a time and drawn as a single picture
// instead of all its layers. Otherwise it is painted normally.
//
// While one screen replaces another, there are two veils. The background then ends at the first one that fades, so that
// both fades are visible.
//
// The screen's picture is treated as a list of items, camera after camera. All of them are reported before it is
// painted.
class FrozenBackground {
public:
    // --- Report of the current picture
    void Begin();
    void AddItem(const Fingerprint& item, bool isVeil);
    void EndCamera() { l_cameraEnds.push_back(i_items); }
    // Decides whether to use a cached picture or to create one while painting.
    void MakePlan(Vec2 size);
    bool IsShown() const { return i_frozenItems > 0; }
    bool IsInUse() const { return i_frozenItems > 0 || i_itemsToCache > 0; }

    // How to paint the items of a camera, numbered from 0.
    struct Plan {
        bool b_isCovered = false;  // entirely contained in the cached picture
        int i_frozenItems = 0;     // number of items in the cached picture, to be drawn in their place; 0: none
        int i_itemsToCache = 0;    // number of items after which to cache a new picture; 0: none
    };
    Plan PlanFor(int camera) const;
    void Show();
    void Capture() { m_picture->CopyFromBound(); }
    void Invalidate();

private:
    bool MovesAbove();  // compared with the last picture

    int i_items = 0, i_veilIndex = 0;  // the veil ends the background; 0: none
    std::vector<Fingerprint> l_veils, l_lastVeils;
    std::vector<int> l_cameraEnds;
    std::vector<Fingerprint> l_itemsAbove, l_lastItemsAbove;  // from the veil upwards
    std::shared_ptr<RenderTexture> m_picture;
    int i_cachedItems = 0;                      // items in the cached picture; 0: invalid
    int i_framesUsed = 0;                       // number of frames that have used it
    int i_frozenItems = 0, i_itemsToCache = 0;  // decisions for the current picture
};
