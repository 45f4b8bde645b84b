#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"
#include "game/ui/UITweenerAnimation.h"
#include "game/ui/UIView.h"

// The life of the bubble over the title: it bursts when it is touched, when it has floated long enough and when
// the title goes.
class SoapBubble : public Component, public TouchListener {
public:
    Ref<UITweenerAnimation> anim;
    Ref<SceneObject> go_drops;
    double d_seconds = 15;

    void OnClick() override { Burst(); }
    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void OnBeginHideView(UIView view);
    void Burst();
    bool b_isBursting = false;
};
