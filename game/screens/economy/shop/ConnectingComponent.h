#pragma once

#include "game/ui/GenericMenuViewComponent.h"

// A spinner shown while waiting for an external service. It blocks touches and keys. In case the service never replies,
// a touch closes it after some seconds.
class ConnectingComponent : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void Touch();
    void OnBack() override {}
    void OnEnter() override {}
    void Bind(Binder& binder) override;

private:
    double showTime = 0;  // game time at which it was shown
};
