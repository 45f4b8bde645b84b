#pragma once

#include "engine/scene/Component.h"

struct InAppPurchaseInfo;

// What is reported of a newly won player: that he came back on the second day, and what he paid. Nothing in the
// game costs money, so the second waits for a store that takes some.
class AppsFlyerController : public Component {
public:
    void OnFirstFrame() override;
    void OnPause(bool paused) override;

private:
    void trackRichEvent(const InAppPurchaseInfo& product);
    void twoDayRentention();
};
