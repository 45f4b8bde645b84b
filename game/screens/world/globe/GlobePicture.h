#pragma once

#include "engine/widgets/Pictures.h"

// Shows the image of the globe's camera on a square TextureWidget of the same object, and fades in when it is
// available. If two overlap, only the front one is drawn.
class GlobePicture : public Component {
public:
    float f_fadeSeconds = 0.4f;

    // Distances from the lower and the upper edge of the screen, and of its centre from the screen's centre.
    struct Offsets {
        int i_bottom = 0, i_top = 0, i_side = 0;
        int i_behind = 0;  // height of the part of the globe that is behind the buttons
    };
    static Offsets TitleOffsets(const SceneObject& area);
    // In a wide window a square extends beyond the upper and lower edge by this much.
    static float Overhang(SceneObject& area);
    // Both place the square widget in the area: small as on the title, or covering it like the maps.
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
    float f_opacity = 0;  // 0 to 1
};
