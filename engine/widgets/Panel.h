#pragma once

#include "engine/base/Event.h"
#include "engine/draw/PanelState.h"
#include "engine/scene/Component.h"
#include "engine/widgets/WidgetRect.h"

template <class T>
class Followers;

// Groups all that draws below its object, down to the next panel: one place in the order, one alpha
// and, if it clips, one visible area. Alphas multiply and areas are cut with those of the panels above.
//
// Scrolling moves the object one way and the clip offset the other way, so the area stays in place.
class Panel : public Component, public WidgetRect {
public:
    Event<> OnAreaPlaced;  // its anchors gave it another area

    int Depth() const { return m_state.Depth(); }
    void SetDepth(int depth) { m_state.SetDepth(depth); }
    int SortingOrder() const { return m_state.SortingOrder(); }
    void SetSortingOrder(int order) { m_state.SetSortingOrder(order); }
    float Alpha() const { return f_alpha; }
    void SetAlpha(float alpha);
    float FinalAlpha() const;

    // Own units. Without clipping it is only the area that others anchor to; zero: the whole screen.
    bool Clips() const { return b_clips; }
    void SetClips(bool clips);
    Vec2 ClipCentre() const { return v2_clipCentre; }
    Vec2 ClipSize() const { return v2_clipSize; }
    void SetClipRegion(Vec2 centre, Vec2 size);
    Vec2 ClipOffset() const { return v2_clipOffset; }
    void SetClipOffset(Vec2 offset);
    void SetSoftness(Vec2 softness);
    // Its alpha, stretched over the area, clips instead of the plain area; none: the area again.
    void SetClipTexture(TexturePtr texture);

    // Centre (x, y) and size (z, w), with the offset.
    Vec4 FinalClipRegion() const;
    bool HasClippingParent() const;  // a panel above it clips
    // Is this place in the world inside all areas that cut it?
    bool Shows(Vec3 place) const;

    Rect Area() const override;
    void PlaceIn(const Rect& areaInParent) override;
    Component& RectComponent() const override { return const_cast<Panel&>(*this); }
    using Component::Slot;

    static Panel* Of(const SceneObject& object);  // the nearest at or above it; none: the plain one

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    friend class Followers<Panel>;
    void Follow();  // the layout's step: what comes from the panels above
    void ApplyClip(const Panel* above);
    Panel* Above() const;

    PanelState m_state;
    float f_alpha = 1;
    bool b_clips = false;
    Vec2 v2_clipCentre, v2_clipSize, v2_clipOffset, v2_softness;
    TexturePtr m_clipTexture;
    Ref<Panel> m_above;
    bool b_isChanged = true;
    uint32_t i_version = 0, i_aboveVersion = 0;  // grows with each change; the above one's as seen
    uint32_t i_place = 0, i_tree = 0;
    int i_followed = -1;
    int i_layoutIndex = -1;
};
