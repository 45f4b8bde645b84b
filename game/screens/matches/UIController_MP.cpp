#include "game/screens/matches/UIController_MP.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/Text.h"
#include "engine/platform/Platform.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnection.h"
#include "game/match/rooms/NetConnectionTester.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/GameServer.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"
#include "game/records/Chars.h"
#include "game/records/NameValidation.h"
#include "game/rules/GameUtilsBase.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopComponent.h"
#include "game/screens/matches/MPComponent_Char.h"
#include "game/screens/matches/MPComponent_Join.h"
#include "game/screens/matches/MPComponent_Lobby.h"
#include "game/screens/matches/MPComponent_Main.h"
#include "game/screens/matches/MPComponent_Result.h"
#include "game/screens/matches/MPComponent_Result_Char.h"
#include "game/screens/matches/MPComponent_Result_Lvl.h"
#include "game/screens/matches/MPComponent_Result_Place.h"
#include "game/screens/matches/MPComponent_Skin.h"
#include "game/screens/matches/MPComponent_Surv.h"
#include "game/screens/matches/MPComponent_Top.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(UIController_MP);

namespace {

constexpr const char *CHOSEN_CHARACTER_KEY = "s_lastSelectedChar", *CHOSEN_SKIN_KEY = "s_lastSelectedCharSkin";

void ShowMessage(const char* key) { PopupManager::Instance->NewPopup(Texts::Get(key), TextAlign::Centre); }

}  // namespace

void UIController_MP::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(s_lastSelectedChar);
    FIELD(s_lastSelectedCharSkin);
    FIELD(lastSelectedMPType);
    FIELD(b_reconnecting);
    FIELD(f_reconnecting);
    binder.Method("Main_Init", this, &UIController_MP::Main_Init);
    binder.Method("Main_Init_FinishedLoading", this, &UIController_MP::Main_Init_FinishedLoading);
    binder.Method("Main_Next", this, &UIController_MP::Main_Next);
    binder.Method("Char_SkinSelect", this, &UIController_MP::Char_SkinSelect);
    binder.Method("Char_Unlock", this, &UIController_MP::Char_Unlock);
    binder.Method("Char_SkillPreview", this, &UIController_MP::Char_SkillPreview);
    binder.Method("Skin_ToLobby", this, &UIController_MP::Skin_ToLobby);
    binder.Method("Join_Confirm", this, &UIController_MP::Join_Confirm);
    binder.Method("Lobby_Start", this, &UIController_MP::Lobby_Start);
    binder.Method("Lobby_Cancel", this, &UIController_MP::Lobby_Cancel);
    binder.Method("Surv_Forfeit", this, &UIController_MP::Surv_Forfeit);
}

void UIController_MP::OnEnable() {
    Instance = this;
    const SceneObject& screens = Object();
    comp_top = screens.GetInChildren<MPComponent_Top>(true);
    comp_main = screens.GetInChildren<MPComponent_Main>(true);
    comp_char = screens.GetInChildren<MPComponent_Char>(true);
    comp_skin = screens.GetInChildren<MPComponent_Skin>(true);
    comp_join = screens.GetInChildren<MPComponent_Join>(true);
    comp_lobby = screens.GetInChildren<MPComponent_Lobby>(true);
    comp_surv = screens.GetInChildren<MPComponent_Surv>(true);
    comp_result = screens.GetInChildren<MPComponent_Result>(true);
    comp_result_place = screens.GetInChildren<MPComponent_Result_Place>(true);
    comp_result_lvl = screens.GetInChildren<MPComponent_Result_Lvl>(true);
    comp_result_char = screens.GetInChildren<MPComponent_Result_Char>(true);
    m_cs = ClientServerController::Instance;
    Listen(UIController_Global::OnOpenMultiplayer, &UIController_MP::Main_Init);
    Listen(GameController::OnStateChange, &UIController_MP::OnStateChange);
    Listen(GC::GC_Multiplayer::OnSelfFinish, &UIController_MP::Surv_Finish);
    Listen(GC::GC_Multiplayer::OnAllFinish, &UIController_MP::Surv_Finish_All);
    Listen(GC::GC_Multiplayer::OnFinish, &UIController_MP::CorrectPlace);
    Listen(ClientServerController::OnReset, &UIController_MP::Game_ReturnTitle);
    Listen(ClientServerController::OnResetFailed, &UIController_MP::Popup_Error);
    ListenToScreens();
}

void UIController_MP::ListenToScreens() {
    Listen(MPComponent_Main::OnNext, &UIController_MP::Main_Next);
    Listen(MPComponent_Main::OnLeave, &UIController_MP::Main_Back);
    Listen(MPComponent_Main::OnChangeName, &UIController_MP::Main_ChangeName);
    Listen(MPComponent_Join::OnConfirm, &UIController_MP::Join_Confirm);
    Listen(MPComponent_Lobby::OnStart, &UIController_MP::Lobby_Start);
    Listen(MPComponent_Lobby::OnCancel, &UIController_MP::Lobby_Cancel);
    Listen(MPComponent_Surv::OnForfeit, &UIController_MP::Surv_Forfeit);
    Listen(MPComponent_Result_Place::OnNext, &UIController_MP::ResultPlace_Next);
    Listen(MPComponent_Result::OnHome, &UIController_MP::Result_Home);
    Listen(MPComponent_Result::OnVoteRematch, &UIController_MP::Result_VoteRematch);
    Listen(MPComponent_Result::OnNext, &UIController_MP::Result_ToLvl);
    Listen(MPComponent_Result_Lvl::OnNext, &UIController_MP::ResultLvl_ToChar);
    Listen(MPComponent_Result_Char::OnReplay, &UIController_MP::ResultChar_Replay);
    Listen(MPComponent_Result_Char::OnHome, &UIController_MP::ResultChar_Home);
    Listen(MPComponent_Result_Char::OnWatchAds, &UIController_MP::ResultChar_WatchAds);
}

void UIController_MP::OnDisable() { Platform::KeepAwake(false); }

UIController* UIController_MP::uiMain() { return UIController::Instance; }

// --- from the title

void UIController_MP::Main_Init() {
    const bool continuesToLobby = std::exchange(b_continuesToLobby, false);
    UIController_Global::Instance->WithConnection([self = Ref<UIController_MP>(this), continuesToLobby] {
        if (self) self->Enter(continuesToLobby);
    });
}

void UIController_MP::Enter(bool continuesToLobby) {
    const GameSettings& settings = GameSettings::Instance();
    const std::string& version = PlatformSettings::GetCurrentPlatformInfo()->version;
    if (!GameUtils::CheckVersion(version, settings.s_mp_min_ver_Android, settings.s_mp_min_ver_iOS)) {
        AnalyticsController::LogEvent("game_mp_mode_ask_update");
        return PopupManager::Instance->NewRequireUpdatePopup();
    }
    AnalyticsController::LogEvent("game_mp_mode");
    // Resets a session that has just been loaded. Doing this later would remove the multiplayer screens.
    uiMain()->RunWithoutTitleAd([] { GameController::Instance->ChangeState(GameState::Start); });
    uiMain()->RemoveAllViews();
    uiMain()->ViewToStart(false);
    if (!m_cs || !m_cs->NeedsLogin()) {
        LoggedIn();
        if (continuesToLobby) ContinueToLobby();
        return;
    }

    uiMain()->AddViewOnTop(UIView::Logging_In, HIDE_PREVIOUS);
    const Ref<UIController_MP> self = this;
    m_cs->Login(
        [self] {
            if (!self || !uiMain() || uiMain()->currentViewEnum() != UIView::Logging_In) return;
            uiMain()->RemoveAllViews(UIView::Logging_In);
            uiMain()->viewController->SetSimultaneousTweeningForNextUpdate();
            self->LoggedIn();
        },
        [self](int code, const std::string& message) {
            if (self) self->Popup_Error(code, message);
        });
}

void UIController_MP::Main_Init_FinishedLoading() { LoggedIn(); }

void UIController_MP::LoggedIn() {
    const PlayerData& player = PlayerData::Instance();
    s_lastSelectedChar = player.s_cID;
    s_lastSelectedCharSkin = player.s_csID;
    OpenMain(true);
}

void UIController_MP::ContinueToLobby() {
    OpenChar();
    Char_SkinSelect();
    Skin_ToLobby(std::string(s_lastSelectedCharSkin));
    AudioController::FadeInMusic(AudioSet::getBGM("menu"));  // usually started by the screens that were skipped
}

void UIController_MP::OpenMain(bool isPublic) {
    comp_main->Init(isPublic);
    uiMain()->AddViewOnTop(UIView::MP_Main, HIDE_PREVIOUS);
}

void UIController_MP::Main_ChangeName(const std::string& s, bool popup) {
    if (!Tarvik::Utils::NameValidation(s)) {
        if (popup) ShowMessage("invalid_name");
        return;
    }
    AnalyticsController::LogEvent("mp_clicked_change_name");
    PlayerData::Instance().s_name = s;
    PlayerData::Instance().b_hasEnteredName = true;
    PlayerData::SaveAndWrite();
    if (m_cs) m_cs->SetName(s);
}

// --- character and skin

// Owned characters are also saved in the player's data, so that the next visit starts with the same one.
void UIController_MP::SelectChar(const std::string& cID) {
    s_lastSelectedChar = cID;
    Preferences::SetText(CHOSEN_CHARACTER_KEY, cID);
    if (GameUtils::IsCharLocked(cID)) return;
    PlayerData::Instance().s_cID = cID;
    PlayerData::SaveAndWrite();
}

void UIController_MP::SelectSkin(const std::string& sID) {
    s_lastSelectedCharSkin = sID;
    Preferences::SetText(CHOSEN_SKIN_KEY, sID);
    if (GameUtils::IsCharLocked(s_lastSelectedChar)) return;
    PlayerData::Instance().s_csID = sID;
    PlayerData::SaveAndWrite();
}

void UIController_MP::Main_Next(MPType type) {
    if (s_lastSelectedChar.empty() || GameUtils::IsCharLocked(s_lastSelectedChar)) {
        SelectChar(Chars::hathren);
        SelectSkin(GameUtils::DefaultSkin(Chars::hathren));
    }
    lastSelectedMPType = type;
    if (!Preferences::Has("tut_mp_char_done")) s_lastSelectedChar = Chars::hathren;
    uiMain()->viewController->SetSimultaneousTweeningForNextUpdate();
    OpenChar();
}

void UIController_MP::OpenChar() {
    if (s_lastSelectedChar.empty()) {  // returning from a match that was started before the game was restarted
        SelectChar(Chars::hathren);
        SelectSkin(GameUtils::DefaultSkin(Chars::hathren));
    }
    comp_char->Init(s_lastSelectedChar);
    uiMain()->AddViewOnTop(UIView::MP_Char, HIDE_PREVIOUS);
}

void UIController_MP::Char_SelectChar(const std::string& cID) { SelectChar(cID); }

void UIController_MP::Char_SkinSelect() {
    const PlayerData& player = PlayerData::Instance();
    if (GameUtils::IsCharLocked(s_lastSelectedChar) ||
        player.IsCharSkinLocked(s_lastSelectedChar, s_lastSelectedCharSkin)) {
        SelectSkin(GameUtils::DefaultSkin(s_lastSelectedChar));
    }
    comp_skin->Init(lastSelectedMPType, s_lastSelectedChar, s_lastSelectedCharSkin);
    uiMain()->viewController->SetSimultaneousTweeningForNextUpdate();
    uiMain()->AddViewOnTop(UIView::MP_Skin, HIDE_PREVIOUS);
}

void UIController_MP::Skin_SelectSkin(const std::string& sID) {
    if (!PlayerData::Instance().IsCharSkinLocked(s_lastSelectedChar, sID)) SelectSkin(sID);
}

// --- to the room

void UIController_MP::Skin_ToLobby(const std::string& sID) {
    PlayerData& player = PlayerData::Instance();
    NetConnectionTester* net = NetConnectionTester::Instance;
    if (!Ensure(!GameUtils::IsCharLocked(s_lastSelectedChar), "char is locked")) return;
    if (!Ensure(net && comp_join && comp_lobby, "match: can't open the lobby, a screen or the connection is missing"))
        return;

    if (player.IsCharSkinLocked(s_lastSelectedChar, sID)) {
        const PriceData price = PriceController::GetCharSkinPrice(s_lastSelectedChar, sID);
        if (price.type != PriceType::AD) return comp_skin->RefuseSkin();
        const auto watch = [this, sID] {
            uiMain()->RemoveViewOnTop();
            Skin_AD(sID, true);
        };
        const auto goWithout = [this] {
            uiMain()->RemoveViewOnTop();
            Skin_ToLobby(std::string(s_lastSelectedCharSkin));
        };
        return PopupManager::Instance->NewSADPopup(price.i_adCount - player.GetCurrentAdCount(price.s_adKey), watch,
                                                   goWithout);
    }
    const CharData* character = player.GetCharData(s_lastSelectedChar);
    if (!Ensure(character, "match: can't open the lobby, the player doesn't own the character '{}'",
                s_lastSelectedChar))
        return;

    const auto goAgain = [self = Ref<UIController_MP>(this)] {
        if (!self) return;
        self->b_continuesToLobby = true;
        uiMain()->RunWithoutTitleAd([] { uiMain()->Game_ReturnAfterTutorial(); });
        uiMain()->RemoveAllViews();  // otherwise the title would be seen until the scene of matches opens the lobby
        UIController_Global::Instance->OpenSurivalMode = true;
        UIController_Global::Instance->SwitchMP();
    };
    if (UIController_Global::Instance && UIController_Global::Instance->StartTutorialIfNeeded(goAgain)) return;

    const auto fail = [self = Ref<UIController_MP>(this)] {
        if (self) self->Lobby_Fail();
    };
    switch (lastSelectedMPType) {
        case MPType::Join: comp_join->Init(); return uiMain()->AddViewOnTop(UIView::MP_Join);
        case MPType::Public:
            if (character->i_energyLeft < 1) return ShowMessage("no_energy");
            net->Net_Public(s_lastSelectedChar, s_lastSelectedCharSkin, fail);
            break;
        case MPType::Host: net->Net_PrivateHost(s_lastSelectedChar, s_lastSelectedCharSkin, fail); break;
    }
    OpenLobby({});
}

void UIController_MP::OpenLobby(const std::string& code) {
    comp_lobby->Init(lastSelectedMPType, s_lastSelectedChar, s_lastSelectedCharSkin, code);
    uiMain()->viewController->SetSimultaneousTweeningForNextUpdate();
    uiMain()->AddViewOnTop(UIView::MP_Lobby, HIDE_PREVIOUS);
}

void UIController_MP::Join_Confirm(const std::string& pw) {
    const auto tell = [self = Ref<UIController_MP>(this)](void (UIController_MP::*answer)()) {
        return [self, answer] {
            if (self) (self->*answer)();
        };
    };
    NetConnectionTester::Instance->Net_PrivateJoin(pw, s_lastSelectedChar, s_lastSelectedCharSkin,
                                                   tell(&UIController_MP::Lobby_Fail),
                                                   tell(&UIController_MP::Lobby_NotFound));
    uiMain()->RemoveAllViews(UIView::MP_Join);
    OpenLobby(pw);
}

void UIController_MP::Lobby_Start() { NetConnectionTester::Instance->Net_PsuedoStart(); }

void UIController_MP::Lobby_Cancel() {
    CloseLobby();
    uiMain()->RemoveAllViews(UIView::Game_mp);
}

void UIController_MP::Lobby_Fail() {
    CloseLobby();
    ShowMessage("connection_error");
}

// Then shows the number again, because often only one digit is wrong.
void UIController_MP::Lobby_NotFound() {
    CloseLobby();
    PopupManager::Instance->NewPopup(Texts::Get(GameServer::IsOwn() ? "room_not_near" : "room_not_found"), [] {
        uiMain()->RemoveViewOnTop();
        uiMain()->AddViewOnTop(UIView::MP_Join);
    });
}

void UIController_MP::CloseLobby() {
    LeaveRoom();
    uiMain()->viewController->SetSimultaneousTweeningForNextUpdate();
    uiMain()->RemoveAllViews(UIView::MP_Lobby);
}

void UIController_MP::LeaveRoom() {
    ++i_attempt;
    b_reconnecting = false;
    if (lastSelectedMPType == MPType::Public) ClaimPlace();
    if (NetConnectionTester::Instance) NetConnectionTester::Instance->Net_Disconnect();
}

// --- the match

// UIController handles this event first and has closed the previous screens by now.
void UIController_MP::OnStateChange(GameState from, GameState to) {
    if (to == GameState::Playing) Surv_Start(from == GameState::Paused);
}

void UIController_MP::ReportStart() {
    const GC::GC_Multiplayer& match = *GameController::Instance->gc_multiplayer;
    const auto humans = std::ranges::count_if(match.l_players, [](const auto& player) { return !player->b_AI; });
    switch (lastSelectedMPType) {
        case MPType::Host:
            AnalyticsController::LogEvent("mp_host_game");
            AnalyticsController::LogEvent(fmt::format("mp_host_game{}", humans));
            break;
        case MPType::Join: AnalyticsController::LogEvent("mp_join_game"); break;
        case MPType::Public:
            if (!Ensure(match.selfPlayer(), "match: start not reported, the local player isn't in the match")) return;
            b_isReported = m_cs && !NetConnection::s_cachedRoomID.empty();
            if (b_isReported) m_cs->StartBattle(NetConnection::s_cachedRoomID, match.selfPlayer()->s_cID);
            AnalyticsController::LogEvent("mp_started_game");
            AnalyticsController::LogEvent(fmt::format("mp_started_game_{}", humans));
            break;
    }
}

void UIController_MP::Surv_Start(bool returns) {
    if (!Ensure(GameController::Instance, "match: not started, there is no game session")) return;
    if (GameController::Instance->m_mode != GameMode::Survival) return;
    if (!returns) ReportStart();
    uiMain()->RemoveAllViews(UIView::MP_Lobby);
    uiMain()->RemoveAllViews(UIView::MP_Result);
    if (!Ensure(comp_surv, "UIController_MP.Surv_Start comp_surv == null")) return;
    comp_surv->Reset();
    comp_surv->SyncViewsFromMeta();
    if (GameComponent* around = GameComponent::Instance) around->InitForMatch();
    if (TopComponent* top = TopComponent::Instance; top && top->btn_home) {
        top->btn_home->SetCallback([self = Ref<UIController_MP>(this)] {
            if (!self) return;
            // The same button is visible on the place screen; by then the result has been saved.
            uiMain()->currentViewEnum() == UIView::MP_Result_Place ? self->Result_Home() : self->Surv_Forfeit();
        });
    }
    uiMain()->AddViewOnTop(UIView::Game_mp, HIDE_PREVIOUS);
}

// --- errors

void UIController_MP::Popup_Error(int code, const std::string& message) { Popup_Error_Action(code, message, {}); }

void UIController_MP::Popup_Error_Action(int code, const std::string& message, Action ok) {
    if (!uiMain() || !PopupManager::Instance) return;  // a reply can arrive while the scene is changing
    if (!Object().IsActiveInHierarchy()) return;       // or when the player has left: a classic game may be running
    uiMain()->RemoveAllViews(UIView::Connecting);
    uiMain()->RemoveAllViews(UIView::Logging_In);
    std::string plain = message;  // server messages must not contain colour markup
    std::ranges::replace(plain, '[', '(');
    std::ranges::replace(plain, ']', ')');
    PopupManager::Instance->NewPopup(Format::Text(Texts::Get("server_error"), code, plain), std::move(ok));
}

// --- each frame

void UIController_MP::KeepAwake() {
    if (!uiMain() || uiMain()->currentView().empty()) return;
    const UIView view = uiMain()->currentViewEnum();
    Platform::KeepAwake(view == UIView::Game_mp || view == UIView::MP_Lobby || view == UIView::Logging_In);
}
