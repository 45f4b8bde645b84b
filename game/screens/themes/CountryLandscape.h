#pragma once

#include "game/ui/SimpleTweeners.h"

#include <string>

class SpriteWidget;

// The landscape of a country. Fades to the next one once its picture has been read.
class CountryLandscape : public Component {
public:
    Ref<SpriteWidget> spr_before, spr_now;
    Ref<SpriteWidget> spr_ground;  // optional: more of the ground, below spr_now
    Ref<TweenAlpha> twn_now;
    bool b_onlyWide = true;  // upright windows don't show it

    void Show(const std::string& theme) { s_nextAtlas = "landscape_" + theme; }

    void OnFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void FadeToNext();
    std::string s_nextAtlas;
};
