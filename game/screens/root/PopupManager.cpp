#include "game/screens/root/PopupManager.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/Text.h"
#include "engine/platform/Platform.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/OutsideServices.h"
#include "game/model/services/UnavailableService.h"
#include "game/model/shell/TimeController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/screens/Kesh_Popup_2.h"
#include "game/screens/PopupCommentComponent.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/PopupRatingComponent.h"
#include "game/screens/matches/MPComponent_Popup.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(PopupManager);

void PopupManager::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("NewCannotUsePopup", this, &PopupManager::NewCannotUsePopup);
    binder.Method("PopNotEnoughTicket", this, &PopupManager::PopNotEnoughTicket);
    binder.Method("NewAskForLikePopup", this, &PopupManager::NewAskForLikePopup);
    binder.Method("NewAskForRatingPopup", this, &PopupManager::NewAskForRatingPopup);
    binder.Method("NewAskForCommentPopup", this, &PopupManager::NewAskForCommentPopup);
}

void PopupManager::OnCreate() {
    Instance = this;
    Listen(GameController::OnStateChange, &PopupManager::OnStateChange);
    Listen(UIViews::OnFinishedShowView, &PopupManager::OnFinishedShowView);
    Listen(UnavailableService::OnRequested, &PopupManager::NewComingSoonPopup);
}

bool PopupManager::HasPopupAtTop() const {
    if (UIController::Instance->currentView().empty()) return false;
    switch (UIController::Instance->currentViewEnum()) {
        case UIView::Popup_MP:
        case UIView::Popup:
        case UIView::Popup_Comment:
        case UIView::Popup_Gem:
        case UIView::Popup_Rating:
        case UIView::UFO_Gem:
        case UIView::CP_Quit:
        case UIView::Daily_Reward:
        case UIView::UFO_IAP: return true;
        default: return false;
    }
}

void PopupManager::PushPopup(UIView view) { UIController::Instance->AddViewOnTop(view, HasPopupAtTop()); }

// --- messages

void PopupManager::NewPopup(const std::string& _s, const std::string& _yes, const std::string& _no, Action _a_yes,
                            Action _a_no) {
    if (!PopupComponent::Instance) return;
    PopupComponent::Instance->Init(_s, _yes, _no, std::move(_a_yes), std::move(_a_no), false);
    PushPopup(UIView::Popup);
}

void PopupManager::AskForTool(const std::string& question, Action use, Action ignore, Action resume) {
    PopupComponent* popup = PopupComponent::Instance;
    if (!popup) return;
    popup->Init(question, Texts::Get("use"), Texts::Get("ignore"), std::move(use), std::move(ignore), false);
    OnAskForTool(std::move(resume));
    PushPopup(UIView::Popup);
}

void PopupManager::AnnounceStuckBoard(Action _ok) {
    PopupComponent* popup = PopupComponent::Instance;
    if (!popup) return;
    popup->Init(Texts::Get("noMovesLeft"), Texts::Get("OK"), std::move(_ok), TextAlign::Centre);
    OnAskForTool({});
    PushPopup(UIView::Popup);
}

void PopupManager::NewPopup(const std::string& _s, TextAlign alignment) {
    if (!PopupComponent::Instance) return;
    PopupComponent::Instance->Init(_s, Texts::Get("OK"), {}, alignment);
    PushPopup(UIView::Popup);
}

void PopupManager::NewPopup(const std::string& _s, Action _ok) {
    if (!PopupComponent::Instance) return;
    PopupComponent::Instance->Init(_s, Texts::Get("OK"), std::move(_ok), TextAlign::Centre);
    PushPopup(UIView::Popup);
}

void PopupManager::NewPopup2(const std::string& title, const std::string& info, const std::string& ok, Action a_ok,
                             bool showcloseBtn) {
    if (!Kesh_Popup_2::Instance) return;
    UIController::Instance->AddViewOnTop(UIView::Kesh_Popup_2);
    Kesh_Popup_2::Instance->Init(title, info, ok, std::move(a_ok), {}, showcloseBtn);
}

void PopupManager::NewPopup2(const std::string& _s, const std::string& _ok, Action _a_yes, bool showcloseBtn) {
    NewPopup2("", _s, _ok, std::move(_a_yes), showcloseBtn);
}

void PopupManager::NewComingSoonPopup() { NewPopup(Texts::Get("comingSoon"), TextAlign::Centre); }

// Opens the store page, if configured.
void PopupManager::NewRequireUpdatePopup() {
    const std::string text = Texts::Get("require_update");
    if (!OutsideServices::HasStorePage()) return NewPopup(text, TextAlign::Centre);
    NewPopup(text, Texts::Get("OK"), Texts::Get("cancel"), [] { OutsideServices::OpenStorePage(); }, {});
}

void PopupManager::NewCannotUsePopup() { NewPopup(Texts::Get("cannot_use"), TextAlign::Centre); }

void PopupManager::NewBuildingToComePopup(int level) {
    NewPopup(Format::Text(Texts::Get("building_merge"), level - 1), TextAlign::Centre);
}

void PopupManager::NewSADPopup(int left, Action yes, Action no) {
    if (!MPComponent_Popup::Instance) return;
    MPComponent_Popup::Instance->InitSAD(left, std::move(yes), std::move(no));
    PushPopup(UIView::Popup_MP);
}

// --- themes

void PopupManager::resetProgressWarning(Action ok, bool theme) {
    const std::string text = Texts::Get(theme ? "resetProgressWarning" : "3.0.5_expandMapWarning");
    NewPopup(text, Texts::Get("yes"), Texts::Get("no"), std::move(ok), {});
}

// --- "Do you like the game?", then a rating or a comment

void PopupManager::OnStateChange(GameState /*from*/, GameState to) {
    if (to == GameState::Playing) b_readyAskForRating = true;
}

// Asked once per version after some play time, and again one day after "later".
void PopupManager::OnFinishedShowView(UIView view) {
    if (view != UIView::Start || UIController::Instance->currentViewEnum() != view || !b_readyAskForRating) return;
    // Neither answer would have an effect.
    if (!OutsideServices::HasStorePage() && !OutsideServices::TakesComments()) return;
    const DebugSettings& debug = DebugSettings::Instance();
    const GameSettings& settings = GameSettings::Instance();
    PlayerData& player = PlayerData::Instance();

    const bool hasPlayedEnough = player.i_watchedAds >= settings.i_adsAskRating ||
                                 player.i_completedGamesThisVersion >= settings.i_gamesAskRating;
    bool asks = debug.b_alwaysAskRating || (!player.b_askedRating && hasPlayedEnough);
    if (!asks && player.b_ratingLater) {
        constexpr double DAY_SECONDS = 24 * 60 * 60;
        asks =
            debug.b_alwasyAskRating_later || TimeController::d_currentTime() - player.d_askForRatingTime >= DAY_SECONDS;
        if (asks) player.b_ratingLater = false;
    }
    if (!asks) return;
    b_readyAskForRating = false;
    NewAskForLikePopup();
}

void PopupManager::NewAskForLikePopup() {
    AnalyticsController::LogEvent("ask_like_show");
    if (!PopupComponent::Instance) return;
    const auto then = [this](bool (*leadsOn)(), void (PopupManager::*next)()) {
        return [this, leadsOn, next] {
            if (!leadsOn()) return EndRatingChain();
            UIController::Instance->RemoveViewOnTop();
            (this->*next)();
        };
    };
    PopupComponent::Instance->Init(Texts::Get("ask_like_our_game"), Texts::Get("yes"), Texts::Get("no"),
                                   then(&OutsideServices::HasStorePage, &PopupManager::NewAskForRatingPopup),
                                   then(&OutsideServices::TakesComments, &PopupManager::NewAskForCommentPopup), true);
    PushPopup(UIView::Popup);
}

// Whatever the answers, this version doesn't ask again.
void PopupManager::EndRatingChain() {
    PlayerData::Instance().b_askedRating = true;
    PlayerData::SaveAndWrite();
    UIController::Instance->RemoveViewOnTop();
}

void PopupManager::NewAskForRatingPopup() {
    AnalyticsController::LogEvent("ask_rating_show");
    if (!PopupRatingComponent::Instance) return;
    const auto rate = [this] {
        AnalyticsController::LogEvent("ask_rating_yes");
        OutsideServices::OpenStorePage();
        EndRatingChain();
    };
    const auto later = [this] {
        PlayerData& player = PlayerData::Instance();
        player.b_ratingLater = true;
        player.d_askForRatingTime = TimeController::d_currentTime();
        EndRatingChain();
    };
    PopupRatingComponent::Instance->Init(rate, later);
    PushPopup(UIView::Popup_Rating);
}

void PopupManager::NewAskForCommentPopup() {
    if (!PopupCommentComponent::Instance) return;
    const auto send = [this](const PopupCommentComponent::Form& form) {
        AnalyticsController::LogEvent("ask_comment_send");
        OutsideServices::SendComment(form);
        EndRatingChain();
    };
    PopupCommentComponent::Instance->Init(send, [this] { EndRatingChain(); });
    PushPopup(UIView::Popup_Comment);
}

// --- quitting: the back key quits and Enter stays, so pressing back twice on the title ends the program

void PopupManager::NewAskForQuitPopup() {
    GameController* session = GameController::Instance;
    if (session && session->m_state == GameState::Playing) session->ForceSave();
    NewPopup(Texts::Get("ask_quit_game"), Texts::Get("no"), Texts::Get("yes"), {}, [] { Platform::Quit(); });
}

void PopupManager::NewAskForGameQuitPopup() {
    NewPopup(Texts::Get("end_game_question"), Texts::Get("no"), Texts::Get("yes"), {}, [this] {
        UIController::Instance->RemoveViewOnTop();
        GameController::Instance->Quit(true);
    });
}
