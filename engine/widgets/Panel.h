#pragma once

#include "engine/base/Event.h"
#include "engine/draw/PanelState.h"
#include "engine/scene/Component.h"
#include "engine/widgets/WidgetRect.h"

template <class T>
class LayoutList;

// Groups everything drawn below its object, down to the next panel. A panel has one drawing order, one alpha and
// optionally a clipping area. Alphas multiply with those of the panels above, and clipping areas intersect.
//
// To scroll, move the object and set the clip offset to the opposite, so that the area stays in place.
class Panel : public Component, public WidgetRect {
public:
    Event<> OnAreaPlaced;  // anchors have changed the area

    int Depth() const { return m_state.Depth(); }
    void SetDepth(int depth) { m_state.SetDepth(depth); }
    int SortingOrder() const { return m_state.SortingOrder(); }
    void SetSortingOrder(int order) { m_state.SetSortingOrder(order); }
    float Alpha() const { return f_alpha; }
    void SetAlpha(float alpha);
    float FinalAlpha() const;

    // In the panel's units. Without clipping, the area only serves as a target for anchors. Zero: the whole screen.
    bool Clips() const { return b_clips; }
    void SetClips(bool clips);
    Vec2 ClipCentre() const { return v2_clipCentre; }
    Vec2 ClipSize() const { return v2_clipSize; }
    void SetClipRegion(Vec2 centre, Vec2 size);
    Vec2 ClipOffset() const { return v2_clipOffset; }
    void SetClipOffset(Vec2 offset);
    void SetSoftness(Vec2 softness);
    // Clips by the alpha channel of a texture stretched over the area. Null: clips to the rectangle.
    void SetClipTexture(TexturePtr texture);

    // Centre (x, y) and size (z, w), including the offset.
    Vec4 FinalClipRegion() const;
    bool HasClippingParent() const;  // whether a panel above clips
    // Whether a world position is inside all clipping areas.
    bool Shows(Vec3 position) const;

    Rect Area() const override;
    void SetAreaInParent(const Rect& areaInParent) override;
    Component& RectComponent() const override { return const_cast<Panel&>(*this); }
    using Component::Slot;

    // The panel of the object or its nearest ancestor, otherwise the default panel.
    static Panel* Of(const SceneObject& object);

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    friend class LayoutList<Panel>;
    void UpdateLayout();  // layout step: takes over changes of the panels above
    void ApplyClip(const Panel* above);
    Panel* Above() const;

    PanelState m_state;
    float f_alpha = 1;
    bool b_clips = false;
    Vec2 v2_clipCentre, v2_clipSize, v2_clipOffset, v2_softness;
    TexturePtr m_clipTexture;
    Ref<Panel> m_above;
    bool b_isChanged = true;
    // Incremented with each change; the last seen version of the panel above.
    uint32_t i_version = 0, i_aboveVersion = 0;
    uint32_t i_transformVersion = 0, i_treeVersion = 0;
    int i_lastRun = -1;
    int i_layoutIndex = -1;
};
