#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"
#include "game/screens/ads/promotion/CrossPromotionTypes.h"

class CrossPromotionViewController;
class SpriteWidget;

// A control of the drawer: its handle, the page buttons, quit and stay.
class CrossPromotionViewBtn : public Component, public TouchListener {
public:
    Ref<CrossPromotionViewController> crossPromotionViewController;  // default: the controller among its parents
    CrossPromotionViewBtnType crossPromotionViewBtnType = CrossPromotionViewBtnType::ToggleCP;
    Ref<SpriteWidget> uis_bg, uis_icon;  // optional
    Colour enableColor, disableColor;

    void OnClick() override;
    void clicked();
    void enableBtn(bool b);
    void OnCreate() override;
    void Bind(Binder& binder) override;
};
