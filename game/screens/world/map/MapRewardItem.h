#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

#include <string>

// One kind of reward with its amount, in the dialog that collects everything.
class MapRewardItem : public Component {
public:
    Ref<SpriteWidget> sprite_reward;
    Ref<Label> lbl_reward;
    Curve lbl_curve;  // easing of the jump

    void ConfigRewardItem(const std::string& text, int num, const std::string& spriteName);
    void SetNumber(int num);
    void DoJumpAnim();  // the amount doubles

    void Bind(Binder& binder) override;

private:
    int localNum = 0;
};
