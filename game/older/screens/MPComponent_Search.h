#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Waits for players around a table. Shows as many occupied seats as there are players, regardless of their actual
// seats.
class MPComponent_Search : public GenericMenuViewComponent {
public:
    Ref<Label> lbl_msg;
    Ref<GenericMenuViewBtn> btn_start, btn_cancel;
    std::vector<Ref<SceneObject>> go_empty, go_joined;
    std::vector<Ref<UITweenerAnimation>> twn_joined;  // "animation_0"
    float f_elaspedTime = 0;                          // seconds since it was opened

    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnFrame() override;
    void OnBack() override;
    void Bind(Binder& binder) override;

private:
    void Cancel();
    bool CloseIfCancelled();
    void ShowSeats(int players);
    int i_shownPlayers = -1;
    bool b_isLooking = false;  // searching for a match
};
