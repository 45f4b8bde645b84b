#pragma once

#include "game/ui/SimpleTweeners.h"

#include <string>

class SpriteWidget;

// Fills wide windows with the landscape of the selected country. Fades to the next one once its picture has been read.
class CountryLandscape : public Component {
public:
    Ref<SpriteWidget> spr_before, spr_now;
    Ref<TweenAlpha> twn_now;

    void Show(const std::string& theme) { s_next = "landscape_" + theme; }

    void OnFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Fade();
    std::string s_next;
};
