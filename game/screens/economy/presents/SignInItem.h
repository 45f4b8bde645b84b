#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweener.h"

// One day of the calendar.
class SignInItem : public Component {
public:
    Ref<SceneObject> signedMask, notSigned;  // what shows on a claimed day, on an open one
    Ref<SceneObject> go_frame;               // around the day that can be taken
    Ref<Label> lbl_day, rewardNumLabel;
    Ref<SpriteWidget> spr_picture;
    Ref<UITweener> twn_stamp;  // of the tick

    void Init(int day);
    void ShowSignedState();
    void BackSignedState();
    void CanSignState(bool can);
    void RefreshLabelNum(int num);
    void Stamp();  // it has just been claimed

    void Bind(Binder& binder) override;
};
