#pragma once

#include "game/screens/themes/ThemeSelector.h"

// An earlier and simpler chooser of countries: no sizes of the board, no effects, and Back leaves even the first
// choice. The game opens ThemeComponent2; this one can be tried in the scene "Sky".
class ThemeComponent : public ThemeSelector {
public:
    void Init();
    void InitAsFree();
    void Animate(int i, bool immediate) override;

    // They need the director of a running game; without one nothing happens.
    static void SelectThemeFree(const std::string& code);
    static void SelectTheme(const std::string& code);
    static void BuyWithCoin(const std::string& code);
    static void BuyWithTicket(const std::string& code);

    void addListeners() override;
    void OnBack() override;
    void Bind(Binder& binder) override;

protected:
    void OfferWhatFits(const std::string& theme) override;
};
