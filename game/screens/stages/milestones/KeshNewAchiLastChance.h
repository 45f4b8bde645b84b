#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Over the house when no move is left: one more prize before the end.
class KeshNewAchiLastChance : public GenericMenuViewComponent {
public:
    static inline bool ENTER_WITH_LASTCHANCE = false;  // the house was opened by a stuck board

    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Ref<GenericMenuViewBtn> btn_close;
};
