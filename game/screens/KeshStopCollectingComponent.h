#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Withdraws the consent to send data. Only its button does so; a touch anywhere else closes it.
class KeshStopCollectingComponent : public GenericMenuViewComponent {
public:
    void OnCreate() override;
    void OnBeginShow() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    Ref<GenericMenuViewBtn> btn_confirm, btn_cancel, btn_around;
};
