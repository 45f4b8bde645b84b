/*
 * Checks prices against the player's balances, takes payments and decides which bundles are still
 * worth showing. MakePurchase refuses what IsAffordable rejects, then either hands the purchase to
 * the store or pays at once and calls the success callback. Gem payments are also reported to the
 * game server, while MP coins are deducted here only if the server doesn't keep them.
 */
#include "game/model/economy/IAPController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/records/PriceData.h"

namespace {

void ReportGems() {
    if (ClientServerController::Instance) ClientServerController::Instance->ReportG(true, {}, {});
}

// For logged-in players, the game server keeps this balance.
bool AreMPCoinsLocal() {
    const ClientServerController* server = ClientServerController::Instance.Get();
    return !server || server->b_dryRun || !server->b_isLoggedIn;
}

void PayGems(int count) {
    Purse::Take({.i_gems = count}, Purse::Saving::Now);
    ReportGems();
}

void PayMPCoins(int count) {
    // For a logged-in player nothing is deducted or written here, since the server keeps the
    // balance.
    if (!AreMPCoinsLocal()) return;
    PlayerData::Instance().i_mpCoins -= count;
    PlayerData::SaveAndWrite();
}

void PayBoth(const PriceData& price) {
    // Saving is left to the call at the end, so both currencies are written together.
    Purse::Take({.i_gems = price.i_coin}, Purse::Saving::ByCaller);
    if (price.i_coin > 0) ReportGems();
    if (AreMPCoinsLocal()) PlayerData::Instance().i_mpCoins -= price.i_mpCoin;
    PlayerData::SaveAndWrite();
}

}  // namespace

bool GameUtils::IsAffordable(const PriceData& price) {
    const PlayerData& data = PlayerData::Instance();
    switch (price.type) {
        case PriceType::IAP:
        case PriceType::Free:
        // These don't depend on a balance. A price in videos passes here but is refused by the
        // default case in MakePurchase.
        case PriceType::AD: return true;
        case PriceType::Coin: return data.i_coins >= price.i_coin;
        case PriceType::MPCoin: return data.i_mpCoins >= price.i_mpCoin;
        case PriceType::Complex: return data.i_coins >= price.i_coin && data.i_mpCoins >= price.i_mpCoin;
    }
    // Reached for values outside the enumeration; they count as not affordable.
    return false;
}

void GameUtils::MakePurchase(const PriceData& price, Purchased success, std::function<void()> fail,
                             std::function<void()> cancel) {
    // Capturing by reference is enough because the lambda is used only before this function
    // returns. The call for the store copies its captures, as it can run after the arguments are
    // gone.
    const auto refuse = [&fail] {
        if (fail) fail();
    };
    if (!IsAffordable(price)) return refuse();

    switch (price.type) {
        case PriceType::IAP:
            return MainThreadCall::AddCall([=] { IAPController::Purchase(price, success, fail, cancel); });
        case PriceType::Coin: PayGems(price.i_coin); break;
        case PriceType::MPCoin: PayMPCoins(price.i_mpCoin); break;
        case PriceType::Complex: PayBoth(price); break;
        case PriceType::Free: break;
        default: return refuse();
    }
    // Called after the payment, so the callback sees the balance already reduced.
    if (success) success({}, {});
}

void GameUtils::SaveAndReportG() {
    PlayerData::SaveAndWrite();
    ReportGems();
}

bool GameUtils::CanShowBundle(std::string_view id) {
    const std::optional<StoreKitProduct> product = IAPController::getStoreKitProductByID(id);
    if (!product || product->b_isOwned) return false;

    const PlayerData& data = PlayerData::Instance();
    if (id == "headstartBuilding") return !data.b_headstartBuilding;
    if (id == "doubleGem") return !data.b_doubleGem;
    // The two sizes exclude each other: owning either hides both, and from the smaller one the way
    // up is the upgrade below.
    if (id == "freeItemTwoTimes" || id == "freeItemFiveTimes") {
        return !data.b_freeItemTwoTimes && !data.b_freeItemFiveTimes;
    }
    if (id == "freeItemTwoTimesUpgrade") return data.b_freeItemTwoTimes && !data.b_freeItemFiveTimes;
    if (id == "bundle1") {
        // Owning the contents separately hides the bundle just like owning a larger bundle.
        const bool hasAllOfIt = data.b_tripleDaily && data.b_headstartBuilding && data.b_doubleGem;
        return !data.b_bundle2 && !data.b_bundle3 && !hasAllOfIt;
    }
    if (id == "bundle2") return !data.b_bundle3 && !(data.b_bundle1 && data.b_freeItemFiveTimes);
    if (id == "bundle3") return !(data.b_allTheme && data.b_bundle1 && data.b_freeItemFiveTimes);
    if (id == "remove_ads") return !data.b_remove_ads;
    // Products without a rule of their own are shown while the store has them and they aren't
    // owned.
    return true;
}
