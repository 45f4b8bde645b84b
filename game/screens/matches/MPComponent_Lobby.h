#pragma once

#include "game/match/rooms/MPType.h"
#include "game/screens/matches/MPComponent_Lobby_PlayerDisplay.h"
#include "game/screens/matches/MPScreen.h"

// Who is there already. It shows what the match's list of players holds, the own player in front.
class MPComponent_Lobby : public MPScreen {
public:
    static inline Event<> OnStart{"MPComponent_Lobby.OnStart"};
    static inline Event<> OnCancel{"MPComponent_Lobby.OnCancel"};

    Ref<SceneObject> go_room_no;
    Ref<Label> lbl_room_no;
    std::vector<Ref<MPComponent_Lobby_PlayerDisplay>> l_display;
    Ref<SceneObject> go_loading;         // while somebody is missing
    Ref<SceneObject> go_start, go_join;  // the buttons of a room's host, and of all others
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
