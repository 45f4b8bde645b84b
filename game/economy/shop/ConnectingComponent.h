#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

// A ring that turns while something outside takes its time. Holds touches and keys.
class ConnectingComponent : public GenericMenuViewComponent {
public:
    void OnBack() override {}
    void OnEnter() override {}
};
