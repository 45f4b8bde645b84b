#pragma once

#include "game/screens/themes/ThemeSelector.h"

// An older, simpler theme selection without board sizes and effects, in which Back works even for the first choice. The
// game uses ThemeComponent2; this one can be tried in the scene "Sky".
class ThemeComponent : public ThemeSelector {
public:
    void Init();
    void InitAsFree();
    void Animate(int i, bool immediate) override;

    // These require the ThemeDirector of a running game; without one they do nothing.
    static void SelectThemeFree(const std::string& code);
    static void SelectTheme(const std::string& code);
    static void BuyWithCoin(const std::string& code);
    static void BuyWithTicket(const std::string& code);

    void addListeners() override;
    void OnBack() override;
    void Bind(Binder& binder) override;

protected:
    void InitButtons(const std::string& theme) override;
};
