#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Shown above the house if no move is possible: one more prize before the game ends.
class KeshNewAchiLastChance : public GenericMenuViewComponent {
public:
    static inline bool ENTER_WITH_LASTCHANCE = false;  // the screen was opened because no move is possible

    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Ref<GenericMenuViewBtn> btn_close;
};
