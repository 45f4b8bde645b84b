#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/records/KeshGameAchi1Reward.h"
#include "game/ui/UITweenerAnimation.h"

// A window of the house: open with a prize, or closed. The shutters are animated by their width.
class KeshUIAchiRewardItem : public Component {
public:
    void Refresh(const KeshGameAchi1Reward& data, bool v);  // v: the prize was won
    void playDrawAni();
    void PlayGetRewardAni();
    void PlayRefreshAni();
    void Darken();  // switches its light off

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Ref<UITweenerAnimation> animationController;
    Ref<Label> lbl_number;
    Ref<SpriteWidget> sp_icon;
    Ref<SceneObject> go_get, go_notget;  // go_get: closed shutters; go_notget: prize and light
};
