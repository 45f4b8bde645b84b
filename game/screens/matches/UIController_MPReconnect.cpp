// What the player sees when the connection to a room is lost, and how they return to the match or leave it.

#include "engine/base/Clock.h"
#include "engine/data/Texts.h"
#include "engine/draw/Text.h"
#include "game/match/rooms/NetConnection.h"
#include "game/match/rooms/NetConnectionTester.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/DebugLog.h"
#include "game/screens/matches/MPComponent_Main.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"

void UIController_MP::OnFrame() {
    // Seconds until the waiting screen appears, and until the attempt times out.
    constexpr float WAITING_SCREEN_DELAY = 1, MAX_SECONDS = 8;
    if (b_reconnecting) {
        const float before = std::exchange(f_reconnecting, f_reconnecting + Clock::FrameTime());
        if (before < WAITING_SCREEN_DELAY && f_reconnecting >= WAITING_SCREEN_DELAY)
            uiMain()->AddViewOnTop(UIView::Logging_In, HIDE_PREVIOUS);
        if (f_reconnecting >= MAX_SECONDS) ReconnectFailed();
    }
    KeepAwake();
}

// --- dialogs

void UIController_MP::AskToReconnect(const char* told) {
    const Ref<UIController_MP> self = this;
    PopupManager::Instance->NewPopup(
        Texts::Get(told), Texts::Get("reconnect"), Texts::Get("cancel"),
        [self] {
            if (self) self->RetryReconnect();
        },
        [self] {
            if (self) self->CancelReconnect();
        });
}

void UIController_MP::Game_Lost_Connection() {
    StopRoutine("FinishMatch");  // a result that hasn't been shown yet is shown after the return
    uiMain()->AddViewOnTop(UIView::Logging_In, HIDE_PREVIOUS);
    AskToReconnect("disconnected");
}

void UIController_MP::RetryReconnect() {
    uiMain()->Back();
    Game_Reconnect(std::string(NetConnection::s_cachedRoomID));
}

void UIController_MP::CancelReconnect() {
    uiMain()->Back();
    if (m_cs) m_cs->CheckGiveUp();
    Game_ReturnMPMain();
}

// --- an attempt

void UIController_MP::Game_Reconnect(const std::string& roomID) {
    DebugLog::Log("Attempt Reconnect");
    StopRoutine("FinishMatch");
    const int attempt = ++i_attempt;
    b_reconnecting = true;
    f_reconnecting = 0;
    const auto current = [self = Ref<UIController_MP>(this), attempt](void (*answer)(UIController_MP&)) {
        return [self, attempt, answer] {
            if (self && self->i_attempt == attempt) answer(*self);
        };
    };
    // The attempt can still succeed while the "cant_reconnect" dialog is open; the dialog is then closed.
    const auto success = current([](UIController_MP& self) {
        DebugLog::Log("Attempt Reconnect Success");
        ++self.i_attempt;
        self.b_reconnecting = false;
        uiMain()->RemoveAllViews(UIView::Popup);
        uiMain()->RemoveAllViews(UIView::Logging_In);
    });
    NetConnectionTester::Instance->Net_DisconnectAndRejoin(
        roomID, success, current([](UIController_MP& self) { self.ReconnectFailed(); }),
        current([](UIController_MP& self) { self.RoomNotFound(); }));
}

void UIController_MP::ReconnectFailed() {
    if (!std::exchange(b_reconnecting, false)) return;  // the dialog is already open
    DebugLog::LogWarning("Attempt Reconnect Fail");
    AskToReconnect("cant_reconnect");
}

void UIController_MP::RoomNotFound() {
    DebugLog::LogWarning("Attempt Reconnect Fail, room not found");
    if (m_cs) m_cs->CheckGiveUp();
    Game_ReturnMPMain();
    PopupManager::Instance->NewPopup(Texts::Get("cant_reconnect"), TextAlign::Centre);
}

// --- leaving

void UIController_MP::Game_ReturnMPMain() {
    LeaveRoom();
    if (!uiMain() || !comp_main) return;
    ShowTitle(true);
    OpenMain(lastSelectedMPType == MPType::Public);
}

void UIController_MP::Game_ReturnTitle() {
    LeaveRoom();
    ShowTitle(true);
    EndMode();
}
