#pragma once

#include "game/ui/framework/SimpleTweeners.h"

// Beside a TextureWidget, a square one: it shows what the globe's camera sees, and fades in when there is
// something to see. Where two lie one over the other, the front one alone is drawn.
class GlobePicture : public Component {
public:
    float f_fadeSeconds = 0.4f;
    // Keeps its place in its parent's area: 0 as on the title, 1 over all of it, as the maps lie.
    bool b_keepsPlace = false;
    void SetNear(float near);
    float Near() const { return f_near; }

    // From the lower and the upper edge of the screen, and of its middle from the screen's.
    struct Offsets {
        int i_bottom = 0, i_top = 0, i_side = 0;
    };
    static Offsets TitleOffsets();
    // A square that fills a wide window reaches so far beyond its upper and lower edge.
    static float Overhang(SceneObject& area);

    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Show();
    void Place();
    bool IsCovered() const;

    Ref<TextureWidget> m_widget;
    float f_faded = 0;  // 0 to 1
    float f_near = 0;
    float f_placed = -1;  // near and the screen's shape as they were
    float f_placedAspect = 0;
};

// Leads the picture from its place on the title to that of the maps.
class TweenGlobePicture : public PropertyTweener<float> {
public:
    TweenGlobePicture() { to = 1; }
    float value() const override;
    void SetValue(float near) override;

private:
    mutable Ref<GlobePicture> m_picture;
};
