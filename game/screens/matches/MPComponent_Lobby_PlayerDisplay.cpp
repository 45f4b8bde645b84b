#include "game/screens/matches/MPComponent_Lobby_PlayerDisplay.h"

#include "engine/data/Binder.h"
#include "game/model/player/GameUtils.h"
#include "game/records/PlayerState.h"
#include "game/screens/matches/PlayerLook.h"

REGISTER_COMPONENT(MPComponent_Lobby_PlayerDisplay);

void MPComponent_Lobby_PlayerDisplay::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_icon_empty);
    FIELD(tex_icon);
    FIELD(spr_border);
    FIELD(spr_flag);
    FIELD(anim);
    FIELD(lbl_name);
    FIELD(go_name);
    FIELD(b_empty);
}

void MPComponent_Lobby_PlayerDisplay::SetSeatColour(int seat) {
    const ::Colour colour = GameUtils::PlayerIndexToColor(seat);
    spr_border->SetColour(colour);
    spr_flag->SetColour(colour);
}

void MPComponent_Lobby_PlayerDisplay::Init(const PlayerState& player) {
    tex_icon->Object().SetActive(true);
    go_icon_empty->SetActive(false);
    PlayerLook::ShowIcon(*tex_icon, player.s_cID, player.s_sID);
    SetSeatColour(player.i_index);
    lbl_name->SetText(PlayerLook::DisplayName(player));
    go_name->SetActive(true);
    if (std::exchange(b_empty, false)) anim->Play("animation_0");
}

void MPComponent_Lobby_PlayerDisplay::InitEmpty(int seat) {
    tex_icon->Object().SetActive(false);
    go_icon_empty->SetActive(true);
    SetSeatColour(seat);
    lbl_name->SetText({});
    go_name->SetActive(false);
    b_empty = true;
}
