#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweenerAnimation.h"

struct PlayerState;

// One player's place in the lobby, either empty or with the player's character.
class MPComponent_Lobby_PlayerDisplay : public Component {
public:
    Ref<SceneObject> go_icon_empty;
    Ref<TextureWidget> tex_icon;
    Ref<SpriteWidget> spr_border;  // in the colour of the seat, like the flag
    Ref<SpriteWidget> spr_flag;
    Ref<UITweenerAnimation> anim;  // "animation_0": a player joins
    Ref<Label> lbl_name;
    Ref<SceneObject> go_name;
    bool b_empty = true;

    void Init(const PlayerState& player);
    void InitEmpty(int seat);
    void Bind(Binder& binder) override;

private:
    void SetSeatColour(int seat);
};
