#include "game/themes/GlobalBGComponent.h"

#include "engine/data/Binder.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "game/model/shell/ResourceController.h"
#include "game/records/Countries.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(GlobalBGComponent);

void GlobalBGComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(panel);
    FIELD(ps_cloud);
    FIELD(spr_glow);
    FIELD(spr_badge);
    FIELD(lbl_country);
    FIELD(twn_plane);
}

void GlobalBGComponent::ReadAhead() {
    if (const Atlas* clouds = Atlas::Find("journey")) clouds->GetTexture()->ReadAhead();
}

void GlobalBGComponent::ShowDestination(const std::string& theme) {
    constexpr Colour LIGHT = Colour::Hex(0xFFF6EC);
    constexpr float COUNTRY_COLOUR_SHARE = 0.5f;
    const Country* country = Country::Find(theme);
    if (!country || !spr_glow || !spr_badge || !lbl_country) return;
    spr_glow->SetColour(Maths::Lerp(LIGHT, Colour::Hex(country->postStamp), COUNTRY_COLOUR_SHARE));
    spr_badge->SetSprite("journey", "badge_" + theme);
    lbl_country->SetText(ResourceController::GetThemeText(theme));
}

void GlobalBGComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    if (twn_plane) Tarvik::Utils::ResetAndPlay(*twn_plane, true);
}

void GlobalBGComponent::OnLateFrame() {
    const bool isMoving = isTweening() || isTweeningBackward();
    if (!isMoving || !panel || !ps_cloud) return;
    // Rounded down to steps of 1/255, so that it is opaque only if the panel is.
    const float alpha = std::floor(panel->Alpha() * 255) / 255;
    for (Particle& cloud : ps_cloud->Particles()) cloud.m_colour.a = alpha;
}
