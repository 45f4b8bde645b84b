#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/UITweenerAnimation.h"

struct PlayerState;

// The seat of one player at the table: his picture in his colour, his name, and whether he is out.
class MPView_Surv : public Component {
public:
    Ref<TextureWidget> tex_char, tex_skill;
    Ref<SpriteWidget> spr_color, spr_skill;
    Ref<Label> lbl_name;
    Ref<UITweenerAnimation> anim;        // "GameOver"
    Ref<UITweenerAnimation> anim_skill;  // "Start"
    Ref<SceneObject> go_finish;          // the flag of who is out
    Ref<Widget> panel_color;             // greys him then
    std::string ID;                      // the player's

    void Assign(const std::string& id, const PlayerState& player);
    void PlayUseSkill();

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowOut(bool isOut, bool moves);
};
