// What the player is offered when no move is left.

#include "engine/data/Texts.h"
#include "game/core/GameController.h"
#include "game/ui/screens/root/UIController.h"

// Without its screen the offer to reorder the board counts as declined.
void UIController::Game_Continue() {
    if (HasScreen(UIView::Reorder_Building)) return AddViewOnTop(UIView::Reorder_Building, false, false);
    NewGameOverPopup();
}

// A milestone reward may come first.
void UIController::NewGameOverPopup() {
    GameController::Instance->CheckAchievementOnGameOver([] {
        if (Instance) Instance->ShowUseItem();
    });
}

void UIController::ShowUseItem() {
    const auto use = [this] {
        RemoveViewOnTop();
        GameController::Instance->ResumeFromGameOver();
    };
    const auto ignore = [this] {
        RemoveViewOnTop();
        GameController::Instance->Finish();
    };
    NewPopup(Texts::Get("useItem_beforeGameover"), Texts::Get("use"), Texts::Get("ignore"), use, ignore);
}
