#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "game/match/rooms/IMatchScreens.h"
#include "game/match/rooms/MPType.h"
#include "game/records/PendingPurchase.h"
#include "game/records/ResultData.h"
#include "game/rules/SessionTypes.h"

#include <functional>
#include <string>

class ClientServerController;
class MPComponent_Char;
class MPComponent_Join;
class MPComponent_Lobby;
class MPComponent_Main;
class MPComponent_Result;
class MPComponent_Result_Char;
class MPComponent_Result_Lvl;
class MPComponent_Result_Place;
class MPComponent_Skin;
class MPComponent_Surv;
class MPComponent_Top;
class UIController;

// Controls the flow from the title screen to a match and back. It has no screen of its own: it fills each screen, then
// opens its view.
//
//   Start > MP_Main > MP_Char > MP_Skin > (MP_Join >) MP_Lobby
//   Game_mp > MP_Result_Place > MP_Result > (MP_Result_Lvl > MP_Result_Char)
//
// The screens only display and forward input. Purchases, server requests and saved choices are handled here; the screen
// is called back on success.
//
// Sources: UIController_MP.cpp (from the title to the room), ...Match (end and results), ...Reconnect (lost
// connections), ...Chars (purchases of characters and skins).
class UIController_MP : public Component, public IMatchScreens {
public:
    using Action = std::function<void()>;

    static inline Ref<UIController_MP> Instance;  // the instance of the loaded match scene

    Ref<MPComponent_Top> comp_top;
    Ref<MPComponent_Main> comp_main;
    Ref<MPComponent_Char> comp_char;
    Ref<MPComponent_Skin> comp_skin;
    Ref<MPComponent_Join> comp_join;
    Ref<MPComponent_Lobby> comp_lobby;
    Ref<MPComponent_Surv> comp_surv;
    Ref<MPComponent_Result> comp_result;
    Ref<MPComponent_Result_Place> comp_result_place;
    Ref<MPComponent_Result_Lvl> comp_result_lvl;
    Ref<MPComponent_Result_Char> comp_result_char;

    // --- selection for the next match
    std::string s_lastSelectedChar, s_lastSelectedCharSkin;
    MPType lastSelectedMPType = MPType::Public;
    ResultData lastResultData;  // result of the last match
    Ref<ClientServerController> m_cs;

    // --- to the room
    void Main_Init();  // opens multiplayer from the title; logs in first
    void Main_Init_FinishedLoading();
    void Main_ChangeName(const std::string& s, bool popup);
    void Main_Next(MPType type);
    void Main_Back();
    void Char_SelectChar(const std::string& cID);
    void Char_SkinSelect();
    void Skin_SelectSkin(const std::string& sID);
    void Skin_ToLobby(const std::string& sID);
    void Join_Confirm(const std::string& pw);
    void Lobby_Start();
    void Lobby_Cancel() override;
    void Lobby_Fail() override;
    void Lobby_NotFound();
    void Surv_Start(bool returns = false);  // starts the match, or continues it after a reconnect

    // --- end and results (UIController_MPMatch.cpp)
    void Surv_Forfeit();  // asks for confirmation, then gives up
    void Surv_Finish();
    void Surv_Finish_All();
    void ResultPlace_Next();
    void Result_ToLvl();
    void Result_VoteRematch();
    void Result_Home();
    void Result_Fail() override;
    void Result_Left(const std::vector<std::string>& names) override;
    void ResultLvl_ToChar();
    void ResultChar_WatchAds();  // doubles the reward
    void ResultChar_Replay();
    void ResultChar_Home();

    // --- lost connections (UIController_MPReconnect.cpp)
    bool b_reconnecting = false;
    float f_reconnecting = 0;  // seconds since the attempt began
    void Game_Lost_Connection() override;
    void Game_Reconnect(const std::string& roomID) override;
    void Game_ReturnMPMain();
    void Game_ReturnTitle();

    // Shows an error ("server_error") and closes the waiting screens.
    void Popup_Error(int code, const std::string& message);
    void Popup_Error_Action(int code, const std::string& message, Action ok);

    // --- purchases (UIController_MPChars.cpp); the skin functions apply to s_lastSelectedChar
    void Char_LvlUp(const std::string& cID);
    void Char_Unlock(const std::string& cID);
    void Char_RefillEnergy(const std::string& cID);
    void Char_SkillPreview(const std::string& ytID);
    void Char_SkillPreview_Close();
    void Char_GoToAppStore(const std::string& cID);
    void Skin_Buy(const std::string& sID, bool popup);
    void Skin_AD(const std::string& sID, bool popup);
    void Skin_UnlockChar(const std::string& cID);
    void Skin_RefillEnergy(const std::string& cID);
    void Skin_GoToAppStore();
    // Returns true while a server request is pending, and shows the waiting indicator again in case the player
    // dismissed it. Callers then ignore the press, so nobody pays twice or buys for the wrong character.
    bool IsRequesting();

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    using Failure = std::function<void(int code, const std::string& message)>;
    void SendRequest(const std::function<void(Action, Failure)>& request, Action success);
    // Like SendRequest, for goods that are paid with gems, which the client deducts.
    void Buy(const PendingPurchase& goods, const std::function<void(Action, Failure)>& request, Action success);
    void BuyChar(const std::string& cID, Action shown);
    void RefillForVideo(const std::string& cID, const char* event, Action shown);
    double d_requestDeadline = 0;  // deadline of the pending request, in real time; 0: none
    int i_requests = 0;            // number of requests so far, to recognise late replies

    void ListenToScreens();
    static UIController* uiMain();  // the controller of the current scene

    // --- to the room
    void Enter(bool continuesToLobby);
    void LoggedIn();
    void ContinueToLobby();  // after the lesson that came before the first match
    void OpenMain(bool isPublic);
    void OpenChar();
    void OpenLobby(const std::string& code);
    void CloseLobby();
    void SelectChar(const std::string& cID);
    void SelectSkin(const std::string& sID);
    void ReportStart();
    void OnStateChange(GameState from, GameState to);

    // --- leaving
    void LeaveRoom();
    static void ShowTitle(bool hide);
    static void EndMode();  // restores the title screen
    void Forfeit();
    Routine FinishMatch();
    void CorrectPlace(std::string uID);
    bool RaisePlace();  // pays the difference; false if the place hasn't improved
    void ClaimPlace();  // before leaving
    void SubmitResult();
    void SubmitPlace(bool hasRisen);
    void DoubleReward();

    // --- lost connections
    void RetryReconnect();
    void CancelReconnect();
    void AskToReconnect(const char* told);
    void ReconnectFailed();
    void RoomNotFound();
    void KeepAwake();

    bool b_isReported = false;  // the match has been reported to the server; never for matches without a room
    bool b_continuesToLobby = false;
    // Generation counter: replies to earlier attempts, and errors of a room that was left, are ignored.
    int i_attempt = 0;
    bool b_isDoublingPending = false;  // a video was watched, but the server hasn't doubled the reward yet
    bool b_isDoubling = false;
};
