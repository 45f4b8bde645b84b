#include "game/economy/shop/ShopVideos.h"

#include "engine/base/Clock.h"
#include "engine/data/Texts.h"
#include "game/ads/model/AdsController.h"
#include "game/core/GameController.h"
#include "game/data/PlayerDataController.h"
#include "game/data/tuning/GameSettings.h"
#include "game/economy/BoughtGoods.h"
#include "game/services/FlurryController.h"

namespace {

// One press, one video: fingers tap twice.
bool MayAsk() {
    constexpr double PAUSE = 1;
    static double d_asked = -PAUSE;
    const GameController* session = GameController::Instance;
    if (session && session->MaskAllUIEvent()) return false;
    const double now = Clock::RealTime();
    if (now >= d_asked && now - d_asked < PAUSE) return false;
    d_asked = now;
    return true;
}

}  // namespace

void ShopVideos::Shop_WatchAD() {
    if (!MayAsk()) return;
    AdsController::ShowIncentivizedAd(
        [] {
            FlurryController::Report_Click_Ads_success();
            const int gems = GameSettings::Instance().i_adsReward;
            PlayerData::Instance().SetCoinItem(gems);
            BoughtGoods::AnnounceGems(gems);
        },
        {});
}

void ShopVideos::Shop_WatchAD_ForHeart() {
    if (!MayAsk()) return;
    AdsController::ShowIncentivizedAd(
        [] {
            FlurryController::Report_Click_Ads_success();
            if (PlayerDataController::Instance) PlayerDataController::Instance->GainHeart(1, false);
            PlayerData::SaveAndWrite();
            BoughtGoods::AnnounceHearts(1);
        },
        {});
}
