/*
 * Handles the way from the title to the globe and back: the map is opened, the grid animation
 * plays with GeoCamController::startWaiting raised, and ResetTween undoes that on return.
 */
#include "game/services/VantorController.h"
#include "game/ui/screens/StartComponent.h"
#include "game/ui/screens/root/UIController.h"
#include "game/world/globe/GeoCamController.h"
#include "game/world/globe/IGlobePanel.h"

void StartComponent::EnterEarthModule() {
    UIController::Instance->ShowEarth(true, true, false);
    VantorController::ReportWorldEnterClick("1");
    // Hides the badge for now; ShowBadges decides again from the stored preference.
    if (go_Earth_new) go_Earth_new->SetActive(false);
    VantorController::SetCurtGameScene("4");
}

void StartComponent::TweenEarth(const std::function<void()>& callBack, bool needTweenFirst) {
    if (needTweenFirst || !callBack) {
        GeoCamController::startWaiting = true;
        anim->Play("gridAnim", true, [] { GeoCamController::startWaiting = false; });
    }
    if (callBack) callBack();
}

void StartComponent::TurnPlanet(bool on) {
    if (IGlobePanel::Instance) IGlobePanel::Instance->ActiveSimulator(on);
}

// Back from the world map.
void StartComponent::TweenEarthReverse() {
    ResetTween();
    anim->Play("TitleStartOpen", true, true);
}

void StartComponent::ResetTween() {
    // gridAnim lowers this flag from its end callback, which a stopped animation may not reach, so
    // it is lowered here as well.
    GeoCamController::startWaiting = false;
    anim->Stop("gridAnim");
    anim->Finish("gridAnim", false);
    TurnPlanet(true);
    ShowBadges();  // the map may have been seen for the first time
}
