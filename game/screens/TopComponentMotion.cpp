// Animations of the top bar.

#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/WidgetUtils.h"

void TopComponent::UIController_OnBeginShowEarth() {
    if (!anim) return;
    anim->Stop("fadeinOnEarth");
    anim->Play("fadeoutOnEarth");
}

void TopComponent::GeoCamController_OnGeoCamSwitchDistantView(bool isDistant) {
    if (!isDistant || !anim) return;
    anim->Stop("fadeoutOnEarth");
    if (panel_top && panel_top->Alpha() != 1) anim->Play("fadeinOnEarth");
}

namespace {

// Whether the bar is visible on this view or behind it.
bool ShowsBar(std::string_view view) {
    return view == "Game" || view == "Start" || view == "Reorder_Building" || view == "Kesh_BuyBuilding";
}

}  // namespace

void TopComponent::HideTop() {
    const UIController* director = UIController::Instance;
    const GameController* session = GameController::Instance;
    if (!director || !session || !anim) return;
    if (!ShowsBar(director->lastView()) && session->m_mode != GameMode::Survival) return;
    anim->Play("fadeQuick", false, true);
    anim->Play("start", false, true);
}

void TopComponent::ShowTop() {
    UIController* director = UIController::Instance;
    const GameController* session = GameController::Instance;
    if (!director || !session || !anim) return;
    if (!ShowsBar(director->currentView()) && session->m_mode != GameMode::Survival) return;
    if (!panel_top || panel_top->Alpha() == 1) return;
    anim->Play("fadeQuick");
    anim->Play("start");
}

void TopComponent::PlayRestartAni(UIView /*view*/) {
    if (anim) anim->Play("start");
}

// Moving away would leave a part of the column in wide windows.
void TopComponent::PlayFadeCloseAnim() {
    if (anim) anim->Play("fadeQuick", false, true);
}

void TopComponent::PlayOpenAnim() {
    if (anim) anim->Play("fadeQuick");
}

void TopComponent::NewHighestLevel() {
    if (ps_new_building) Tarvik::Utils::PlayPS(*ps_new_building);
}

void TopComponent::NewAchievement(std::string /*id*/) {
    if (ps_ach) Tarvik::Utils::PlayPS(*ps_ach);
}
