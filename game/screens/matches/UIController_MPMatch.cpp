// How a match ends or is left, and the result screens.

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/Text.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnection.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/VantorController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/economy/EnergyController.h"
#include "game/screens/matches/MPComponent_Char.h"
#include "game/screens/matches/MPComponent_Main.h"
#include "game/screens/matches/MPComponent_Result.h"
#include "game/screens/matches/MPComponent_Result_Char.h"
#include "game/screens/matches/MPComponent_Result_Lvl.h"
#include "game/screens/matches/MPComponent_Result_Place.h"
#include "game/screens/matches/MatchPlaza.h"
#include "game/screens/matches/PlayerLook.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/world/globe/IGlobePanel.h"
#include "game/session/GameController.h"

namespace {

GC::GC_Multiplayer& Match() { return *GameController::Instance->gc_multiplayer; }

}  // namespace

// --- leaving

void UIController_MP::ShowTitle(bool hide) {
    uiMain()->RemoveAllViews();
    uiMain()->ViewToStart(hide);
}

void UIController_MP::EndMode() {
    if (UIController_Global* root = UIController_Global::Instance) root->OpenSurivalMode = false;
    if (TopComponent* top = TopComponent::Instance) top->FitPositionOfRightTopUI();
    if (IGlobePanel::Instance) IGlobePanel::Instance->ActiveSimulator(true);
    VantorController::ReportOnlineTime(true);
}

void UIController_MP::Main_Back() {
    uiMain()->Back();
    EndMode();
}

void UIController_MP::Surv_Forfeit() {
    const bool isOver = GameController::Instance->m_state == GameState::GameOver_MP;
    if (isOver || uiMain()->currentViewEnum() != UIView::Game_mp) return;
    const char* question = lastSelectedMPType == MPType::Public ? "mp_leave" : "ask_quit_game";
    PopupManager::Instance->NewPopup(Texts::Get(question), Texts::Get("no"), Texts::Get("yes"), {},
                                     [self = Ref<UIController_MP>(this)] {
                                         if (self) self->Forfeit();
                                     });
}

void UIController_MP::Forfeit() {
    uiMain()->RemoveViewOnTop();
    if (GameController::Instance->m_state == GameState::GameOver_MP) return;  // the match has already ended
    if (lastSelectedMPType != MPType::Public) {
        LeaveRoom();
        ShowTitle(true);
        return EndMode();
    }
    if (EnergyController::Instance) EnergyController::Instance->UseEnergy(s_lastSelectedChar);
    GameController::Instance->Quit(true);
    if (m_cs) m_cs->GiveUpBattle();
    LeaveRoom();
    ShowTitle(true);
    OpenMain(true);
    OpenChar();
}

// --- end of the match

void UIController_MP::Surv_Finish() {
    const bool isPublic = lastSelectedMPType == MPType::Public;
    if (const auto* self = Match().selfPlayer(); self && isPublic) ClientServerController::SavePlace(self->i_place);
    StopRoutine("FinishMatch");
    StartRoutine(FinishMatch(), "FinishMatch");
}

// Waits a moment, so that the player sees the final boards.
Routine UIController_MP::FinishMatch() {
    co_await Seconds{1.2};
    if (!Match().selfPlayer()) co_return;  // the player has left meanwhile
    Match().CalculateResult();
    lastResultData = Match().resultData;
    b_isDoublingPending = b_isDoubling = false;
    const bool isPublic = lastSelectedMPType == MPType::Public;
    if (isPublic) SubmitResult();
    comp_result_place->Init(lastResultData.i_selfPlace, isPublic);
    if (MatchPlaza::Instance) MatchPlaza::Instance->ExpectOnPodium(Match().l_players);
    // In a private room all others may have finished during the delay.
    comp_result_place->AutoClose(!isPublic && Match().b_finished);
    uiMain()->RemoveAllViews();
    uiMain()->AddViewOnTop(UIView::MP_Result_Place);
}

// While another player's line stalls, the local player seems to have dropped out first. Later they learn that they have
// lasted longer.
void UIController_MP::CorrectPlace(std::string /*uID*/) {
    if (!RaisePlace()) return;
    comp_result_place->CorrectPlace(lastResultData.i_selfPlace);
    const UIView view = uiMain()->currentViewEnum();
    if (view == UIView::MP_Result_Lvl) comp_result_lvl->Init(lastResultData), comp_result_lvl->FinishShow();
    if (view == UIView::MP_Result_Char) comp_result_char->Init(lastResultData), comp_result_char->FinishShow();
}

bool UIController_MP::RaisePlace() {
    if (!Match().HasPlaceImproved()) return false;
    Match().CalculateResult();
    lastResultData = Match().resultData;
    if (lastSelectedMPType == MPType::Public) SubmitPlace(true);
    return true;
}

// Players whose own line has failed can't claim that the others are away.
void UIController_MP::ClaimPlace() {
    const NetConnection* room = NetConnection::Instance;
    if (!room || room->IsOutOfReach(room->s_selfUserID())) return;
    Match().StopWaiting();
    RaisePlace();
}

void UIController_MP::SubmitPlace(bool hasRisen) {
    const int place = lastResultData.i_selfPlace;
    if (EnergyController* energy = EnergyController::Instance) {
        if (place > 1 && !hasRisen) energy->UseEnergy(s_lastSelectedChar);
        if (place == 1 && hasRisen) energy->ReturnEnergy(s_lastSelectedChar);
    }
    if (!b_isReported) return;
    // Without an answer, the next login sends it again. The player has already been told about a failure, or plays
    // again.
    if (hasRisen) return m_cs->CompleteBattle(place, NetConnection::s_cachedRoomID, lastResultData.s_cID, {}, {});
    const auto fail = [self = Ref<UIController_MP>(this), attempt = i_attempt](int code, const std::string& message) {
        if (!self || self->i_attempt != attempt) return;
        self->Popup_Error_Action(code, message, [self] {
            if (self) self->Game_ReturnMPMain();
        });
    };
    m_cs->CompleteBattle(place, {}, fail);
}

void UIController_MP::SubmitResult() {
    const ResultData& result = lastResultData;
    SubmitPlace(false);
    AnalyticsController::LogEvent("mp_finished_game");
    AnalyticsController::LogEvent("mp_used_char_" + result.s_cID);
    if (result.i_orgLvl < result.i_curLvl)
        AnalyticsController::LogEvent(fmt::format("mp_player_level_{}", result.i_curLvl));
}

void UIController_MP::Surv_Finish_All() {
    if (lastSelectedMPType == MPType::Public) return;
    lastResultData = Match().resultData;
    comp_result_place->AutoClose(true);
}

// --- from screen to screen

void UIController_MP::ResultPlace_Next() {
    if (uiMain()->currentViewEnum() != UIView::MP_Result_Place) return;
    Match().UpdateResultDataPlaces(lastResultData);
    comp_result->Init(lastSelectedMPType, lastResultData);
    uiMain()->RemoveAllViews(UIView::MP_Result_Place);
    uiMain()->AddViewOnTop(UIView::MP_Result, HIDE_PREVIOUS);
}

// Without a new level, the ranking has already shown everything.
void UIController_MP::Result_ToLvl() {
    if (lastResultData.i_orgLvl == lastResultData.i_curLvl) return ResultLvl_ToChar();
    comp_result_lvl->Init(lastResultData);
    uiMain()->AddViewOnTop(UIView::MP_Result_Lvl, HIDE_PREVIOUS);
}

void UIController_MP::ResultLvl_ToChar() {
    comp_result_char->Init(lastResultData);
    uiMain()->AddViewOnTop(UIView::MP_Result_Char, HIDE_PREVIOUS);
}

void UIController_MP::Result_VoteRematch() { Match().SendVoteRestart(); }

void UIController_MP::Result_Home() {
    LeaveRoom();
    ShowTitle(false);
    EndMode();
}

void UIController_MP::Result_Fail() {
    Result_Home();
    PopupManager::Instance->NewPopup(Texts::Get("connection_error"), TextAlign::Centre);
}

void UIController_MP::Result_Left(const std::vector<std::string>& names) {
    std::string who;
    for (const std::string& name : names) who += (who.empty() ? "" : ", ") + PlayerLook::DisplayName(name);
    std::ranges::replace(who, '[', '(');  // names must not contain colour markup
    std::ranges::replace(who, ']', ')');
    Result_Home();
    PopupManager::Instance->NewPopup(Format::Text(Texts::Get("mp_left"), who), TextAlign::Centre);
}

// --- doubling the reward for a video

void UIController_MP::ResultChar_WatchAds() {
    if (b_isDoubling) return;
    if (b_isDoublingPending) return DoubleReward();
    if (!AdsController::CanShowIncentivizedAd()) return Log::Warning("match: no video is available");
    uiMain()->isMpRewardBreak = true;
    b_isDoubling = true;  // a second press must not start a second video
    AdsController::ShowIncentivizedAd(
        [self = Ref<UIController_MP>(this)] {
            if (!self) return;
            uiMain()->isMpRewardBreak = false;
            AnalyticsController::LogEvent("Level_show_video_double");
            self->b_isDoublingPending = true;
            self->DoubleReward();
        },
        [self = Ref<UIController_MP>(this)] {
            if (self) self->b_isDoubling = false;
        });
}

void UIController_MP::DoubleReward() {
    const Ref<UIController_MP> self = this;
    const auto doubled = [self] {
        if (!self) return;
        self->b_isDoublingPending = self->b_isDoubling = false;
        if (!self->m_cs || self->m_cs->b_dryRun) {
            PlayerData::Instance().FinishSurvAd(self->s_lastSelectedChar, self->lastResultData);
            PlayerData::SaveAndWrite();
        }
        uiMain()->RemoveAllViews(UIView::Connecting);
        self->comp_result_char->WatchedAds(self->lastResultData);
    };
    b_isDoubling = true;
    uiMain()->AddViewOnTop(UIView::Connecting);
    if (!m_cs) return doubled();
    m_cs->DoubleReward(doubled, [self](int code, const std::string& message) {
        if (!self) return;
        self->b_isDoubling = false;
        self->Popup_Error(code, message);
    });
}

void UIController_MP::ResultChar_Replay() {
    LeaveRoom();
    ShowTitle(true);
    OpenMain(lastSelectedMPType == MPType::Public);
    OpenChar();
}

void UIController_MP::ResultChar_Home() {
    LeaveRoom();
    ShowTitle(true);
    EndMode();
}
