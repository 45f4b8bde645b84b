#include "game/screens/matches/MPComponent_Result_PlayerDisplay.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameUtils.h"
#include "game/records/PlayerState.h"
#include "game/screens/matches/PlayerLook.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(MPComponent_Result_PlayerDisplay);

void MPComponent_Result_PlayerDisplay::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl_place);
    FIELD(tex_icon);
    FIELD(spr_border);
    FIELD(lbl_name);
    FIELD(go_reward);
    FIELD(lbl_reward);
    FIELD(go_own);
    FIELD(anim);
}

void MPComponent_Result_PlayerDisplay::Init(int place, const PlayerState& player, bool showReward, int reward) {
    lbl_place->SetText(Format::Number(place, "N0") + ". ");
    PlayerLook::ShowIcon(*tex_icon, player.s_cID, player.s_sID);
    spr_border->SetColour(GameUtils::PlayerIndexToColor(player.i_index));
    lbl_name->SetText(PlayerLook::DisplayName(player));
    go_own->SetActive(GameController::Instance->gc_multiplayer->IsSelf(player.s_uID));
    go_reward->SetActive(showReward);
    if (showReward) lbl_reward->SetText(Format::Text(Texts::Get("+ {0} MP exp"), reward));
}
