#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"
#include "game/screens/ads/promotion/CrossPromotionTypes.h"

class CrossPromotionViewController;
class SpriteWidget;

// A button of the drawer itself: its handle, its pages, quit and stay.
class CrossPromotionViewBtn : public Component, public TouchListener {
public:
    Ref<CrossPromotionViewController> crossPromotionViewController;  // by default the one around
    CrossPromotionViewBtnType crossPromotionViewBtnType = CrossPromotionViewBtnType::ToggleCP;
    Ref<SpriteWidget> uis_bg, uis_icon;  // both may be missing
    Colour enableColor, disableColor;

    void OnClick() override;
    void clicked();
    void enableBtn(bool b);
    void OnCreate() override;
    void Bind(Binder& binder) override;
};
