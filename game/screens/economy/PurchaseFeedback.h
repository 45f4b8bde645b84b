#pragma once

#include "engine/scene/Component.h"

struct InAppPurchaseInfo;

// Shows the contents of a purchased pack: hearts and gems are announced and fly to their counters, tools appear at
// once.
class PurchaseFeedback : public Component {
public:
    void _onPurchaseSuccess(const InAppPurchaseInfo& info);
    void _onPurchaseFail(const std::string& id, const std::string& reason);

    void OnFirstFrame() override;
};
