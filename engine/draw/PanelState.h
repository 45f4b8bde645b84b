#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Texture.h"

class SceneObject;

// What is visible below a panel, in the panel's own units.
struct ClipArea {
    Vec2 v2_centre, v2_size;
    Vec2 v2_softness;           // width of the edge over which things fade; 0: hard
    float f_angle = 0;          // degrees
    TexturePtr m_texture = {};  // its alpha clips instead of the plain area
    bool operator==(const ClipArea&) const = default;
};

// What drawing needs to know of a panel. Each panel component owns one and attaches it to its object
// while it is on: everything below that object belongs to it, down to the next panel. What has no
// panel above it belongs to a plain one with the defaults. Setting what is already set costs nothing.
class PanelState {
public:
    PanelState() = default;
    PanelState(const PanelState&) = delete;
    PanelState& operator=(const PanelState&) = delete;
    ~PanelState() { Detach(); }

    void Attach(SceneObject& object);
    void Detach();
    bool IsAttached() const { return m_object != nullptr; }
    SceneObject* Object() const { return m_object; }

    int SortingOrder() const { return i_sortingOrder; }
    void SetSortingOrder(int order);
    int Depth() const { return i_depth; }
    void SetDepth(int depth);

    // The product of the alphas from here up: the panel component keeps it so.
    float Alpha() const { return f_alpha; }
    void SetAlpha(float alpha);

    // The final area, already cut with those of the panels above.
    bool Clips() const { return b_clips; }
    const ClipArea& Clip() const { return m_clip; }
    void SetClip(const ClipArea& clip);
    void RemoveClip() { b_clips = false; }

    uint32_t AlphaVersion() const { return i_alphaVersion; }

    // The nearest one at or above the object.
    static PanelState& Of(const SceneObject& object);
    static PanelState& Plain();
    static uint32_t TreeVersion();  // grows when any panel came or went

private:
    SceneObject* m_object = nullptr;
    int i_sortingOrder = 0;
    int i_depth = 0;
    float f_alpha = 1;
    uint32_t i_alphaVersion = 0;
    bool b_clips = false;
    ClipArea m_clip;
};
