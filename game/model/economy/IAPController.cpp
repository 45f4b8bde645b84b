/*
 * Passes a purchase to the active store and turns its result into events and a callback. Purchase
 * looks up the pack, remembers the store while its result is pending and lets HandleSale raise
 * OnSold or OnPurchaseFail; the caller's callback runs last. The overload with PriceData only
 * splits the outcome into three callbacks.
 */
#include "game/model/economy/IAPController.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Log.h"
#include "game/model/shell/PlatformSettings.h"

namespace {

Ref<PackStore> m_pendingStore;  // store whose result is pending

}  // namespace

const InAppPurchaseInfo* IAPController::FindPack(std::string_view id) {
    return PlatformSettings::GetCurrentPlatformInfo()->getInAppPurchaseInfoByID(id);
}

std::optional<StoreKitProduct> IAPController::getStoreKitProductByID(std::string_view id) {
    const PackStore* store = PackStore::Instance;
    return store && FindPack(id) ? store->FindOffer(id) : std::nullopt;
}

void IAPController::Purchase(const std::string& id, const OutcomeCallback& done) {
    const InAppPurchaseInfo* pack = FindPack(id);
    if (!pack || !PackStore::Instance || m_pendingStore) return CallIfSet(done, PackStore::Outcome::Cancelled);

    m_pendingStore = PackStore::Instance;
    // The result comes after this function has returned, so the lambda holds its own copies of the
    // pack and the callback.
    m_pendingStore->Sell(id, [pack = *pack, done, hasResult = false](const PackStore::SaleResult& result) mutable {
        // The exchange returns the former value: false for the first result, true for a second,
        // which must not grant the items again.
        if (!Ensure(!std::exchange(hasResult, true), "store: ignored a second result for {}", pack.ID)) return;
        // Released first, so that listeners and the callback can start the next purchase.
        m_pendingStore = nullptr;
        HandleSale(pack, result, done);
    });
}

void IAPController::HandleSale(const InAppPurchaseInfo& pack, const PackStore::SaleResult& result,
                               const OutcomeCallback& done) {
    switch (result.m_outcome) {
        case PackStore::Outcome::Bought:
            // Set only around OnSold, within which PackGrants raises OnPurchaseSuccess; packs
            // given without a sale thus don't count as paid.
            b_costRealMoney = result.b_costRealMoney;
            OnSold(pack);
            b_costRealMoney = false;
            break;
        case PackStore::Outcome::Refused: OnPurchaseFail(pack.ID, result.s_reason); break;
        case PackStore::Outcome::Cancelled: break;
    }
    CallIfSet(done, result.m_outcome);
}

void IAPController::Purchase(const PriceData& price, const Success& success, const std::function<void()>& fail,
                             const std::function<void()>& cancel) {
    Purchase(price.s_iapID, [=, id = price.s_iapID](PackStore::Outcome outcome) {
        if (outcome == PackStore::Outcome::Bought && success) success(id, {});
        if (outcome == PackStore::Outcome::Refused && fail) fail();
        if (outcome == PackStore::Outcome::Cancelled && cancel) cancel();
    });
}
