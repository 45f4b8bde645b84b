#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Texture.h"

class SceneObject;

// Visible area of a panel, in its local units.
struct ClipArea {
    Vec2 v2_centre, v2_size;
    Vec2 v2_softness;           // width of the fading edge; 0: hard edge
    float f_angle = 0;          // degrees
    TexturePtr m_texture = {};  // clips by its alpha instead of the rectangle
    bool operator==(const ClipArea&) const = default;
};

// Drawing state of a panel. Each panel component owns one and attaches it to its object while it is enabled. It applies
// to all descendants down to the next panel. Objects without a panel use a default one. Setters do nothing if the value
// stays the same.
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

    // Includes the alphas of the panels above; updated by the panel component.
    float Alpha() const { return f_alpha; }
    void SetAlpha(float alpha);

    // The final area, already intersected with those of the panels above.
    bool Clips() const { return b_clips; }
    const ClipArea& Clip() const { return m_clip; }
    void SetClip(const ClipArea& clip);
    void RemoveClip() { b_clips = false; }

    uint32_t AlphaVersion() const { return i_alphaVersion; }

    // Returns the state of the object's own panel or the nearest one above.
    static PanelState& Of(const SceneObject& object);
    static PanelState& Default();
    static uint32_t TreeVersion();  // changes whenever a panel is attached or detached

private:
    SceneObject* m_object = nullptr;
    int i_sortingOrder = 0;
    int i_depth = 0;
    float f_alpha = 1;
    uint32_t i_alphaVersion = 0;
    bool b_clips = false;
    ClipArea m_clip;
};
