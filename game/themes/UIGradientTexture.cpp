#include "game/themes/UIGradientTexture.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/platform/PictureFile.h"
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
    binder.Method("d_create", this, &UIGradientTexture::d_create);
}

void UIGradientTexture::OnCreate() {
    if (!tex) return;
    tex->SetSharedMaterial(std::make_shared<Material>("sky"));
    tex->SetPart({.f_left = 0, .f_bottom = 0, .f_right = 1, .f_top = 1});  // the shader counts from the bottom
    Layout::OnScreenResized.Add(this, &UIGradientTexture::Apply);
    Init();
    Apply();
}

void UIGradientTexture::Init() {
    if (!tex || i_size < 1) return;
    tex_gradient = GradientStrip::MakeTexture(Image(i_size, 1));
    GradientStrip::Bind(tex->OwnMaterial(), tex_gradient);
}

void UIGradientTexture::Apply() {
    const Vec2 screen{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (!tex || i_size < 1 || screen.x <= 0 || screen.y <= 0) return;
    Material& material = tex->OwnMaterial();
    tex_gradient = GradientStrip::MakeTexture(Strip());
    GradientStrip::Bind(material, tex_gradient);
    RadialGradient::Of(center, screen).ApplyTo(material);
}

Image UIGradientTexture::Strip() const {
    std::vector<Colour> colours;
    for (int i = 0; i < i_size; ++i) colours.push_back(gradient.At(static_cast<float>(i) / static_cast<float>(i_size)));
    Image strip(i_size, 1);
    GradientStrip::Write(strip, 0, colours);
    return strip;
}

void UIGradientTexture::d_create() {
    if (i_size < 1) return;
    const Image strip = Strip();
    tex_gradient = GradientStrip::MakeTexture(strip);
    const std::filesystem::path& folder = Preferences::Folder();
    const bool isWritten = !folder.empty() && WritePicture((folder / "gradient.png").string(), strip.Width(),
                                                           strip.Height(), strip.Pixels());
    Ensure(isWritten, "sky: the gradient can't be written into '{}'", folder.string());
}
