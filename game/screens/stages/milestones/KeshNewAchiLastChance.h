#pragma once

#include "engine/base/Event.h"
#include "engine/widgets/Label.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Offers one more prize before the game ends, if no move is possible. It stands below the board, which the player looks
// at while deciding; "yes" opens the house with the prizes.
class KeshNewAchiLastChance : public GenericMenuViewComponent {
public:
    static inline bool ENTER_WITH_LASTCHANCE = false;  // the house is opened because no move is possible

    static inline Event<> OnDeclined;

    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnBack() override;
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Ref<GenericMenuViewBtn> btn_yes, btn_no;
    Ref<Label> lbl_question;
    bool b_isAccepted = false;
};
