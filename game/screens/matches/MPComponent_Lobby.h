#pragma once

#include "game/match/rooms/MPType.h"
#include "game/screens/matches/MPComponent_Lobby_PlayerDisplay.h"
#include "game/screens/matches/MPScreen.h"

// The waiting room before a match. Shows the players of the match, with the local player first.
class MPComponent_Lobby : public MPScreen {
public:
    static inline Event<> OnStart{"MPComponent_Lobby.OnStart"};
    static inline Event<> OnCancel{"MPComponent_Lobby.OnCancel"};

    Ref<SceneObject> go_room_no;
    Ref<Label> lbl_room_no, lbl_invitation;
    std::vector<Ref<MPComponent_Lobby_PlayerDisplay>> l_display;
    Ref<SceneObject> go_loading;         // shown while players are missing
    Ref<SceneObject> go_start, go_join;  // buttons for the host, and for everybody else
    Ref<GenericMenuViewBtn> btn_start, btn_cancel, btn_join_cancel;

    void Init(MPType type, const std::string& cID, const std::string& sID, const std::string& roomNumber);

    void addListeners() override;
    void OnBack() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void OnSyncMetaData();
    void Refresh();
    void ShowRoom(const std::string& number);
    void ShowButtons();

    MPType m_type = MPType::Public;
};
