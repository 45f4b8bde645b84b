#include "game/screens/GameOverComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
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
    FIELD(go_newRecord);
    FIELD(go_noRecord);
    FIELD(btn_return);
    FIELD(btn_shareScreenshot);
}

void GameOverComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    AudioSet::playSFX("game_over");
    btn_return->SetCallback(&GameOverComponent::Return);
    btn_shareScreenshot->SetCallback(&ShareController::ShareScreenshot);
    m_keys.Refill({btn_shareScreenshot}, KeyboardMatrix::Horizontal(), m_keys.i_selected);
    m_keys.Add(btn_return, KeyboardMatrix::Horizontal().SetPriority(1));

    const int score = GameController::Instance->gc_score.score;
    lbl_score->SetText(Format::Number(score, "N0"));
    go_newRecord->SetActive(GameController::Instance->gc_score.b_newHighscore);
    go_noRecord->SetActive(!GameController::Instance->gc_score.b_newHighscore);
    FlurryController::LogTimedEvent("sp_score", "score", std::to_string(FlurryController::CeilingStore(score)));
}

void GameOverComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    ShareController::Prepare();
}

void GameOverComponent::ShowResult() {
    UIController::Instance->SwitchView(UIView::Result, false, true, false);
    GameUtils::SaveAndReportG();
}

void GameOverComponent::Return() {
    ShowResult();
    const PlayerDataController* player = PlayerDataController::Instance;
    if (!player) return;
    if (player->IsTrialTheme())
        UIController::Instance->NewHeadstartThemePopup(false);
    else if (player->IsTrial5_5())
        UIController::Instance->Game_EndDialogTrail5_5();
}

void GameOverComponent::OnBack() { ShowResult(); }
