#include "game/screens/matches/MPComponent_Lobby.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnection.h"
#include "game/model/services/GameServer.h"
#include "game/screens/matches/MatchPlaza.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(MPComponent_Lobby);

namespace {

constexpr size_t SEATS = 4;

}  // namespace

void MPComponent_Lobby::Bind(Binder& binder) {
    MPScreen::Bind(binder);
    FIELD(go_room_no);
    FIELD(lbl_room_no);
    FIELD(lbl_invitation);
    FIELD(l_display);
    FIELD(go_loading);
    FIELD(go_start);
    FIELD(go_join);
    FIELD(btn_start);
    FIELD(btn_cancel);
    FIELD(btn_join_cancel);
}

void MPComponent_Lobby::addListeners() {
    MPScreen::addListeners();
    Listen(GC::GC_Multiplayer::OnSyncMetaData, &MPComponent_Lobby::OnSyncMetaData);
}

void MPComponent_Lobby::OnSyncMetaData() {
    if (isShowing()) Refresh();
}

void MPComponent_Lobby::Init(MPType type, const std::string& /*cID*/, const std::string& /*sID*/,
                             const std::string& roomNumber) {
    m_type = type;
    ShowRoom(type == MPType::Join ? roomNumber : std::string());
    for (const auto& display : l_display) display->b_empty = true;

    const auto cancel = [] { OnCancel(); };
    Set(btn_start, CONFIRM_SOUND, [] {
        if (!Match().l_players.empty()) OnStart();
    });
    Set(btn_cancel, CANCEL_SOUND, cancel);
    Set(btn_join_cancel, CANCEL_SOUND, cancel);
    Refresh();
    m_keys.Refill({btn_join_cancel, btn_cancel}, KeyboardMatrix::Horizontal(), m_keys.i_selected);
    m_keys.Add(btn_start, KeyboardMatrix::Horizontal().SetPriority(1));
}

void MPComponent_Lobby::ShowRoom(const std::string& number) {
    go_room_no->SetActive(!number.empty());
    lbl_room_no->SetText(Format::Text(Texts::Get("Room # {0}"), number));
    lbl_invitation->SetText(Texts::Get(GameServer::IsOwn() ? "mp_invite_near" : "mp_invite"));
}

// A guest becomes the host when the previous host leaves or loses the connection.
void MPComponent_Lobby::ShowButtons() {
    const NetConnection* room = NetConnection::Instance;
    const bool isInRoom = room && room->b_joinedRoom();
    const bool isHost = m_type != MPType::Public && (isInRoom ? room->b_isHost() : m_type == MPType::Host);
    go_start->SetActive(isHost);
    go_join->SetActive(!isHost);
    const size_t players = Match().l_players.size();
    btn_start->SetPressable(players > 0 && players < SEATS);  // a full room starts by itself
}

void MPComponent_Lobby::Refresh() {
    const NetConnection* room = NetConnection::Instance;
    if (m_type == MPType::Host && room && room->b_joinedRoom()) ShowRoom(NetConnection::s_cachedRoomID);
    ShowButtons();

    const PlayerState* self = Match().selfPlayer();
    for (int place = 0; place < static_cast<int>(l_display.size()); ++place) {
        MPComponent_Lobby_PlayerDisplay& display = *l_display[static_cast<size_t>(place)];
        const int seat = self ? (place + self->i_index - 1) % static_cast<int>(SEATS) + 1 : place + 1;
        const PlayerState* player = self ? Match().GetPlayerByIndex(seat) : nullptr;
        if (player)
            display.Init(*player);
        else
            display.InitEmpty(seat);
    }
}

void MPComponent_Lobby::OnFrame() {
    MPScreen::OnFrame();
    if (!isShowing()) return;
    const bool isFull = Match().l_players.size() >= SEATS;
    go_loading->SetActive(!isFull);
    lbl_invitation->Object().SetActive(!isFull);
    if (MatchPlaza::Instance) MatchPlaza::Instance->Light(isFull);
}

void MPComponent_Lobby::OnBack() { OnCancel(); }
