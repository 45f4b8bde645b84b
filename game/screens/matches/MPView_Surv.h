#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweenerAnimation.h"

struct PlayerState;

// A player's seat at the table: their character on the colour of the seat, their name, and whether they are out or
// can't be reached.
class MPView_Surv : public Component {
public:
    Ref<TextureWidget> tex_char, tex_skill;
    Ref<SpriteWidget> spr_color, spr_skill;
    Ref<Label> lbl_name;
    Ref<UITweenerAnimation> anim;        // animation set "GameOver"
    Ref<UITweenerAnimation> anim_skill;  // animation set "Start"
    Ref<SceneObject> go_finish;          // the flag of a player who is out
    Ref<SceneObject> go_away;            // the badge of a player who can't be reached: their board stands still
    Ref<Widget> panel_color;             // greys the seat out when the player is out
    std::string ID;                      // the player's id

    void Assign(const std::string& id, const PlayerState& player);
    void PlayUseSkill();

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowOut(bool isOut, bool moves);
};
