#include "game/screens/themes/ThemeComponent.h"

#include "engine/data/Binder.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/root/ThemeDirector.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(ThemeComponent);

void ThemeComponent::Bind(Binder& binder) {
    ThemeSelector::Bind(binder);
    binder.Method("Init", this, &ThemeComponent::Init);
    binder.Method("InitAsFree", this, &ThemeComponent::InitAsFree);
}

void ThemeComponent::addListeners() {
    ThemeSelector::addListeners();
    btnset->btn_back->SetCallback([this] { OnBack(); });
}

void ThemeComponent::Init() {
    Open(false, 0);
    Animate(0, true);
}

void ThemeComponent::InitAsFree() {
    Open(true, 0);
    Animate(0, true);
}

void ThemeComponent::OnBack() {
    if (UIController::Instance) UIController::Instance->RemoveViewOnTop();
}

// Each step restarts the fade, even if it quickly follows another one.
void ThemeComponent::Animate(int i, bool immediate) {
    _b_shouldReset_foward = true;
    ThemeSelector::Animate(i, immediate);
}

// InitSelect gets an empty theme name, so that the upgrade levels aren't updated.
void ThemeComponent::InitButtons(const std::string& theme) {
    if (!Exists(theme)) return btnset->InitSoon();
    if (b_free) return btnset->InitSelect([=] { SelectThemeFree(theme); }, false, "");
    if (PlayerData::Instance().IsThemeUnlocked(theme))
        return btnset->InitSelect([=] { SelectTheme(theme); }, false, "");
    btnset->InitBuy([=] { BuyWithCoin(theme); }, [=] { BuyWithTicket(theme); });
}

// --- button actions

void ThemeComponent::SelectThemeFree(const std::string& code) {
    if (ThemeDirector::Instance) ThemeDirector::Instance->Theme_UnlockFree(code);
}

void ThemeComponent::SelectTheme(const std::string& code) {
    if (ThemeDirector::Instance) ThemeDirector::Instance->Theme_Change(code, false);
}

void ThemeComponent::BuyWithCoin(const std::string& code) {
    if (ThemeDirector::Instance) ThemeDirector::Instance->Theme_Buy_Coin(code);
}

void ThemeComponent::BuyWithTicket(const std::string& code) {
    if (ThemeDirector::Instance) ThemeDirector::Instance->Theme_Buy_Ticket(code);
}
