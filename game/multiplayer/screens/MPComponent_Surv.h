#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

// What surrounds the four boards of a match.
class MPComponent_Surv : public GenericMenuViewComponent {
public:
    static inline Ref<MPComponent_Surv> Instance;

    void Reset() {}              // before each match
    void SyncViewsFromMeta() {}  // the players have their seats: each gets his board

    void OnCreate() override {
        GenericMenuViewComponent::OnCreate();
        Instance = this;
    }
};
