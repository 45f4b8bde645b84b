// Offers when no move is possible.

#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/sound/AudioSet.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/StuckBoard.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/session/KeshLevelAimsController.h"

namespace {

bool CanBuy(const char* pack) {
    const auto offer = IAPController::getStoreKitProductByID(pack);
    return offer && offer->b_isAffordable;
}

void EndStuckGame() {
    if (!GameController::Instance->IsLevelMode()) return GameController::Instance->Finish();
    KeshLevelAimsController::Instance->Fail();
}

}  // namespace

void UIController::AskForContinue() {
    const GameController& session = *GameController::Instance;
    // The game continues or has ended.
    if (session.m_state != GameState::AskForContinue || session.IsLevelSuccess()) return;
    if (!IsBoardFree()) {  // as it is now: the player may have opened a screen in this frame
        Sequence().AppendInterval(1).AppendCallback([this] { AskForContinue(); }).SetTarget(this);
        return;
    }
    HintManager::HideHints();
    AudioSet::playSFX("no_moves");
    const bool isFree = GameSettings::Instance().FreeContinue();
    const bool isUsed = GameController::Instance->gc_continue.b_used;
    if (!isUsed && isFree) {
        AnalyticsController::LogEvent("sp_continue_Show_free");
        return Game_Continue();
    }
    if (isUsed && !DebugSettings::Instance().b_alwaysContinue) return NewGameOverPopup();

    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    AnalyticsController::LogEvent(hasVideo ? isFree ? "sp_continue_Show_free" : "sp_continue_Show"
                                  : AdsController::IsLoadingIncentivizedAd() ? "sp_continue_dl_Ads"
                                                                             : "sp_continue_no_Ads");
    const bool hasReorder = PlayerData::Instance().reorderBuilding_count > 0 || CanBuy("continuePack1");
    if (isFree || hasVideo || hasReorder || session.IsLevelMode()) return Game_Continue();
    NewGameOverPopup();
}

void UIController::Game_Continue() {
    if (GameController::Instance->IsLevelMode()) return ShowUseItem();
    ShowReorderBuildingView();
}

// If it is closed without being used, NewGameOverPopup follows.
void UIController::ShowReorderBuildingView() {
    StuckBoard::b_wasHelpOffered = true;
    AddViewOnTop(UIView::Reorder_Building);
}

// A reward for a milestone may be shown first.
void UIController::NewGameOverPopup() {
    if (GameController::Instance->IsLevelMode()) return ShowUseItem();
    GameController::Instance->CheckAchievementOnGameOver([] {
        if (Instance) Instance->ShowUseItem();
    });
}

void UIController::ShowUseItem() {
    GC::GC_Power& tools = GameController::Instance->gc_power;
    const bool hasTool = tools.CanUseAny(false);
    const bool canBuyTool = tools.CanUseAny(true) && CanBuy("itemPack1");
    if (!hasTool && !canBuyTool) {
        if (StuckBoard::b_wasHelpOffered) return EndStuckGame();
        return PopupManager::Instance->AnnounceStuckBoard([this] {
            RemoveViewOnTop();
            EndStuckGame();
        });
    }
    const auto resume = [this] {
        RemoveViewOnTop();
        StuckBoard::PostponeOffer();
        GameController::Instance->ResumeFromGameOver();
    };
    const auto use = [this, hasTool, resume] {
        resume();
        if (!hasTool) OpenShop(ShopTarget::EnumScroll::item);
    };
    const auto ignore = [this] {
        RemoveViewOnTop();
        EndStuckGame();
    };
    // An earlier offer has already said that no moves are left.
    const std::string question = Texts::Get(StuckBoard::b_wasHelpOffered ? "useItem_last" : "useItem_beforeGameover");
    PopupManager::Instance->AskForTool(question, use, ignore, resume);
}
