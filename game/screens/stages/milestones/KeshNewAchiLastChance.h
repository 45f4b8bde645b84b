#pragma once

#include "engine/base/Event.h"
#include "engine/widgets/Label.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Shown above the house if no move is possible: one more prize before the game ends. "No" closes the house, too.
class KeshNewAchiLastChance : public GenericMenuViewComponent {
public:
    static inline bool ENTER_WITH_LASTCHANCE = false;  // the screen was opened because no move is possible

    static inline Event<> OnDeclined;

    void OnBeginShow() override;
    void OnBack() override;
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Ref<GenericMenuViewBtn> btn_yes, btn_no;
    Ref<Label> lbl_question;
};
