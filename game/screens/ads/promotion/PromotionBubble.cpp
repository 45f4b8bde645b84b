#include "game/screens/ads/promotion/PromotionBubble.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/StartComponent.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

REGISTER_COMPONENT(PromotionBubble);

void PromotionBubble::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(go_drops);
    binder.Field("seconds", d_seconds);
}

void PromotionBubble::OnEnable() {
    b_isBursting = false;
    go_drops->SetActive(false);
    Listen(UIViews::OnBeginHideView, &PromotionBubble::OnBeginHideView);
    Listen(StartComponent::OnShowCont, &PromotionBubble::Burst);
    CallLater("Burst", d_seconds, [this] { Burst(); });
}

void PromotionBubble::OnDisable() { StopCalls("Burst"); }

void PromotionBubble::OnBeginHideView(UIView view) {
    if (view == UIView::Start) Burst();
}

void PromotionBubble::Burst() {
    if (std::exchange(b_isBursting, true)) return;
    AudioSet::playSFX("bubble");
    go_drops->SetActive(true);
    anim->Play("Burst", true, [this] { Object().SetActive(false); });
}
