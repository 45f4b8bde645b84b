/*
 * Registers the component and keeps the two lesson switches that Init receives. The other methods
 * here have empty bodies: calling them changes nothing, an action given to PutBuild or OpenConfirm
 * is neither kept nor run, and HasNewBuildingPanel answers false.
 */
#include "game/ui/screens/GameComponent.h"

REGISTER_COMPONENT(GameComponent);

// Both switches are overwritten on each call, so nothing lingers from the game before; the third
// argument has no effect.
void GameComponent::Init(bool _showTutorial, bool _backAfterTutorial, bool /*_mp*/) {
    b_showTutorial = _showTutorial;
    b_backAfterTutorial = _backAfterTutorial;
}
void GameComponent::ResetState() {}
void GameComponent::RefreshGameUI() {}
void GameComponent::RefreshGemAdditional() {}
void GameComponent::ForcePopReward() {}
bool GameComponent::HasNewBuildingPanel() const { return false; }
void GameComponent::New_Building_Notif() {}
void GameComponent::UpdateDCoin() {}
void GameComponent::ReFreshIconInGame() {}
void GameComponent::PlayCloseFadeAnim() {}
void GameComponent::PlayOpenAnim() {}
void GameComponent::ShowFinger() {}
void GameComponent::ActiveBuildingFinger(bool) {}
void GameComponent::ActiveAdBoxFinger(bool) {}
void GameComponent::DeActiveAll() {}
void GameComponent::UpdatePower() {}
void GameComponent::ResetToolUIs() {}
void GameComponent::Rewind(bool) {}
void GameComponent::Remove2(bool) {}
void GameComponent::Remove(bool, bool) {}
void GameComponent::Upgrade(bool, bool) {}
void GameComponent::Swap(bool) {}
void GameComponent::PutBuild(Action) {}
void GameComponent::UsePowerForFree(UFOReward, bool) {}
void GameComponent::OpenConfirm(Action, Action) {}
void GameComponent::CloseConfirm() {}
