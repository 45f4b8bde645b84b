#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class Label;

// The last look at the board, while evening falls and the score is counted. The result follows by itself, or after a
// tap anywhere. It opens in front of this screen, which keeps the camera for postcards.
class GameOverComponent : public GenericMenuViewComponent {
public:
    Ref<Label> lbl_score;
    Ref<SceneObject> go_score;
    Ref<GenericMenuViewBtn> btn_return;  // fills the screen
    Ref<GenericMenuViewBtn> btn_shareScreenshot;

    GameOverComponent() { m_keys.i_selected = 1; }  // the main button
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnFrame() override;
    void OnBack() override;
    void Bind(Binder& binder) override;

private:
    static void ShowResult();
    static void Return();  // the same, and what a trial that ends here has to say

    float f_secondsLeft = 0;  // seconds until the result
};
