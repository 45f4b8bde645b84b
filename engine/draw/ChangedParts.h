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

// Finds the parts of the screen that have changed since the last picture: the old and new areas of everything that is
// new, gone or looks different. Only these parts are painted.
//
// Static objects behind the first moving one are kept as a separate picture, the background. Where something moves in
// front of it, that picture is copied instead of drawing all layers.
//
// A picture is a list of items, grouped by camera. Every item is reported in each frame.
class ChangedParts {
public:
    // Reports a picture.
    void Begin(Vec2 picture);
    // The view includes everything that affects how the items look.
    void BeginCamera(const Camera& camera, const Fingerprint& view);
    void EndCamera(const Fingerprint& passes);
    // Hidden: the area behind the item that isn't visible.
    void AddItem(const Drawable& drawable, const Fingerprint& look, const Rect& pixels, const Rect& hidden);

    // Call before painting.
    void Decide(bool mayKeepGround);
    // The parts to paint, in whole pixels, without overlap.
    const std::vector<Rect>& Parts() const { return l_parts; }
    // Call when the screen doesn't show the last reported picture.
    void Forget() { b_isKnown = false; }

    struct Ground {
        int i_camera = -1;  // index of the camera, from 0; -1: no background
        int i_end = 0;      // number of its items in the background, in addition to all items of earlier cameras
        std::shared_ptr<RenderTexture> m_picture;
    };
    const Ground& GetGround() const { return m_ground; }
    // The parts of the background to paint first.
    const std::vector<Rect>& GroundParts() const { return l_groundParts; }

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
        size_t i_quads = 0, i_quadsEnd = 0;  // range in l_quads; empty: the whole area counts
        bool b_glows = false;
        int i_unrest = 0;
    };
    void AddSeen(const Item& item, const Rect& pixels, bool inGround, CellSet& cells) const;
    void Compare();
    struct Row {
        std::vector<Item> l_items;  // from back to front
        std::vector<Rect> l_quads;  // individual quads of items that are scattered, such as sparks
    };
    void MarkChanged(const Row& row, const Item& item);
    void AddQuads(const Drawable& drawable, Item& item);
    void DecideGround();
    const Item* FirstRestless() const;

    Row m_row, m_lastRow;
    std::vector<size_t> l_plates;  // items that hide something
    Camera::Pass::Glow m_glow;     // of the current camera
    std::optional<PixelView> m_view2D;
    Fingerprint m_view, m_lastView, m_passes, m_lastPasses;
    Vec2 v2_picture;
    bool b_isKnown = false, b_needsWhole = false;
    int i_frames = 0;       // frames of 1/60 s since the last picture
    int i_lastCamera = -1;  // the current camera
    // the background can't extend beyond this camera, because its passes change everything below
    int i_groundCamera = 0;

    CellSet m_changed, m_stale, m_needed;
    std::vector<Rect> l_parts, l_groundParts;
    Ground m_ground;
    Item m_border;    // the first item in front of the background
    int i_quiet = 0;  // frames since something moved directly in front of it
};
