#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweener.h"

// One day of the sign-in calendar.
class SignInItem : public Component {
public:
    Ref<SceneObject> signedMask, notSigned;  // shown on claimed days, and on the others
    Ref<SceneObject> go_frame;               // highlights the day that can be claimed
    Ref<Label> lbl_day, rewardNumLabel;
    Ref<SpriteWidget> spr_picture;
    Ref<UITweener> twn_stamp;  // animation of the check mark

    void Init(int day);
    void ShowSignedState();
    void BackSignedState();
    void CanSignState(bool can);
    void RefreshLabelNum(int num);
    void Stamp();  // plays the animation for a day that has just been claimed

    void Bind(Binder& binder) override;
};
