#pragma once

#include "engine/scene/Component.h"

struct InAppPurchaseInfo;

// Reports about new players: whether they returned on the second day, and their purchases. Nothing in the game costs
// real money yet, so no purchases are reported.
class AppsFlyerController : public Component {
public:
    void OnFirstFrame() override;
    void OnPause(bool paused) override;

private:
    void trackRichEvent(const InAppPurchaseInfo& product);
    void twoDayRentention();
};
