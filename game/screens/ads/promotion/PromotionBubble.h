#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"
#include "game/ui/UITweenerAnimation.h"
#include "game/ui/UIView.h"

// The life cycle of the bubble on the title screen: it bursts when it is touched, after some time, or when the title
// screen closes or shows other buttons, which could be below it. It stays below the buttons at the top.
class PromotionBubble : public Component, public TouchListener {
public:
    Ref<UITweenerAnimation> anim;
    Ref<SceneObject> go_drops;
    double d_seconds = 15;

    void OnClick() override { Burst(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void OnBeginHideView(UIView view);
    void OnBeginShowView(UIView view);
    void Burst();
    bool b_isBursting = false;
};
