#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

#include <string>

// Goods of one kind with their amount, in the dialog that collects all.
class MapRewardItem : public Component {
public:
    Ref<SpriteWidget> sprite_reward;
    Ref<Label> lbl_reward;
    Curve lbl_curve;  // of the leap

    void ConfigRewardItem(const std::string& text, int num, const std::string& spriteName);
    void SetNumber(int num);
    void DoJumpAnim();  // the amount doubles

    void Bind(Binder& binder) override;

private:
    int localNum = 0;
};
