#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"
#include "game/screens/ads/promotion/CrossPromotionTypes.h"

#include <string>

class CrossPromotionViewController;
class SpriteWidget;
class Label;

// A tab of the drawer.
class CrossPromotionCategoryBtn : public Component, public TouchListener {
public:
    Ref<CrossPromotionViewController> crossPromotionViewController;  // by default the one around
    CrossPromotionCategoryType type = CrossPromotionCategoryType::Feature;
    Ref<SpriteWidget> uis_categoryIcon;
    std::string s_on, s_off;  // sprites of the chosen tab and of the others
    Ref<Label> lbl_name;      // white on the accent, else in ink

    void OnClick() override;
    void clicked();
    void updateIcon();
    void OnCreate() override;
    void Bind(Binder& binder) override;
};
