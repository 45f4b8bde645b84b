/*
 * Shows the shop and pays the player once a rewarded video reports success. Open wires the
 * buttons, and the video button leads through WatchAds to WatchedAds, which gives the gems.
 */
#include "game/debug/overlay/ShopPage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Sheet.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/Purse.h"

void ShopPage::Open() {
    Sheet::Show(go_parent, true);
    // Asked once per Open, so the offer doesn't appear or vanish while the page stays visible.
    Sheet::Show(go_AD, AdsController::CanShowIncentivizedAd());
    Sheet::Wire(btn_AD, [this] { WatchAds(); });
    Sheet::Wire(btn_close, [this] { Close(); });
}

void ShopPage::Close() { Sheet::Show(go_parent, false); }

void ShopPage::WatchAds() {
    AdsController::ShowIncentivizedAd([this] { WatchedAds(); }, {});
}

void ShopPage::WatchedAds() { Purse::Give({.i_gems = 500}, Purse::Saving::Now); }

void ShopPage::Bind(Binder& binder) {
    FIELD(go_parent);
    FIELD(btn_AD);
    FIELD(go_AD);
    FIELD(btn_close);
}
