#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/UITweenerAnimation.h"

// One slot of a wheel.
class WheelReward : public Component {
public:
    Ref<SceneObject> trans_pivot, parent;  // turned to the slot's middle; holds its content
    Ref<SpriteWidget> spr;
    Ref<Label> lbl, lbl_alwaysShown;  // a name, an amount
    Ref<PictureWidget> tex_base;      // its colour
    Ref<TweenTransform> twn;          // carries the content to the middle
    Ref<UITweenerAnimation> anim;     // "Reward"

    void Bind(Binder& binder) override;
};
