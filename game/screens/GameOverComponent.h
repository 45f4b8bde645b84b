#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class Label;

// The last look at the board, with what it earned: to be shared, or left for the result.
class GameOverComponent : public GenericMenuViewComponent {
public:
    Ref<Label> lbl_score;
    Ref<SceneObject> go_newRecord, go_noRecord;
    Ref<GenericMenuViewBtn> btn_return, btn_shareScreenshot;

    GameOverComponent() { m_keys.i_selected = 1; }  // the main button
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnBack() override;
    void Bind(Binder& binder) override;

private:
    static void ShowResult();
    static void Return();  // the same, and what a trial that ends here has to say
};
