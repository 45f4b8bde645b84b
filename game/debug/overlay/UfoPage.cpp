/*
 * Opens a page that restarts the saucer's controller and offers gems for a rewarded video. The
 * reward follows the path from the button through WatchAds to WatchedAds, which runs as the
 * advertisement's callback.
 */
#include "game/debug/overlay/UfoPage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Sheet.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/Purse.h"
#include "game/screens/economy/UfoController.h"

void UfoPage::Open() {
    if (UfoController* saucer = UfoController::Instance) saucer->Restart();
    Sheet::Show(go_parent, true);
    // Hides the button's own object when no video can be shown; this is decided anew at each Open.
    if (btn_AD) btn_AD->Object().SetActive(AdsController::CanShowIncentivizedAd());
    Sheet::Wire(btn_AD, [this] { WatchAds(); });
    Sheet::Wire(btn_close, [this] { Close(); });
}

void UfoPage::Close() { Sheet::Show(go_parent, false); }

void UfoPage::WatchAds() {
    AdsController::ShowIncentivizedAd([this] { WatchedAds(); }, {});
}

void UfoPage::WatchedAds() { Purse::Give({.i_gems = 1000}, Purse::Saving::Now); }

void UfoPage::Bind(Binder& binder) {
    FIELD(go_parent);
    FIELD(btn_1);
    FIELD(btn_2);
    FIELD(btn_3);
    FIELD(btn_AD);
    FIELD(btn_close);
}
