#include "game/model/economy/IAPController.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Log.h"
#include "game/model/shell/PlatformSettings.h"

namespace {

Ref<PackStore> m_seller;  // store whose answer is pending

}  // namespace

const InAppPurchaseInfo* IAPController::FindPack(std::string_view id) {
    return PlatformSettings::GetCurrentPlatformInfo()->getInAppPurchaseInfoByID(id);
}

std::optional<StoreKitProduct> IAPController::getStoreKitProductByID(std::string_view id) {
    const PackStore* store = PackStore::Instance;
    return store && FindPack(id) ? store->FindOffer(id) : std::nullopt;
}

void IAPController::Purchase(const std::string& id, const OutcomeCallback& ended) {
    const InAppPurchaseInfo* pack = FindPack(id);
    if (!pack || !PackStore::Instance || m_seller) return CallIfSet(ended, PackStore::Outcome::Cancelled);

    m_seller = PackStore::Instance;
    m_seller->Sell(id, [pack = *pack, ended, isAnswered = false](const PackStore::SaleResult& answer) mutable {
        if (!Ensure(!std::exchange(isAnswered, true), "store: ignored a second answer for {}", pack.ID)) return;
        m_seller = nullptr;
        HandleSale(pack, answer, ended);
    });
}

void IAPController::HandleSale(const InAppPurchaseInfo& pack, const PackStore::SaleResult& answer,
                               const OutcomeCallback& ended) {
    switch (answer.m_ending) {
        case PackStore::Outcome::Bought:
            b_tookMoney = answer.b_tookMoney;
            OnSold(pack);
            b_tookMoney = false;
            break;
        case PackStore::Outcome::Refused: OnPurchaseFail(pack.ID, answer.s_reason); break;
        case PackStore::Outcome::Cancelled: break;
    }
    CallIfSet(ended, answer.m_ending);
}

void IAPController::Purchase(const PriceData& price, const Success& success, const std::function<void()>& fail,
                             const std::function<void()>& cancel) {
    Purchase(price.s_iapID, [=, id = price.s_iapID](PackStore::Outcome ending) {
        if (ending == PackStore::Outcome::Bought && success) success(id, {});
        if (ending == PackStore::Outcome::Refused && fail) fail();
        if (ending == PackStore::Outcome::Cancelled && cancel) cancel();
    });
}
