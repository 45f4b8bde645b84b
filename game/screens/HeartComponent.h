#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweenerAnimation.h"

// One heart in a row of remaining hearts: full, empty, or breaking.
class HeartComponent : public Component {
public:
    Ref<PictureWidget> spr_bg, spr_heart,
        spr_heart_break;           // background, full heart, broken halves
    Ref<UITweenerAnimation> anim;  // "consumeHeart"

    void SetFull() { Set(true); }
    void SetEmpty() { Set(false); }
    void PlayAnimConsume();

    void Bind(Binder& binder) override;

private:
    void Set(bool isFull);
};
