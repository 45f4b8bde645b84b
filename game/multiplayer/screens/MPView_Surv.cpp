/*
 * Shows one participant beside his board: pictures, name, seat colour and whether he is out.
 * Assign fills it and stores the ID, by which OnFrame looks the player up anew each frame, so no
 * pointer to him is kept. ShowOut changes the look only when his state differs from what is shown.
 */
#include "game/multiplayer/screens/MPView_Surv.h"

#include "engine/data/Binder.h"
#include "game/core/GameController.h"
#include "game/data/GameUtils.h"
#include "game/multiplayer/net/GC_Multiplayer.h"
#include "game/shell/ResourceController.h"

REGISTER_COMPONENT(MPView_Surv);

namespace {
// OnFrame reads the shown state back from the alpha, so IN_PLAY has to stay at 0 and OUT above it.
constexpr Colour IN_PLAY{0, 0, 0, 0}, OUT{0.25f, 0.25f, 0.25f, 0.5f};
}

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
    FIELD(panel_color);
    FIELD(ID);
}

void MPView_Surv::OnCreate() { ShowOut(false); }

void MPView_Surv::ShowOut(bool isOut) {
    if (go_finish) go_finish->SetActive(isOut);
    if (panel_color) panel_color->SetColour(isOut ? OUT : IN_PLAY);
    if (!anim) return;
    if (isOut)
        anim->Play("GameOver", true, true);
    else
        anim->Reset("GameOver", false);
}

// Keeps at most 24 letters of UTF-8 and drops control characters, which don't count. Only bytes
// that begin a letter are counted, so "é" with its two bytes is one, and the cut falls before the
// 25th letter, never inside one.
std::string MPView_Surv::SafeName(const std::string& name) {
    constexpr int MOST = 24;
    std::string safe;
    int letters = 0;
    for (size_t i = 0; i < name.size(); ++i) {
        const auto byte = static_cast<unsigned char>(name[i]);
        const bool continues = (byte & 0xC0) == 0x80;
        if (byte < 0x20 || byte == 0x7F) continue;
        if (byte == 0xC2 && i + 1 < name.size() && static_cast<unsigned char>(name[i + 1]) < 0xA0) {
            ++i;  // controls of two bytes
            continue;
        }
        if (!continues && ++letters > MOST) break;
        safe += name[i];
    }
    return safe;
}

void MPView_Surv::Assign(const std::string& id, const PlayerState& player) {
    ID = id;
    if (const ResourceController* pictures = ResourceController::Instance) {
        if (tex_char) tex_char->SetTexture(pictures->GetCharCircleIcon(player.s_cID, player.s_sID));
        if (tex_skill) tex_skill->SetTexture(pictures->GetCharIcon(player.s_cID, player.s_sID));
    }
    const Colour seat = GameUtils::PlayerIndexToColor(player.i_index);
    if (spr_color) spr_color->SetColour(seat);
    if (spr_skill) spr_skill->SetColour(seat);
    if (lbl_name) {
        // Must come before the text, so that brackets in a name are shown as typed and not read as
        // markup.
        lbl_name->SetMarkup(false);
        lbl_name->SetText(SafeName(player.s_name));
    }
}

void MPView_Surv::PlayUseSkill() {
    if (anim_skill) anim_skill->Play("Start", true, true);
}

void MPView_Surv::OnFrame() {
    const GameController* session = GameController::Instance;
    const PlayerState* player = session ? session->gc_multiplayer->GetPlayerByID(ID) : nullptr;
    if (!player) return;
    // The winner has finished too, but with place 1 he isn't shown as out.
    const bool isOut = player->b_finished && player->i_place > 1;
    if (panel_color && isOut != (panel_color->Alpha() > 0)) ShowOut(isOut);
}
