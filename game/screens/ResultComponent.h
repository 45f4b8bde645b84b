#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class Label;

// Shows the final score, with buttons for the title and a new game.
class ResultComponent : public GenericMenuViewComponent {
public:
    Ref<Label> lbl_score, lbl_best;
    Ref<SceneObject> go_newRecord, go_noRecord;  // only one is visible
    Ref<GenericMenuViewBtn> btn_home, btn_retry, btn_share;

    ResultComponent() { m_keys.i_selected = 0; }
    void OnBeginShow() override;
    void OnLateFrame() override;
    void OnBack() override;
    void HandleKeys(bool back, bool enter) override;
    void Bind(Binder& binder) override;

private:
    void PlaceButtons();
    Rect m_placedIn;
    void ShowScore();
};
