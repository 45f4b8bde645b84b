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
    Ref<CrossPromotionViewController> crossPromotionViewController;  // default: the controller among its parents
    CrossPromotionCategoryType type = CrossPromotionCategoryType::Feature;
    Ref<SpriteWidget> uis_categoryIcon;
    std::string s_on, s_off;  // sprites while selected and not selected
    Ref<Label> lbl_name;      // white while selected, otherwise dark

    void OnClick() override;
    void clicked();
    void updateIcon();
    void OnCreate() override;
    void Bind(Binder& binder) override;
};
