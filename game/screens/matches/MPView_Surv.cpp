#include "game/screens/matches/MPView_Surv.h"

#include "engine/data/Binder.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/matches/PlayerLook.h"
#include "game/screens/matches/Spectators.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(MPView_Surv);

namespace {
constexpr Colour IN_PLAY_COLOUR{0, 0, 0, 0}, OUT_COLOUR{0.25f, 0.25f, 0.25f, 0.5f};

bool IsOut(const PlayerState& player) { return player.b_finished && player.i_place > 1; }

}  // namespace

void MPView_Surv::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tex_char);
    FIELD(tex_skill);
    FIELD(spr_color);
    FIELD(spr_skill);
    FIELD(lbl_name);
    FIELD(anim);
    FIELD(anim_skill);
    FIELD(go_finish);
    FIELD(go_away);
    FIELD(panel_color);
    FIELD(ID);
}

void MPView_Surv::OnCreate() { ShowOut(false, false); }

void MPView_Surv::ShowOut(bool isOut, bool moves) {
    if (go_finish) go_finish->SetActive(isOut);
    if (panel_color) panel_color->SetColour(isOut ? OUT_COLOUR : IN_PLAY_COLOUR);
    const bool isNews = isOut && moves;
    if (isNews) Spectators::OnCheer(Spectators::ALL);
    if (!anim) return;
    if (isNews)
        anim->Play("GameOver");
    else
        anim->Finish("GameOver", isOut);
}

void MPView_Surv::Assign(const std::string& id, const PlayerState& player) {
    if (std::exchange(ID, id) != id) ShowOut(IsOut(player), false);
    if (const ResourceController* pictures = ResourceController::Instance) {
        if (tex_char) tex_char->SetTexture(pictures->GetCharCircleIcon(player.s_cID, player.s_sID));
        if (tex_skill) tex_skill->SetTexture(pictures->GetCharIcon(player.s_cID, player.s_sID));
    }
    const Colour seat = GameUtils::PlayerIndexToColor(player.i_index);
    if (spr_color) spr_color->SetColour(seat);
    if (spr_skill) spr_skill->SetColour(seat);
    if (lbl_name) {
        lbl_name->SetMarkup(false);
        lbl_name->SetText(PlayerLook::DisplayName(player));
    }
}

void MPView_Surv::PlayUseSkill() {
    if (anim_skill) anim_skill->Play("Start");
}

void MPView_Surv::OnFrame() {
    const GameController* session = GameController::Instance;
    const PlayerState* player = session ? session->gc_multiplayer->GetPlayerByID(ID) : nullptr;
    if (!player) return;
    const bool isOut = IsOut(*player);
    if (panel_color && isOut != (panel_color->Alpha() > 0)) ShowOut(isOut, true);
    const bool isAway = !player->b_finished && session->gc_multiplayer->IsOutOfReach(ID);
    if (go_away && go_away->IsActiveSelf() != isAway) go_away->SetActive(isAway);
}
