#include "game/themes/FullWidthParticles.h"

#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/UiRoot.h"

REGISTER_COMPONENT(FullWidthParticles);

void FullWidthParticles::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(f_margin);
}

void FullWidthParticles::OnCreate() {
    if (const auto* particles = Object().Get<ParticleSystem>()) f_portraitRate = particles->m_settings.f_rate;
    // Runs after all others, because the land is scaled in a wide window.
    Layout::OnScreenResized.Add(this, &FullWidthParticles::FitWindow);
    FitWindow();
}

void FullWidthParticles::FitWindow() {
    constexpr float PORTRAIT_WIDTH = 720;
    auto* particles = Object().Get<ParticleSystem>();
    const auto* root = Object().GetInParents<UiRoot>();
    if (!particles || !root || Object().Scale().x <= 0) return;
    const float scale = root->Object().Scale().x / Object().Scale().x;
    const float width = root->Height() * Screen::Aspect() * scale;
    particles->m_settings.v2_shapeSize.x = width + f_margin;
    particles->m_settings.f_rate = f_portraitRate * std::max(width / PORTRAIT_WIDTH, 1.0f);
}
