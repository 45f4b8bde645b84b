#pragma once

#include "engine/scene/Component.h"

struct InAppPurchaseInfo;

// Gives the goods of packs: first what is counted, then what is unlocked, and then tells everybody
// (IAPController::OnPurchaseSuccess). All of it is stored at once.
class PackGrants : public Component {
public:
    static void Give(const InAppPurchaseInfo& pack);  // however it was obtained

    void OnCreate() override;
    void OnDestroy() override;
};
