#pragma once

#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/TweenTransform.h"

#include <string>

class Label;
class Panel;
class ParticleSystem;
class SpriteWidget;

// A flight above the clouds that hides a change of country. It shows badge and name of the next one, whose colour also
// tints the horizon. Particles ignore panels, so the wisps copy the panel's alpha during transitions.
class GlobalBGComponent : public GenericMenuViewComponent {
public:
    Ref<Panel> panel;
    Ref<ParticleSystem> ps_cloud;
    Ref<SpriteWidget> spr_glow, spr_badge;
    Ref<Label> lbl_country;
    Ref<TweenTransform> twn_plane;  // longer than the opening, so not a part of it

    static void ReadAhead();  // reads its pictures in the background; call when a flight is likely
    void ShowDestination(const std::string& theme);
    void OnBeginShow() override;
    void OnBack() override {}  // closes when the country is loaded
    void OnLateFrame() override;
    void Bind(Binder& binder) override;
};
