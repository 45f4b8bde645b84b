// The end of a stage: won, with a choice of two gifts, or lost.

#include "engine/base/Clock.h"
#include "engine/motion/Timeline.h"
#include "game/board/TileViewController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/KeshGiftComponent.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/StageDirector.h"
#include "game/session/GameController.h"
#include "game/session/KeshLevelAimsController.h"

namespace {

void ReportGiftForVideo() {
    static const std::string AD_SCENE_ID = "8";
    VantorController::CurtRewardAdsScene = AD_SCENE_ID;
    VantorController::ReportAdsReward("1");
    FlurryController::Report_AdBtn_Show();
}

}  // namespace

// --- won

// Saves the victory at once and shows the result after a delay. Until then, GameController::MaskAllUIEvent() blocks the
// buttons.
void KeshStageGameComponent::Succeed() {
    {
        const PlayerData::SaveBatch together;
        GameController& session = *GameController::Instance;
        PlayerData::Instance().i_owedGift = session.LevelId;
        PlayerData::Instance().i_owedGiftAttempts =
            session.GetLevelData(GameController::LEVEL_PROCESS_TYPE::PLAY_COUNT);
        session.FinishLevel();
    }
    VantorController::ReportStageInfo("1");
    Sequence().SetTarget(this).AppendInterval(delaySucceedValue).AppendCallback([this] { DelaySucceed(); });
}

void KeshStageGameComponent::DelaySucceed() {
    GameController& session = *GameController::Instance;
    if (!session.IsLevelMode() || !session.CurLevelConfigData) return;
    AudioSet::playSFX("completed_stage");
    VantorController::ReportSucceedShow("1");
    AnalyticsController::LogEvent("stage_show_success");

    stagePanelUI->ShowSucceedUI();
    selfTweener->Play("hideAims");  // they reappear on the result panel
    ChangeSpecialGiftColor();
    finale->Object().SetActive(session.LevelId == LevelModeProcess::LevelMaxCount);
    UIController::Instance->AddViewOnTop(UIView::Kesh_Stage, HIDE_PREVIOUS, HIDE_ALL);
    isSucceed = b_isGiftDue = b_isOfferDue = true;
    selfTweener->Play("succeed", true, [this] { OfferGifts(); });
    session.QuitLevelMode();
}

// The building that won the stage celebrates in front. If a swipe merged several, it is the highest one.
void KeshStageGameComponent::RememberBuilding(SceneObject* tile, int level, bool /*isNew*/) {
    constexpr float SAME_SWIPE = 0.1f;  // seconds
    const float now = static_cast<float>(Clock::GameTime());
    if (now - f_builtAt < SAME_SWIPE && level < i_builtLevel) return;
    f_builtAt = now;
    i_builtLevel = level;
    celebration->m_builtTile = tile;
}

// The presents have landed. Called when the animation is skipped, and again when its time is up.
void KeshStageGameComponent::OfferGifts() {
    if (!isSucceed || !std::exchange(b_isOfferDue, false)) return;
    FillResultKeys();
    if (AdsController::CanShowIncentivizedAd()) ReportGiftForVideo();
}

void KeshStageGameComponent::SkipSucceed() {
    if (!selfTweener->IsPlaying("succeed")) return;
    selfTweener->Finish("succeed", true);
    if (finale->Object().IsActiveSelf()) finale->Skip();
    OfferGifts();
}

void KeshStageGameComponent::ChangeSpecialGiftColor() {
    constexpr float GREY_LEVEL = 150 / 255.0f;
    const Colour colour =
        AdsController::CanShowIncentivizedAd() ? Colour{1, 1, 1, 1} : Colour{GREY_LEVEL, GREY_LEVEL, GREY_LEVEL, 1};
    for (Widget* widget : giftParent->GetAllInChildren<Widget>(true)) widget->SetColour(colour);
}

void KeshStageGameComponent::TakeNormalGift() {
    AudioSet::playSFX("open_gift_box");
    VantorController::ReportSucceedClick("1");
    AnalyticsController::LogEvent("stage_clicked_normalGift");
    PopGift(false, true);
}

void KeshStageGameComponent::TakeSpecialGift() {
    AudioSet::playSFX("open_gift_box");
    VantorController::ReportSucceedClick("2");
    AnalyticsController::LogEvent("stage_clicked_adsGift");
    if (!AdsController::CanShowIncentivizedAd()) return;
    FlurryController::Report_Click_Ads();
    const auto reward = [this] {
        FlurryController::Report_Click_Ads_success();
        PopGift(true, false);
    };
    AdsController::ShowIncentivizedAd(reward, [this] { PopGift(false, false); });
}

// Grants one gift per won board, even if a video reports twice or a box is pressed several times.
void KeshStageGameComponent::PopGift(bool isReward, bool isNormalGift, bool leadsBack) {
    if (!isSucceed || !std::exchange(b_isGiftDue, false)) return;
    LeaveSucceddPanel();
    KeshGiftComponent::Instance->Open(GameController::Instance->LevelId, LevelModeProcess::LevelMaxCount, isReward,
                                      PlayerData::Instance().i_owedGiftAttempts, isNormalGift, leadsBack);
}

void KeshStageGameComponent::LeaveSucceddPanel() {
    selfTweener->Play("leaveResult", true, [this] {
        result->SetActive(false);
        veil->SetActive(false);
        container->SetActive(false);
        selfTweener->Finish("leaveResult", false);  // resets the animation for the next result
    });
}

// --- lost

void KeshStageGameComponent::Fail() {
    if (GameComponent::Instance) GameComponent::Instance->ResetState();  // a tool would be wasted
    const KeshLevelAimsController& aims = *KeshLevelAimsController::Instance;
    const bool isTimeUp = GameController::Instance->TimeLimit() && aims.SecondsLeft() == 0;
    if (!isTimeUp) return OfferRestart();
    constexpr double LAST_TICK = 0.6;  // seconds, so that the last tick is seen and heard before the result
    Sequence().SetTarget(this).AppendInterval(LAST_TICK).AppendCallback([this] { OfferRestart(); });
}

// The session waits for the answer, also after a stage lost by time. Otherwise, the buttons would stay blocked: a won
// stage blocks them until its result is shown.
void KeshStageGameComponent::OfferRestart() {
    GameController::Instance->ChangeState(GameState::AskForContinue);
    const auto back = [this] {
        VantorController::ReportStageInfo("2");
        CloseStage();
    };
    const auto restart = [this] { UIController::Instance->tileView->ClearTown([this] { Restart(); }); };
    StageDirector::Instance->Kesh_LevelModeGameOver(back, restart);
}

void KeshStageGameComponent::Restart() {
    GameController& session = *GameController::Instance;
    session.ClearLevelData(true);
    if (!session.LoadLevelData(globalLevelId)) return CloseStage();
    stagePanelUI->InitPanel(*session.CurLevelConfigData);
    UIController::Instance->Title_Level();
    KeepAimsAboveBoard();
}
