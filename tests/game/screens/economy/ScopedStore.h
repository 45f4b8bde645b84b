#pragma once

#include "engine/scene/SceneObject.h"
#include "game/model/economy/IAPController.h"
#include "game/model/shell/PlatformSettings.h"

#include <initializer_list>

// A fake store that sells every pack and responds when the test tells it to.
class FakeStore : public PackStore {
public:
    std::string s_owned;
    std::vector<SaleCallback> l_callbacks;

    std::optional<Offer> FindOffer(std::string_view id) const override {
        return Offer{.s_price = "1", .s_icon = {}, .b_isOwned = id == s_owned};
    }
    void Sell(const std::string& /*id*/, SaleCallback callback) override { l_callbacks.push_back(std::move(callback)); }
};

// While this object exists, the given packs are on sale, with one unit each.
class ScopedStore {
public:
    explicit ScopedStore(std::initializer_list<const char*> packs) {
        for (const char* id : packs)
            PlatformSettings::GetCurrentPlatformInfo()->inAppPurchaseInfo.push_back({.ID = id, .amount = 1});
    }
    ~ScopedStore() { PlatformSettings::GetCurrentPlatformInfo()->inAppPurchaseInfo.clear(); }
    ScopedStore(const ScopedStore&) = delete;
    ScopedStore& operator=(const ScopedStore&) = delete;

    FakeStore& m_store = SceneObject::Make("Store").Add<FakeStore>();
};
