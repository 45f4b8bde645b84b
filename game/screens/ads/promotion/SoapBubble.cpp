#include "game/screens/ads/promotion/SoapBubble.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/StartComponent.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

REGISTER_COMPONENT(SoapBubble);

void SoapBubble::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(go_drops);
    binder.Field("seconds", d_seconds);
}

void SoapBubble::OnEnable() {
    b_isBursting = false;
    go_drops->SetActive(false);
    Listen(UIViews::OnBeginHideView, &SoapBubble::OnBeginHideView);
    Listen(StartComponent::OnShowCont, &SoapBubble::Burst);
    CallLater("Burst", d_seconds, [this] { Burst(); });
}

void SoapBubble::OnDisable() { StopCalls("Burst"); }

void SoapBubble::OnBeginHideView(UIView view) {
    if (view == UIView::Start) Burst();
}

void SoapBubble::Burst() {
    if (std::exchange(b_isBursting, true)) return;
    AudioSet::playSFX("bubble");
    go_drops->SetActive(true);
    anim->Play("Burst", true, [this] { Object().SetActive(false); });
}
