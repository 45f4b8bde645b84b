#pragma once

#include "engine/base/Curve.h"
#include "engine/widgets/Pictures.h"

// Paints a widget as large as the screen with colours around a centre: what stands behind a whole screen.
class UIGradientTexture : public Component {
public:
    Ref<TextureWidget> tex;
    TexturePtr tex_gradient;  // the strip
    int i_size = 32;          // colours in it
    Gradient gradient;
    Vec2 center;  // in screens from the middle

    void Init();   // an empty strip
    void Apply();  // renders the gradient and feeds the shader
    void SetCenter(Vec2 _v2) { center = _v2; }
    void d_create();  // the strip as a picture into the data folder: gradient.png

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Image Strip() const;
};
