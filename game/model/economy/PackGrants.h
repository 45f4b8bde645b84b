#pragma once

#include "engine/scene/Component.h"

struct InAppPurchaseInfo;

// Grants the content of packs: first the amounts, then the unlocks; then raises IAPController::OnPurchaseSuccess. All
// of it is saved at once.
class PackGrants : public Component {
public:
    static void Give(const InAppPurchaseInfo& pack);  // also for packs that weren't bought

    void OnCreate() override;
    void OnDestroy() override;
};
