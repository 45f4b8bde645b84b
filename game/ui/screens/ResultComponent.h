#pragma once

#include "game/ui/framework/GenericMenuViewBtn.h"
#include "game/ui/framework/GenericMenuViewComponent.h"
#include "game/ui/framework/KeyboardMatrix.h"

class Label;

// The final score, and home or another round.
class ResultComponent : public GenericMenuViewComponent {
public:
    Ref<Label> lbl_score, lbl_best;
    Ref<SceneObject> go_newRecord, go_noRecord;  // one of them shows
    Ref<GenericMenuViewBtn> btn_home, btn_retry, btn_share;

    void OnBeginShow() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void ShowScore();

    KeyboardMenu m_keys{0};
};
