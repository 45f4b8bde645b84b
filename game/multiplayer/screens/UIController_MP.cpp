/*
 * Keeps the last chosen character, skin and match type, which are bound by name, and collects the
 * screens of the match menus when it is enabled. The steps from choosing a name to starting in a
 * room can all be called, but they do nothing and change no state.
 */
#include "game/multiplayer/screens/UIController_MP.h"

#include "engine/data/Binder.h"
#include "game/multiplayer/screens/MPComponent_Char.h"
#include "game/multiplayer/screens/MPComponent_Skin.h"
#include "game/multiplayer/screens/MPComponent_Surv.h"
#include "game/services/ClientServerController.h"
#include "game/ui/screens/root/UIController.h"

REGISTER_COMPONENT(UIController_MP);

void UIController_MP::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(s_lastSelectedChar);
    FIELD(s_lastSelectedCharSkin);
    FIELD(lastSelectedMPType);
}

// Runs at each enabling, so the screens and the server controller are looked up again and not
// carried over from before.
void UIController_MP::OnEnable() {
    Instance = this;
    comp_char = Object().GetInChildren<MPComponent_Char>(true);
    comp_skin = Object().GetInChildren<MPComponent_Skin>(true);
    comp_surv = Object().GetInChildren<MPComponent_Surv>(true);
    m_cs = ClientServerController::Instance;
}

// Asked for at each call, so the main controller needn't exist yet when this one is enabled.
UIController* UIController_MP::uiMain() { return UIController::Instance; }

// --- to the room

void UIController_MP::Main_Init() {}
void UIController_MP::Main_Init_FinishedLoading() {}
void UIController_MP::Main_ChangeName(const std::string& /*s*/, bool /*popup*/) {}
void UIController_MP::Main_Next(MPType /*type*/) {}
void UIController_MP::Char_SelectChar(const std::string& /*cID*/) {}
void UIController_MP::Char_SkinSelect() {}
void UIController_MP::Skin_SelectSkin(const std::string& /*sID*/) {}
void UIController_MP::Skin_ToLobby(const std::string& /*sID*/) {}
void UIController_MP::Join_Confirm(const std::string& /*pw*/) {}
void UIController_MP::Lobby_Start() {}
void UIController_MP::Lobby_Cancel() {}
void UIController_MP::Lobby_Fail() {}
void UIController_MP::Lobby_NotFound() {}
void UIController_MP::Surv_Start() {}
void UIController_MP::Popup_Error(int /*code*/, const std::string& /*message*/) {}
// The action isn't run either, so a caller can't rely on it to continue.
void UIController_MP::Popup_Error_Action(int /*code*/, const std::string& /*message*/, Action /*ok*/) {}
