#include "game/screens/GameOverComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/motion/Timeline.h"
#include "engine/widgets/Label.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/UIController.h"
#include "game/screens/share/ShareController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(GameOverComponent);

void GameOverComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(lbl_score);
    FIELD(go_score);
    FIELD(btn_return);
    FIELD(btn_shareScreenshot);
}

void GameOverComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    AudioSet::playSFX("game_over", go_root);
    btn_return->SetCallback(&GameOverComponent::Return);
    btn_shareScreenshot->SetCallback(&ShareController::ShareScreenshot);
    m_keys.Refill({btn_shareScreenshot}, KeyboardMatrix::Horizontal(), m_keys.i_selected);
    m_keys.Add(btn_return, KeyboardMatrix::Horizontal().SetPriority(1));

    constexpr double COUNTING_SECONDS = 1;
    f_secondsLeft = 0.9f;
    const int score = GameController::Instance->gc_score.score;
    Tween::Int(0, score, COUNTING_SECONDS,
               [label = lbl_score](int number) {
                   if (label) label->SetText(Format::Number(number, "N0"));
               })
        .SetEase(Ease::CubicOut)
        .SetTarget(this);
    FlurryController::LogTimedEvent("sp_score", "score", std::to_string(FlurryController::CeilingStore(score)));
}

void GameOverComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    ShareController::Prepare();
}

void GameOverComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    UIController* screens = UIController::Instance;  // null while another country is loaded
    if (!isShowing() || !screens) return;
    const GenericMenuViewComponent* result = screens->FindScreen(UIView::Result);
    const bool isResultOpen = result && result->go_root->IsActiveSelf();
    go_score->SetActive(!isResultOpen);
    btn_return->Object().SetActive(!isResultOpen);
    const bool isInFront = hasFinishedShowing() && screens->currentViewEnum() == UIView::GameOver;
    if (!isInFront || ShareController::IsTakingPicture()) return;
    f_secondsLeft -= Clock::FrameTime();
    if (f_secondsLeft <= 0) Return();
}

void GameOverComponent::ShowResult() {
    UIController::Instance->SwitchView(UIView::Result, false, true, false);
    GameUtils::SaveAndReportG();
}

void GameOverComponent::Return() {
    if (UIController::Instance->currentViewEnum() != UIView::GameOver) return;
    ShowResult();
    const PlayerDataController* player = PlayerDataController::Instance;
    if (!player) return;
    if (player->IsTrialTheme())
        UIController::Instance->NewHeadstartThemePopup(false);
    else if (player->IsTrial5_5())
        UIController::Instance->Game_EndDialogTrail5_5();
}

void GameOverComponent::OnBack() { ShowResult(); }
