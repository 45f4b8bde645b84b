#include "game/debug/galleries/SkyPages.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/debug/galleries/GalleryPages.h"
#include "game/debug/galleries/SkyGradientTester.h"
#include "game/screens/themes/ThemeComponent.h"
#include "game/themes/CanvasMaterial.h"
#include "game/themes/ColorCorrectionLookup.h"
#include "game/themes/SkyCanvasTexture.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/themes/UIGradientTexture.h"
#include "game/ui/GenericMenuViewController.h"

REGISTER_COMPONENT(SkyPages);

namespace {

// A neutral lookup table with each channel scaled; the missing part is replaced by grey.
Image GradingTable(Colour by, float contrast) {
    constexpr int SIDE = ColorCorrectionLookup::SIDE;
    Image strip(SIDE * SIDE, SIDE);
    for (int y = 0; y < SIDE; ++y) {
        for (int x = 0; x < SIDE * SIDE; ++x) {
            const Vec3 colour = Vec3{float(x % SIDE), float(y), float(x / SIDE)} / float(SIDE - 1);
            const auto grade = [contrast](float value, float factor) {
                const float graded = ((value - 0.5f) * contrast + 0.5f) * factor;
                return static_cast<uint8_t>(Maths::Clamp01(graded) * 255 + 0.5f);
            };
            uint8_t* pixel = strip.At(x, y);
            pixel[0] = grade(colour.x, by.r);
            pixel[1] = grade(colour.y, by.g);
            pixel[2] = grade(colour.z, by.b);
            pixel[3] = 255;
        }
    }
    return strip;
}

}  // namespace

void SkyPages::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sky);
    FIELD(testers);
    FIELD(skies);
    FIELD(between);
    FIELD(pictures);
    FIELD(warm);
    FIELD(night);
    FIELD(wandering);
    FIELD(older);
    binder.Method("ToggleFirstChoice", this, &SkyPages::ToggleFirstChoice);
}

void SkyPages::OnCreate() { GalleryPages::LoadTexts(); }

void SkyPages::OnFirstFrame() {
    for (const auto& tester : testers) {
        if (!tester || !sky) continue;
        tester->gradients = sky->gradients;
        tester->centers = sky->centers;
        tester->CacheKeys();
    }
    for (const auto& widget : skies) {
        if (widget) widget->SetPart({.f_left = 0, .f_bottom = 0, .f_right = 1, .f_top = 1});
    }
    PaintBetween();
    if (warm) warm->Convert(GradingTable({1.08f, 0.98f, 0.86f, 1}, 1.08f));
    if (night) night->Convert(GradingTable({0.42f, 0.5f, 0.82f, 1}, 0.85f));
}

void SkyPages::PaintBetween() {
    const std::vector<TexturePtr> painted = CanvasPictures::Load(pictures);
    if (painted.size() < 2 || between.size() < 3) return;
    const TexturePtr shown[] = {painted[0], SkyCanvasTexture::d_gen(painted[0], painted[1], 0.5f), painted[1]};
    for (size_t i = 0; i < 3; ++i) {
        if (between[i]) between[i]->SetTexture(shown[i]);
    }
}

void SkyPages::ToggleFirstChoice() {
    if (!older) return;
    if (older->b_free)
        older->Init();
    else
        older->InitAsFree();
}

void SkyPages::OnFrame() {
    if (older && older->Object().IsActiveInHierarchy() && older->menuViewController->currentGameView().empty()) {
        older->Init();
        older->menuViewController->AddViewOnTop("Theme");
    }
    if (!wandering || !wandering->Object().IsActiveInHierarchy()) return;
    const auto angle = static_cast<float>(Clock::GameTime());
    wandering->SetCenter({0.4f * std::cos(angle), 0.4f * std::sin(angle)});
    wandering->Apply();
}
