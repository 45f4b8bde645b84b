#include "game/screens/stages/KeshGameOverComponent.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/motion/Timeline.h"
#include "engine/net/Http.h"
#include "engine/widgets/Label.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/screens/HeartComponent.h"
#include "game/session/KeshLevelAimsController.h"
#include "game/ui/GenericMenuViewControllerEnum.h"
#include "game/ui/NeedsVideos.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenPosition.h"

REGISTER_COMPONENT(KeshGameOverComponent);

namespace {

int Hearts() { return PlayerDataController::Instance->GetCurtHeartsCount(); }

void ReportHeartsForVideo() {
    VantorController::CurtRewardAdsScene = "9";
    VantorController::ReportAdsReward("1");
    const bool hasNetwork = Http::GetReachability() != Reachability::None;
    FlurryController::LogEvent("stage_go_ads",
                               {{"request_ads", "has_ads"}, {"network", hasNetwork ? "has_net" : "no_net"}});
    FlurryController::Report_AdBtn_Show();
}

}  // namespace

void KeshGameOverComponent::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(go_gameover);
    FIELD(go_exitdialog);
    FIELD(go_lackheartdialog);
    FIELD(bar_reached);
    FIELD(f_fullBar);
    FIELD(lbl_reached);
    FIELD(tf_back);
    FIELD(tf_replay);
    FIELD(go_buy);
    FIELD(go_ad);
    FIELD(btn_back);
    FIELD(btn_replay);
    FIELD(btn_buy);
    FIELD(btn_ad);
    FIELD(go_Hearts);
    FIELD(go_extraHearts);
    FIELD(Anchor_center);
    FIELD(Anchor_left);
    FIELD(extraHeart);
    FIELD(lbl_extra);
    FIELD(btn_confirm);
    FIELD(btn_cancel);
    FIELD(btn_close);
    FIELD(btn_toAd);
    FIELD(btn_tobuy);
}

void KeshGameOverComponent::OnCreate() {
    Instance = this;
    DialogComponent::OnCreate();
    for (HeartComponent* heart : go_Hearts->GetAllInChildren<HeartComponent>(true)) heartsArray.emplace_back(heart);
}

void KeshGameOverComponent::OnFrame() {
    DialogComponent::OnFrame();
    RefreshIfHeartsCame();
}

void KeshGameOverComponent::ShowOnly(const Ref<SceneObject>& dialog) {
    for (const auto& each : {go_gameover, go_exitdialog, go_lackheartdialog}) each->SetActive(each == dialog);
}

// --- stage lost

void KeshGameOverComponent::PopGameOver(Action back, Action restart, Action buy, Action ads) {
    ShowOnly(go_gameover);
    const auto leave = [this, back = std::move(back)](const char* click) {
        return [this, back, click] {
            back();
            ReportLeaving(click);
        };
    };
    const auto replay = [this, restart = std::move(restart)] {
        if (Hearts() < 1) return;
        restart();
        ReportLeaving("3");
        if (!go_ad->IsActiveSelf()) FlurryController::LogTimedEvent("stage_go_retry_game_until_no_ads");
    };
    btn_back->SetCallback(leave("4"));
    btn_replay->SetCallback(replay);
    btn_buy->SetCallback([buy = std::move(buy)] {
        buy();
        VantorController::ReportStageGameOverClick("1");
        VantorController::SetCurtBuyHeartSource("4");
        FlurryController::LogTimedEvent("stage_go_show", "iap", "clicked");
    });
    btn_ad->SetCallback([ads = std::move(ads)] {
        if (!AdsController::CanShowIncentivizedAd()) return;
        ads();
        VantorController::ReportStageGameOverClick("2");
        AnalyticsController::LogEvent("stage_go_clicked_ads");
        FlurryController::LogTimedEvent("stage_go_show", "ads", "clicked");
        FlurryController::Report_Click_Ads();
    });
    SetKeyActions(replay, leave("5"));
    m_keys.Refill({btn_back}, KeyboardMatrix::Both());
    m_keys.Add(btn_replay, KeyboardMatrix::Both().SetPriority(1));
    m_keys.Add(btn_buy, KeyboardMatrix::Both());
    m_keys.Add(btn_ad, KeyboardMatrix::Both());

    PlayerDataController::Instance->ConsumeHeart(1, false);
    PlayerData::SaveAndWrite();
    VantorController::ResetGameOverWatchAdsTimes();
    VantorController::ResetGameOverTimes();
    ShowProgress();
    HandleHeartsState(true);
    if (CalcGameOverPanel(true) == "3") AnalyticsController::LogEvent("stage_go_show_ads");
}

void KeshGameOverComponent::ReportLeaving(const char* click) const {
    VantorController::ReportStageGameOverClick(click);
    if (const int videos = VantorController::GameOverWatchAdsTimes(); videos > 0)
        FlurryController::LogTimedEvent("stage_go_clicked_ads", "in_one_game_over", std::to_string(videos));
    if (go_buy->IsActiveSelf())
        FlurryController::LogTimedEvent("stage_go_show", "iap", "skipped");
    else if (go_ad->IsActiveSelf())
        FlurryController::LogTimedEvent("stage_go_show", "ads", "skipped");
}

// Rounded down: a lost stage never shows 100 %.
void KeshGameOverComponent::ShowProgress() {
    const float progress = KeshLevelAimsController::Instance->Progress();
    lbl_reached->SetText(Format::Text(Texts::Get("stage_reached"), static_cast<int>(progress * 100)));
    bar_reached->to = std::lerp(bar_reached->from, f_fullBar, progress);
}

// Animates the lost heart, whether it has its own picture or is one of the counted ones.
void KeshGameOverComponent::HandleHeartsState(bool withAnim) {
    const int hearts = i_shownHearts = Hearts(), places = static_cast<int>(heartsArray.size());
    const bool hasExtra = (withAnim ? hearts + 1 : hearts) > places;
    go_extraHearts->SetActive(hasExtra);
    go_Hearts->SetPosition((hasExtra ? Anchor_left : Anchor_center)->Position());
    for (int i = 0; i < places; ++i) {
        HeartComponent& heart = *heartsArray[static_cast<size_t>(i)];
        if (i < hearts)
            heart.SetFull();
        else if (i == hearts && withAnim)
            heart.PlayAnimConsume();
        else
            heart.SetEmpty();
    }
    if (hasExtra) ShowExtraHearts(hearts - places, withAnim);
}

void KeshGameOverComponent::ShowExtraHearts(int extra, bool withAnim) {
    const auto show = [this](int count) { lbl_extra->SetText("+" + Format::Number(count, "N0")); };
    show(withAnim ? extra + 1 : extra);
    if (!withAnim) return;
    extraHeart->Reset("consumeHeart", false);
    extraHeart->Play("consumeHeart", true, [this, show, extra] { extra > 0 ? show(extra) : HideExtraHearts(); });
}

void KeshGameOverComponent::HideExtraHearts() {
    constexpr float SLIDE_SECONDS = 0.25f;
    go_extraHearts->SetActive(false);
    TweenPosition::Begin(*go_Hearts, SLIDE_SECONDS, Anchor_center->Position(), true);
}

// Returns the number used by analytics: 1 no offer, 2 from the shop, 3 for a video.
std::string KeshGameOverComponent::CalcGameOverPanel(bool withAnim) {
    std::string variant = "1";
    if (Hearts() > PlayerDataController::Instance->GetConfigNormalHeartCount()) {
        constexpr float BUTTONS_Y = -185;
        for (const auto& place : {tf_back, tf_replay}) {
            const Vec3 at = place->LocalPosition();
            place->SetLocalPosition({at.x, BUTTONS_Y, at.z});
        }
        go_buy->SetActive(false);
        go_ad->SetActive(false);
        FlurryController::LogTimedEvent("stage_go_show", "type", "normal");
    } else {
        variant = PickOffer();
    }
    btn_replay->SetPressable(Hearts() > 0);
    const char* layout = variant == "1" ? "GameOver_Normal" : variant == "2" ? "GameOver_Buy" : "GameOver_Ad";
    withAnim ? static_cast<void>(anim->Play(layout)) : anim->Finish(layout, true);
    VantorController::SetGameOverShowTimes();
    VantorController::ReportStageGameOverShow(variant);
    return variant;
}

std::string KeshGameOverComponent::PickOffer() {
    const bool isDrawn = Random::Fresh().Value() <= PlayerDataController::Instance->GetConfigShowAdRate();
    const bool isForVideo = isDrawn && NeedsVideos::AreVideosAvailable();
    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    go_ad->SetActive(isForVideo);
    go_buy->SetActive(!isForVideo);
    FlurryController::LogTimedEvent("stage_go_show", "type", isForVideo && hasVideo ? "ads" : "iap");
    if (!isForVideo) return "2";
    if (hasVideo) {
        ReportHeartsForVideo();
        return "3";
    }
    AnalyticsController::LogEvent(AdsController::IsLoadingIncentivizedAd() ? "stage_go_dl_ads" : "stage_go_no_ads");
    return "2";
}

void KeshGameOverComponent::RefreshReplayBtn(float delay, bool withAnim) {
    const auto refresh = [this, withAnim] {
        HandleHeartsState(withAnim);
        CalcGameOverPanel(withAnim);
    };
    if (delay <= 0) return refresh();
    Sequence().SetTarget(this).AppendInterval(delay).AppendCallback(refresh);
}

// Hearts may arrive from the shop, a video or by waiting. Updates when no other screen covers this dialog.
void KeshGameOverComponent::RefreshIfHeartsCame() {
    constexpr float FLIGHT_SECONDS = 0.3f;
    if (!isShowing() || go_exitdialog->IsActiveSelf() || Hearts() <= i_shownHearts) return;
    if (menuViewController->currentGameView() != menuViewComponentType) return;
    i_shownHearts = Hearts();
    go_gameover->IsActiveSelf() ? RefreshReplayBtn(FLIGHT_SECONDS, false) : CallIfSet(a_closeLackHeart);
}

// --- leaving a stage

void KeshGameOverComponent::PopExitDialog(Action exit, Action cancel) {
    ShowOnly(go_exitdialog);
    const auto answer = [](const Action& action, const char* click) {
        return [action, click] {
            action();
            VantorController::ReportStageGameExitClick(click);
        };
    };
    btn_cancel->SetCallback(answer(cancel, "1"));
    btn_confirm->SetCallback(answer(exit, "2"));
    SetKeyActions(answer(cancel, "1"), answer(cancel, "3"));
    m_keys.Refill({btn_confirm}, KeyboardMatrix::Horizontal());
    m_keys.Add(btn_cancel, KeyboardMatrix::Horizontal().SetPriority(1));  // leaving costs a heart
    anim->Play("ExitDialog");
    VantorController::ReportStageGameExitShow("1");
}

// --- no hearts

void KeshGameOverComponent::PopLackHeartDialog(Action ad, Action buy, Action close) {
    ShowOnly(go_lackheartdialog);
    i_shownHearts = Hearts();
    a_closeLackHeart = close;
    const auto leave = [&close](const char* click) {
        return [close, click] {
            close();
            VantorController::ReportLackHeartClick(click);
        };
    };
    btn_close->SetCallback(leave("3"));
    btn_toAd->SetCallback([ad = std::move(ad)] {
        if (!AdsController::CanShowIncentivizedAd()) return;
        ad();
        VantorController::ReportLackHeartClick("1");
        AnalyticsController::LogEvent("stage_heart_dialog_clicked");
    });
    btn_tobuy->SetCallback([buy = std::move(buy)] {
        buy();
        VantorController::ReportLackHeartClick("2");
        VantorController::SetCurtBuyHeartSource("5");
    });
    SetKeyActions(leave("3"), leave("4"));
    m_keys.Refill({btn_toAd, btn_tobuy, btn_close}, KeyboardMatrix::Horizontal());
    anim->Play("LackHeartDialog");
    VantorController::ReportLackHeartShow("1");
    AnalyticsController::LogEvent(AdsController::CanShowIncentivizedAd()     ? "stage_heart_dialog_show"
                                  : AdsController::IsLoadingIncentivizedAd() ? "stage_heart_dialog_dl_ads"
                                                                             : "stage_heart_dialog_no_ads");
}
