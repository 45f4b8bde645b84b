#pragma once

#include "engine/base/Curve.h"
#include "engine/widgets/Pictures.h"

// Paints a widget as large as the screen with five colours around a centre. It follows its fields in every
// frame; UIGradientTexture has as many colours as wanted and moves when told.
class UIGradient : public Component {
public:
    static constexpr size_t KEYS = 5;

    Ref<TextureWidget> tex;
    Gradient gradient;  // the first five colours; of fewer, the last one is repeated
    Vec2 center;        // in screens from the middle

    void d_apply2();

    void OnCreate() override;
    void OnFrame() override { d_apply2(); }
    void Bind(Binder& binder) override;
};
