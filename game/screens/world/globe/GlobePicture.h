#pragma once

#include "engine/widgets/Pictures.h"

// Beside a TextureWidget, a square one: it shows what the globe's camera sees, and fades in when there is
// something to see. Where two lie one over the other, the front one alone is drawn.
class GlobePicture : public Component {
public:
    float f_fadeSeconds = 0.4f;

    // From the lower and the upper edge of the screen, and of its middle from the screen's.
    struct Offsets {
        int i_bottom = 0, i_top = 0, i_side = 0;
    };
    static Offsets TitleOffsets();
    // A square that fills a wide window reaches so far beyond its upper and lower edge.
    static float Overhang(SceneObject& area);
    // Both lay the widget, a square, into the area: as the planet floats on the title, and over all, as the maps lie.
    static void PlaceOnTitle(Widget& widget, SceneObject& area);
    static void PlaceOverAll(Widget& widget, SceneObject& area);

    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Show();
    bool IsCovered() const;

    Ref<TextureWidget> m_widget;
    float f_faded = 0;  // 0 to 1
};
