#pragma once

// The panel of a stage on the in-game screen. There are no stages yet: UIController::comp_StageGame() is
// none, and whoever asks it bears that.
class KeshStageGameComponent {
public:
    bool isSucceed = false;   // the stage was completed

    void HideTargetUI() {}
    void TitleDeActive() {}
    void OnPauseGame() {}     // its clock
    void OnResumeGame() {}
    void ActiveStagePanel(bool /*isNotLevelMode*/) {}
};
