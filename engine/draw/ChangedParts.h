#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/CellSet.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/Texture.h"

#include <compare>
#include <memory>
#include <optional>
#include <vector>

// Finds the parts of the screen's picture that have changed: the old and new area of each item that was added, removed
// or looks different. Only these parts are painted again.
//
// All items behind the first restless one are cached in a separate picture, the background. Where something moves in
// front of it, the background is copied instead of painting all its layers again.
//
// The screen's picture is treated as a list of items, camera after camera. All of them are reported in each frame.
class ChangedParts {
public:
    // --- Report of the current picture
    void Begin(Vec2 picture);
    // view: everything about the camera that affects its items.
    void BeginCamera(const Camera& camera, const Fingerprint& view);
    void EndCamera(const Fingerprint& passes);
    // hidden: the area behind it that isn't visible.
    void AddItem(const Drawable& drawable, const Fingerprint& look, const Rect& pixels, const Rect& hidden);

    // Call after the report, before painting.
    void FindChanges(bool mayKeepBackground);
    // Parts to be painted, in whole pixels, without overlap.
    const std::vector<Rect>& Parts() const { return l_parts; }
    // Call if the screen doesn't show the last reported picture.
    void Invalidate() { b_showsLastPicture = false; }

    struct Background {
        int i_camera = -1;  // index of its last camera among the reported ones; -1: no background
        // Number of this camera's items in the background, which contains all items of the cameras before.
        int i_itemsEnd = 0;
        std::shared_ptr<RenderTexture> m_picture;
    };
    const Background& GetBackground() const { return m_background; }
    // Parts of the background that must be painted first.
    const std::vector<Rect>& BackgroundParts() const { return l_backgroundParts; }

private:
    struct Item {
        int i_camera = 0;
        DrawOrder::SortKey m_key;
        auto operator<=>(const Item& other) const {
            const auto cameras = i_camera <=> other.i_camera;
            return cameras != 0 ? cameras : m_key <=> other.m_key;
        }
        Fingerprint m_look;
        Rect m_pixels, m_hidden;
        size_t i_quadsBegin = 0, i_quadsEnd = 0;  // range in l_quads; empty: use the whole area
        bool b_glows = false;
        int i_changeScore = 0;
    };
    void AddVisible(const Item& item, const Rect& pixels, bool inBackground, CellSet& cells) const;
    void Compare();
    struct ItemList {
        std::vector<Item> l_items;  // from back to front
        std::vector<Rect> l_quads;  // areas of single quads, for items that are widely spread, such as sparks
    };
    void MarkChanged(const ItemList& list, const Item& item);
    void AddQuads(const Drawable& drawable, Item& item);
    void DecideBackground();
    const Item* FirstRestless() const;

    ItemList m_itemList, m_lastItemList;
    std::vector<size_t> l_occluders;  // indices of items that hide others
    Camera::Pass::Glow m_glow;        // of the camera being reported
    std::optional<PixelView> m_pixelView;
    Fingerprint m_viewFingerprint, m_lastViewFingerprint, m_passesFingerprint, m_lastPassesFingerprint;
    Vec2 v2_pictureSize;
    bool b_showsLastPicture = false, b_needsFullRepaint = false;
    int i_elapsedFrames = 0;   // frames of 1/60 s since the last picture
    int i_currentCamera = -1;  // camera being reported
    // The background must end here, because the passes of this camera change what is below.
    int i_maxBackgroundCamera = 0;

    CellSet m_changedCells, m_staleCells, m_neededCells;
    std::vector<Rect> l_parts, l_backgroundParts;
    Background m_background;
    Item m_backgroundEnd;   // first item above the background
    int i_quietFrames = 0;  // frames since something moved directly above the background
};
