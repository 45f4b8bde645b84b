#pragma once

#include "game/ui/GenericMenuViewComponent.h"

// A ring that turns while something outside takes its time. Holds touches and keys; who is asked may never answer, so
// after some seconds a touch closes it.
class ConnectingComponent : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void Touch();
    void OnBack() override {}
    void OnEnter() override {}
    void Bind(Binder& binder) override;

private:
    double showTime = 0;  // game time at which it came
};
