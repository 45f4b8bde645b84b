#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/UITweenerAnimation.h"

// One slot of a prize wheel.
class WheelReward : public Component {
public:
    Ref<SceneObject> trans_pivot, parent;  // rotates to the slot's centre; contains its content
    Ref<SpriteWidget> spr;
    Ref<Label> lbl, lbl_alwaysShown;  // name, amount
    Ref<PictureWidget> tex_base;      // colour of the slot
    Ref<TweenTransform> twn;          // moves the content to the centre
    Ref<UITweenerAnimation> anim;     // "Reward"

    void Bind(Binder& binder) override;
};
