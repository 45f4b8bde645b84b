#pragma once

#include "engine/base/Curve.h"
#include "engine/widgets/Pictures.h"

// Fills a widget of the size of the screen with five colours around a centre, updated every frame. UIGradientTexture
// supports any number of colours, but updates only on request.
class UIGradient : public Component {
public:
    static constexpr size_t KEYS = 5;

    Ref<TextureWidget> tex;
    Gradient gradient;  // uses the first five colours; repeats the last one if there are fewer
    Vec2 center;        // in screens relative to the centre

    void d_apply2();

    void OnCreate() override;
    void OnFrame() override { d_apply2(); }
    void Bind(Binder& binder) override;
};
