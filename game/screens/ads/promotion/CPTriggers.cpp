#include "game/screens/ads/promotion/CPTriggers.h"

#include "engine/data/Binder.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/screens/root/UIController.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

REGISTER_COMPONENT(CPTriggers);

void CPTriggers::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(i_quietGames);
}

void CPTriggers::OnCreate() { Listen(UIViews::OnFinishedShowView, &CPTriggers::OnFinishedShowView); }

void CPTriggers::OnFirstFrame() {
    CrossPromotionViewController* drawer = CrossPromotionViewController::GetInstance();
    if (!drawer) return;
    drawer->setExternalCPActivateConstraint([this, drawer] {
        return drawer->HasUnits(CPType::Icon_Bar) && PlayerData::Instance().i_completedGames > i_quietGames;
    });
}

void CPTriggers::OnFinishedShowView(UIView view) {
    if (view == UIView::Result) b_hasFinishedGame = true;
    // On the way to a stage, the title is only passed.
    const bool isThere = view == UIView::Start && UIController::Instance->currentViewEnum() == view;
    if (!isThere || !b_hasFinishedGame || std::exchange(b_hasShownBubble, true)) return;
    if (CrossPromotionViewController* drawer = CrossPromotionViewController::GetInstance()) drawer->showBubble();
}
