#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweenerAnimation.h"

struct PlayerState;

// A plot of the square, and who stands on it.
class MPComponent_Lobby_PlayerDisplay : public Component {
public:
    Ref<SceneObject> go_icon_empty;
    Ref<TextureWidget> tex_icon;
    Ref<SpriteWidget> spr_border;  // in the seat's colour, as the flag and the dust
    Ref<SpriteWidget> spr_flag;
    Ref<UITweenerAnimation> anim;  // "animation_0": somebody drops in
    Ref<Label> lbl_name;
    Ref<SceneObject> go_name;
    bool b_empty = true;

    void Init(const PlayerState& player);
    void InitEmpty(int seat);
    void Bind(Binder& binder) override;

private:
    void Colour(int seat);
};
