#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweenerAnimation.h"

struct PlayerState;

// One row of the ranking.
class MPComponent_Result_PlayerDisplay : public Component {
public:
    Ref<Label> lbl_place;
    Ref<TextureWidget> tex_icon;
    Ref<SpriteWidget> spr_border;
    Ref<Label> lbl_name;
    Ref<SceneObject> go_reward;
    Ref<Label> lbl_reward;
    Ref<SceneObject> go_own;       // marks the local player
    Ref<UITweenerAnimation> anim;  // animation sets "Show", "ShowReward"

    void Init(int place, const PlayerState& player, bool showReward, int reward);
    void Bind(Binder& binder) override;
};
