#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <map>

struct PlayerState;

// The character selection with a countdown. The choice isn't sent to the other players.
class SelectCharComponent : public GenericMenuViewComponent {
public:
    std::vector<Ref<GenericMenuViewBtn>> l_btns;  // by position in the row, like the next two
    std::vector<Ref<SceneObject>> l_selected;
    std::vector<Ref<TextureWidget>> l_tex;
    std::vector<Ref<SceneObject>> l_scale;  // by seat, like the following lists
    std::vector<Ref<TextureWidget>> l_chars, l_char_colors;
    std::vector<Ref<UITweener>> l_twns;
    std::vector<Ref<Label>> l_initials;  // for characters without a picture
    Ref<Label> lbl_desc;
    Ref<Drawable> spr_color;  // colour of the player's seat
    Ref<Label> lbl_timer;
    Ref<UITweenerAnimation> anim_cd;  // "Countdown"
    int i_cd = 0;
    std::map<std::string, std::string> d_ID2cID;

    void Select(bool isOwn, int seat, const std::string& cID, bool animated);

    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void ShowSeats();
    void UpdatePlayers();
    void Choose(size_t slot);
};
