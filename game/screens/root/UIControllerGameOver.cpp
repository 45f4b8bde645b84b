// What the player is offered when no move is left.

#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/screens/root/OneVoice.h"
#include "game/screens/root/Questions.h"
#include "game/screens/root/StuckBoard.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/session/KeshLevelAimsController.h"
#include "game/session/milestones/KeshGameAchievementController.h"

namespace {

bool CanBuy(const char* pack) {
    const auto offer = IAPController::getStoreKitProductByID(pack);
    return offer && offer->b_isAffordable;
}

// Owned, and the board has a use for it.
bool HasUsableTool(GC::GC_Power& tools) {
    return tools.b_canRewind(false) || tools.b_canRemove(false) || tools.b_canRemove2(false) ||
           tools.b_canUpgrade(false);
}

void EndStuckGame() {
    if (!GameController::Instance->IsLevelMode()) return GameController::Instance->Finish();
    KeshLevelAimsController::Instance->Fail();
}

}  // namespace

void UIController::AskForContinue() {
    const GameController& session = *GameController::Instance;
    if (session.m_state != GameState::AskForContinue || session.IsLevelSuccess()) return;  // it goes on, or is over
    if (!OneVoice::IsBoardSeen()) {
        Sequence().AppendInterval(1).AppendCallback([this] { AskForContinue(); }).SetTarget(this);
        return;
    }
    OneVoice::Hush();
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
    const GameController& session = *GameController::Instance;
    if (!session.IsLevelMode()) return ShowReorderBuildingView();
    if (!session.TimeLimit()) return NewGameOverPopup();
    KeshLevelAimsController& aims = *KeshLevelAimsController::Instance;
    if (!aims.IsTicking()) return aims.Fail();
    GameController::Instance->PauseStageClock();
    ShowUseItem();
}

// Closed without a use it leads to NewGameOverPopup.
void UIController::ShowReorderBuildingView() {
    StuckBoard::b_wasHelpOffered = true;
    AddViewOnTop(UIView::Reorder_Building);
}

// A milestone reward may come first.
void UIController::NewGameOverPopup() {
    const GameController& session = *GameController::Instance;
    if (session.IsLevelMode()) return session.TimeLimit() ? KeshLevelAimsController::Instance->Fail() : ShowUseItem();
    if (KeshGameAchievementController::CanDraw()) StuckBoard::b_wasHelpOffered = true;
    GameController::Instance->CheckAchievementOnGameOver([] {
        if (Instance) Instance->ShowUseItem();
    });
}

void UIController::ShowUseItem() {
    const bool hasTool = HasUsableTool(GameController::Instance->gc_power);
    if (!hasTool && !CanBuy("itemPack1")) {
        if (StuckBoard::b_wasHelpOffered) return EndStuckGame();
        return Questions::Instance->NewPopup(Texts::Get("noMovesLeft"), [this] {
            RemoveViewOnTop();
            EndStuckGame();
        });
    }
    const auto use = [this, hasTool] {
        RemoveViewOnTop();
        StuckBoard::GiveTimeToChoose();
        GameController::Instance->ResumeFromGameOver();
        if (hasTool) GameController::Instance->StartCounting();
        if (hasTool) return;
        ShopTarget::TargetScroll = ShopTarget::EnumScroll::item;
        AddViewOnTop(UIView::IAP);
    };
    const auto ignore = [this] {
        RemoveViewOnTop();
        EndStuckGame();
    };
    Questions::Instance->NewPopup(Texts::Get("useItem_beforeGameover"), Texts::Get("use"), Texts::Get("ignore"), use,
                                  ignore);
}
