#include "game/screens/ads/promotion/CrossPromotionViewBtn.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"

REGISTER_COMPONENT(CrossPromotionViewBtn);

void CrossPromotionViewBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(crossPromotionViewController);
    FIELD(crossPromotionViewBtnType);
    FIELD(uis_bg);
    FIELD(uis_icon);
    FIELD(enableColor);
    FIELD(disableColor);
}

void CrossPromotionViewBtn::OnCreate() {
    if (!crossPromotionViewController) {
        crossPromotionViewController = Object().GetInParents<CrossPromotionViewController>();
    }
}

void CrossPromotionViewBtn::OnClick() {
    AudioSet::playGenericSFX();
    clicked();
}

void CrossPromotionViewBtn::clicked() { crossPromotionViewController->clickedViewBtn(crossPromotionViewBtnType); }

void CrossPromotionViewBtn::enableBtn(bool b) {
    SetPressable(b);
    for (const Ref<SpriteWidget>& sprite : {uis_bg, uis_icon}) {
        if (sprite) sprite->SetColour(b ? enableColor : disableColor);
    }
}
