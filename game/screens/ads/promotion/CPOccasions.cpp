#include "game/screens/ads/promotion/CPOccasions.h"

#include "engine/data/Binder.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

REGISTER_COMPONENT(CPOccasions);

void CPOccasions::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(i_quietGames);
}

void CPOccasions::OnCreate() { Listen(UIViews::OnFinishedShowView, &CPOccasions::OnFinishedShowView); }

void CPOccasions::OnFirstFrame() {
    CrossPromotionViewController* drawer = CrossPromotionViewController::GetInstance();
    if (!drawer) return;
    drawer->setExternalCPActivateConstraint([this, drawer] {
        return drawer->HasUnits(CPType::Icon_Bar) && PlayerData::Instance().i_completedGames > i_quietGames;
    });
}

void CPOccasions::OnFinishedShowView(UIView view) {
    if (view == UIView::Result) b_hasFinishedGame = true;
    if (view != UIView::Start || !b_hasFinishedGame || std::exchange(b_hasShownBubble, true)) return;
    if (CrossPromotionViewController* drawer = CrossPromotionViewController::GetInstance()) drawer->showBubble();
}
