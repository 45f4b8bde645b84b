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

// Where the screen's picture differs from the one that is there: the old and the new place of each thing that is new,
// gone or looks different. Only these parts are painted.
//
// What rests behind the first restless thing is kept as a picture of its own, the ground. Where something moves above
// it, a copy of the ground takes the place of all its layers.
//
// The screen's picture is a row of items, camera after camera. In each frame all of them are told.
class ChangedParts {
public:
    // Telling the picture.
    void Begin(Vec2 picture);
    // View: all that changes how its items look.
    void BeginCamera(const Camera& camera, const Fingerprint& view);
    void EndCamera(const Fingerprint& passes);
    // Hidden: what nobody sees behind it.
    void AddItem(const Drawable& drawable, const Fingerprint& look, const Rect& pixels, const Rect& hidden);

    // Before the told picture is painted.
    void Decide(bool mayKeepGround);
    // The parts to be painted, in whole pixels; none twice.
    const std::vector<Rect>& Parts() const { return l_parts; }
    // What is on the screen isn't the picture that was told last.
    void Forget() { b_isKnown = false; }

    struct Ground {
        int i_camera = -1;  // -1: there is none. Of the cameras that were told, from 0
        int i_end = 0;      // so many of its items lie in the ground, and all those of the cameras before it
        std::shared_ptr<RenderTexture> m_picture;
    };
    const Ground& GetGround() const { return m_ground; }
    // Where it must be painted first.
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
        size_t i_quads = 0, i_quadsEnd = 0;  // in the row's list; none: all of its area counts
        bool b_glows = false;
        int i_unrest = 0;
    };
    void AddSeen(const Item& item, const Rect& pixels, bool inGround, CellSet& cells) const;
    void Compare();
    struct Row {
        std::vector<Item> l_items;  // from back to front
        std::vector<Rect> l_quads;  // of those that are spread widely, such as sparks
    };
    void MarkChanged(const Row& row, const Item& item);
    void AddQuads(const Drawable& drawable, Item& item);
    void DecideGround();
    const Item* FirstRestless() const;

    Row m_row, m_lastRow;
    std::vector<size_t> l_plates;  // items that hide something
    Camera::Pass::Glow m_glow;     // of the camera that is being told
    std::optional<PixelView> m_view2D;
    Fingerprint m_view, m_lastView, m_passes, m_lastPasses;
    Vec2 v2_picture;
    bool b_isKnown = false, b_needsWhole = false;
    int i_frames = 0;        // of 1/60 s, since the last picture
    int i_lastCamera = -1;   // that is being told
    int i_groundCamera = 0;  // no ground reaches beyond it: its passes change what lies below

    CellSet m_changed, m_stale, m_needed;
    std::vector<Rect> l_parts, l_groundParts;
    Ground m_ground;
    Item m_border;    // the first one above the ground
    int i_quiet = 0;  // frames since something moved right above it
};
