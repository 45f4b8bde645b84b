/*
 * Lets the player look through the characters and enter a public match. OnBeginShow wires the row
 * of buttons, each with its position in OlderCharacters, and makes a first selection; Select then
 * updates marks, texts and figure together. PlayPublic doesn't read that selection but takes
 * character and skin from PlayerData.
 */
#include "game/older/screens/MPComponent_Start.h"

#include "engine/base/Log.h"
#include "game/match/rooms/NetConnectionTester.h"
#include "game/model/player/PlayerData.h"
#include "game/older/screens/OlderCharacters.h"
#include "game/older/screens/ScenePart.h"
#include "game/records/Chars.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(MPComponent_Start);

void MPComponent_Start::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_public, PART);
    FIELD(btn_back, PART);
    FIELD(btn_name, PART);
    FIELD(l_desc, PART);
    FIELD(l_btns, PART);
    FIELD(l_selected, PART);
    FIELD(l_tex, PART);
    FIELD(tex_char, PART);
    FIELD(twn_char, PART);
    FIELD(lbl_char_desc, PART);
    FIELD(input_name, PART);
    // Makes Select callable by its name from bound data, so renaming the string breaks such calls.
    binder.Method("Select", this, &MPComponent_Start::Select);
}

void MPComponent_Start::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    btn_public->SetCallback(&MPComponent_Start::PlayPublic);
    btn_back->SetCallback([] { UIController::Instance->Title_ReturnMP(); });
    for (size_t i = 0; i < l_btns.size(); ++i) {
        l_btns[i]->SetCallback([this, i] { Select(OlderCharacters::IDOf(i), true); });
        OlderCharacters::ShowPortrait(*l_tex[i], OlderCharacters::IDOf(i));
    }
    const UIController_MP* menus = UIController_MP::Instance;
    const std::string last = menus ? menus->s_lastSelectedChar : "";
    // The remembered character may be empty or not part of this row, in which case no mark or
    // description would be lit. It isn't animated, as nobody has chosen anything yet.
    Select(OlderCharacters::IsKnown(last) ? last : Chars::hathren, false);  // there must always be a selection
    input_name->SetText(PlayerData::Instance().s_name);
    btn_name->SetCallback([this] { input_name->SetFocused(true); });
    m_keys.Refill({btn_back, btn_public}, KeyboardMatrix::Horizontal());
}

void MPComponent_Start::OnFinishShow() { GenericMenuViewComponent::OnFinishShow(); }

void MPComponent_Start::OnBack() { UIController::Instance->Title_ReturnMP(); }

// Uses the current skin: the room needs to know the player's character.
void MPComponent_Start::PlayPublic() {
    const Ref<NetConnectionTester>& rooms = NetConnectionTester::Instance;
    // Without the tester no search is started, so the player stays on this screen.
    if (!Ensure(rooms, "older matches: the scene of matches isn't there")) return;
    const PlayerData& player = PlayerData::Instance();
    // Character and skin count only as a pair. With a character but no skin, both defaults are
    // used, so that a skin never meets a character it wasn't stored with.
    const bool isDressed = !player.s_cID.empty() && !player.s_csID.empty();
    rooms->Net_Public(isDressed ? player.s_cID : Chars::hathren, isDressed ? player.s_csID : "s1_1", {});
    UIController::Instance->MP_StartSearch();
}

void MPComponent_Start::Select(const std::string& cID, bool animated) {
    // Compares every position, so the previous mark goes out in the same pass; an unknown ID puts
    // out all of them.
    for (size_t i = 0; i < l_selected.size(); ++i) l_selected[i]->SetActive(OlderCharacters::IDOf(i) == cID);
    lbl_char_desc->SetText(OlderCharacters::Describe(cID));
    if (animated) {
        // Back to the start first, so that choosing again during or after the animation plays it
        // in full.
        twn_char->ResetToBeginning();
        twn_char->PlayForward();
    }
    OlderCharacters::ShowFigure(*tex_char, cID);
    for (size_t i = 0; i < l_desc.size(); ++i) l_desc[i]->SetActive(OlderCharacters::IDOf(i) == cID);
}
