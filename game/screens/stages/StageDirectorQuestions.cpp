// Popups of the stages, all about hearts.

#include "engine/base/Callbacks.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/KeshGameOverComponent.h"
#include "game/screens/stages/StageDirector.h"

namespace {

StageDirector::Action CloseAnd(StageDirector::Action next) {
    return [next = std::move(next)] {
        UIController::Instance->RemoveViewOnTop();
        CallIfSet(next);
    };
}

void OpenHeartShop() { UIController::Instance->OpenShop(ShopTarget::EnumScroll::heart); }

// The heart is granted before the message is shown.
void AskForHeartByVideo(const char* source) {
    AdsController::ShowIncentivizedAd(
        [source] {
            FlurryController::Report_Click_Ads_success();
            PlayerDataController::Instance->GainHeart(1, false);
            PlayerData::SaveAndWrite();
            FlurryController::LogTimedEvent("stage_heart", "get from", source);
            PopupManager::Instance->AnnounceHearts(1);
        },
        {});
}

}  // namespace

// --- hearts

void StageDirector::Kesh_LevelModeGameOver(Action back, Action restart) {
    AudioSet::playSFX("game_over");
    KeshGameOverComponent::Instance->PopGameOver(CloseAnd(std::move(back)), CloseAnd(std::move(restart)), OpenHeartShop,
                                                 [] { AskForHeartByVideo("game over page"); });
    PopupManager::Instance->PushPopup(UIView::Kesh_Game_Over);
}

void StageDirector::Kesh_LevelModeExit(Action exit, Action cancel) {
    AudioSet::playSFX("game_over");
    KeshGameOverComponent::Instance->PopExitDialog(CloseAnd(std::move(exit)), CloseAnd(std::move(cancel)));
    PopupManager::Instance->PushPopup(UIView::Kesh_Game_Over);
}

void StageDirector::Kesh_LevelModeLackHeart(Action ad, Action buy, Action close) {
    AudioSet::playSFX("game_over");
    const auto watch = [ad = std::move(ad)] {
        CallIfSet(ad);
        AskForHeartByVideo("pop up");
    };
    const auto shop = [buy = std::move(buy)] {
        CallIfSet(buy);
        OpenHeartShop();
    };
    KeshGameOverComponent::Instance->PopLackHeartDialog(CloseAnd(watch), CloseAnd(shop), CloseAnd(std::move(close)));
    PopupManager::Instance->PushPopup(UIView::Kesh_Game_Over);
}
