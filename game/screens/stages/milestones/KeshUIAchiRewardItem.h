#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/records/KeshGameAchi1Reward.h"
#include "game/ui/UITweenerAnimation.h"

// A window of the house: a prize on its sill, or closed shutters. The shutters open and shut by their width.
class KeshUIAchiRewardItem : public Component {
public:
    void Refresh(const KeshGameAchi1Reward& data, bool v);  // v: it was won
    void playDrawAni();
    void PlayGetRewardAni();
    void PlayRefreshAni();
    void Darken();  // no light in it

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Ref<UITweenerAnimation> animationController;
    Ref<Label> lbl_number;
    Ref<SpriteWidget> sp_icon;
    Ref<SceneObject> go_get, go_notget;  // shutters; prize and light
};
