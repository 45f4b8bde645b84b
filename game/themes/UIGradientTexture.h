#pragma once

#include "engine/base/Curve.h"
#include "engine/widgets/Pictures.h"

// Fills a widget of the size of the screen with a radial gradient, as the background of a whole screen.
class UIGradientTexture : public Component {
public:
    Ref<TextureWidget> tex;
    TexturePtr tex_gradient;  // contains the colours
    int i_size = 32;          // number of colours
    Gradient gradient;
    Vec2 center;  // in screens relative to the centre

    void Init();   // creates the texture
    void Apply();  // renders the gradient and updates the shader
    void SetCenter(Vec2 _v2) { center = _v2; }
    void d_create();  // the strip as a picture into the data folder: gradient.png

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Image Strip() const;
};
