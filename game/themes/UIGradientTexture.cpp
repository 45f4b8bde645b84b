#include "game/themes/UIGradientTexture.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Layout.h"
#include "game/themes/SkyGradientTexture.h"

REGISTER_COMPONENT(UIGradientTexture);

void UIGradientTexture::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tex);
    FIELD(i_size);
    FIELD(gradient);
    FIELD(center);
    binder.Method("Apply", this, &UIGradientTexture::Apply);
}

void UIGradientTexture::OnCreate() {
    if (!tex) return;
    tex->SetSharedMaterial(std::make_shared<Material>("sky"));
    tex->SetPart({.f_left = 0, .f_bottom = 0, .f_right = 1, .f_top = 1});  // the shader counts upwards
    Layout::OnScreenResized.Add(this, &UIGradientTexture::Apply);
    Apply();
}

void UIGradientTexture::OnDestroy() { Layout::OnScreenResized.Remove(this); }

void UIGradientTexture::Apply() {
    const Vec2 screen{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (!tex || i_size < 1 || screen.x <= 0 || screen.y <= 0) return;
    std::vector<Colour> colours;
    for (int i = 0; i < i_size; ++i)
        colours.push_back(
            SkyGradientTexture::EvaluateGradient(gradient, static_cast<float>(i) / static_cast<float>(i_size)));
    Image strip(i_size, 1);
    GradientStrip::Write(strip, 0, colours);
    Material& material = tex->OwnMaterial();
    GradientStrip::Bind(material, GradientStrip::MakeTexture(std::move(strip)));
    RadialGradient::Of(center, screen).Feed(material);
}
