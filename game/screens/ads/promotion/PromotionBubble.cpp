#include "game/screens/ads/promotion/PromotionBubble.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Widget.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/StartComponent.h"
#include "game/screens/TopComponent.h"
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
    Listen(UIViews::OnBeginShowView, &PromotionBubble::OnBeginShowView);
    Listen(StartComponent::OnShowCont, &PromotionBubble::Burst);
    CallLater("Burst", d_seconds, [this] { Burst(); });
}

void PromotionBubble::OnDisable() { StopCalls("Burst"); }

// In wide windows, a column of buttons reaches down to the roofs, with a banner even further.
void PromotionBubble::OnLateFrame() {
    constexpr float GAP = 16;
    const TopComponent* top = TopComponent::Instance;
    if (b_isBursting || !top) return;
    SceneObject& place = *Object().Parent();
    const float radius = Object().Get<Widget>()->Area().height / 2;
    float y = 0;
    for (const GenericMenuViewBtn* button : top->Object().GetAllInChildren<GenericMenuViewBtn>()) {
        y = std::min(y, Widgets::BoundsBelow(button->Object(), place.Parent()).y - GAP - radius);
    }
    place.SetLocalPosition({0, y, 0});
}

void PromotionBubble::OnBeginHideView(UIView view) {
    if (view == UIView::Start) Burst();
}

// The world map and the clouds of a flight lie over the title, which stays open.
void PromotionBubble::OnBeginShowView(UIView view) {
    if (view == UIView::Kesh_WorldMapPanel || view == UIView::Theme_Loading_Game) Burst();
}

void PromotionBubble::Burst() {
    if (std::exchange(b_isBursting, true)) return;
    AudioSet::playSFX("bubble");
    go_drops->SetActive(true);
    anim->Play("Burst", true, [this] { Object().SetActive(false); });
}
