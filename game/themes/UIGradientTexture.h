#pragma once

#include "engine/base/Curve.h"
#include "engine/widgets/Pictures.h"

// Paints a widget as large as the screen with colours around a centre: what stands behind a whole screen.
class UIGradientTexture : public Component {
public:
    Ref<TextureWidget> tex;
    int i_size = 32;  // colours in the strip
    Gradient gradient;
    Vec2 center;  // in screens from the middle

    void Apply();
    void SetCenter(Vec2 _v2) { center = _v2; }

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;
};
