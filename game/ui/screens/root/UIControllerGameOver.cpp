// What the player is offered when no move is left.

#include "engine/base/Log.h"
#include "engine/data/Texts.h"
#include "engine/net/Http.h"
#include "game/ads/model/AdsController.h"
#include "game/core/GameController.h"
#include "game/core/KeshLevelAimsController.h"
#include "game/data/PlayerData.h"
#include "game/data/tuning/DebugSettings.h"
#include "game/data/tuning/GameSettings.h"
#include "game/economy/ShopTarget.h"
#include "game/services/AnalyticsController.h"
#include "game/ui/screens/root/Questions.h"
#include "game/ui/screens/root/UIController.h"

// A second has passed since the last move.
void UIController::AskForContinue() {
    if (GameController::Instance->IsLevelSuccess()) return;  // time was up meanwhile
    const bool isFree = GameSettings::Instance().FreeContinue();
    const bool isUsed = GameController::Instance->gc_continue.b_used;
    if (!isUsed && isFree) {
        AnalyticsController::LogEvent("sp_continue_Show_free");
        return Game_Continue();
    }
    // Past this line the offer is either still unused and not free, or used with b_alwaysContinue
    // set, so isFree can be true below only in the second case.
    if (isUsed && !DebugSettings::Instance().b_alwaysContinue) return NewGameOverPopup();

    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    AnalyticsController::LogEvent(hasVideo ? isFree ? "sp_continue_Show_free" : "sp_continue_Show"
                                  : AdsController::IsLoadingIncentivizedAd() ? "sp_continue_dl_Ads"
                                                                             : "sp_continue_no_Ads");
    const bool hasReorder = PlayerData::Instance().reorderBuilding_count > 0;
    // One of the four is enough to go on: a player with neither a video nor a reorder item still
    // gets Game_Continue while there is a connection.
    if (isFree || hasVideo || hasReorder || Http::GetReachability() != Reachability::None) return Game_Continue();
    Log::Warning("continue: no advertisement is available");
    NewGameOverPopup();
}

void UIController::Game_Continue() {
    const GameController& session = *GameController::Instance;
    // Outside levels the reorder screen comes next. A level without a time limit goes through
    // NewGameOverPopup, which asks ShowUseItem. A timed one asks ShowUseItem directly, because
    // NewGameOverPopup would fail it without a question.
    if (!session.IsLevelMode()) return ShowReorderBuildingView();
    if (!session.TimeLimit()) return NewGameOverPopup();
    KeshLevelAimsController& aims = *KeshLevelAimsController::Instance;
    if (!aims.IsTicking()) return aims.Fail();
    GameController::Instance->PauseStageClock();
    ShowUseItem();
}

// Closed without a use it leads to NewGameOverPopup; without its screen the offer counts as declined.
void UIController::ShowReorderBuildingView() {
    if (HasScreen(UIView::Reorder_Building)) return AddViewOnTop(UIView::Reorder_Building);
    NewGameOverPopup();
}

// A milestone reward may come first.
void UIController::NewGameOverPopup() {
    const GameController& session = *GameController::Instance;
    if (session.IsLevelMode()) return session.TimeLimit() ? KeshLevelAimsController::Instance->Fail() : ShowUseItem();
    // The callback may run later, so it captures nothing and looks Instance up again; the
    // controller that asked may be gone by then.
    GameController::Instance->CheckAchievementOnGameOver([] {
        if (Instance) Instance->ShowUseItem();
    });
}

// Who owns no tool is led to the shop; while there is none, the game is over.
void UIController::ShowUseItem() {
    // Read once and copied into the answer, so that pressing "use" does what the question was
    // built for.
    const bool hasTool = GameController::Instance->gc_power.AffordAny();
    const auto use = [this, hasTool] {
        // The question has to go first: RemoveViewOnTop takes whatever is on top, which after
        // AddViewOnTop would be the shop.
        RemoveViewOnTop();
        GameController::Instance->ResumeFromGameOver();
        if (hasTool) GameController::Instance->StartCounting();
        if (hasTool) return;
        ShopTarget::TargetScroll = ShopTarget::EnumScroll::item;
        AddViewOnTop(UIView::IAP);
    };
    const auto ignore = [this] {
        RemoveViewOnTop();
        if (!GameController::Instance->IsLevelMode()) return GameController::Instance->Finish();
        KeshLevelAimsController::Instance->Fail();
    };
    // With neither a tool nor a shop there is nothing to choose, so the one button runs ignore.
    // Hence use without a tool is reached only where the IAP screen exists.
    if (!hasTool && !HasScreen(UIView::IAP)) return Questions::Instance->NewPopup(Texts::Get("noMovesLeft"), ignore);
    Questions::Instance->NewPopup(Texts::Get("useItem_beforeGameover"), Texts::Get("use"), Texts::Get("ignore"), use,
                                  ignore);
}
