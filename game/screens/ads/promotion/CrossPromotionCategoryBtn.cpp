#include "game/screens/ads/promotion/CrossPromotionCategoryBtn.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"

REGISTER_COMPONENT(CrossPromotionCategoryBtn);

void CrossPromotionCategoryBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(crossPromotionViewController);
    FIELD(type);
    FIELD(uis_categoryIcon);
    FIELD(s_on);
    FIELD(s_off);
    FIELD(lbl_name);
}

void CrossPromotionCategoryBtn::OnCreate() {
    if (!crossPromotionViewController) {
        crossPromotionViewController = Object().GetInParents<CrossPromotionViewController>();
    }
}

void CrossPromotionCategoryBtn::OnClick() {
    AudioSet::playGenericSFX();
    clicked();
}

void CrossPromotionCategoryBtn::clicked() { crossPromotionViewController->clickedCategory(type); }

void CrossPromotionCategoryBtn::updateIcon() {
    constexpr Colour INK{0x2B / 255.0f, 0x3A / 255.0f, 0x5C / 255.0f, 1};
    const bool isOn = type == crossPromotionViewController->getCurrencyCategory();
    uis_categoryIcon->SetSpriteName(isOn ? s_on : s_off);
    if (lbl_name) lbl_name->SetColour(isOn ? Colour{1, 1, 1, 1} : INK);
}
