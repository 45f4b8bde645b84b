#pragma once

#include "engine/scene/SceneObject.h"
#include "game/model/economy/IAPController.h"
#include "game/model/shell/PlatformSettings.h"

#include <initializer_list>

// Sells everything, and answers when the test says so.
class PretendedStore : public PackStore {
public:
    std::string s_owned;
    std::vector<Answered> l_asked;

    std::optional<Offer> Ask(std::string_view id) const override {
        return Offer{.s_price = "1", .s_sign = {}, .b_isOwned = id == s_owned};
    }
    void Sell(const std::string& /*id*/, Answered answered) override { l_asked.push_back(std::move(answered)); }
};

// The edition knows these packs, of one unit each, as long as this lives.
class OpenStore {
public:
    explicit OpenStore(std::initializer_list<const char*> packs) {
        for (const char* id : packs)
            PlatformSettings::GetCurrentPlatformInfo()->inAppPurchaseInfo.push_back({.ID = id, .amount = 1});
    }
    ~OpenStore() { PlatformSettings::GetCurrentPlatformInfo()->inAppPurchaseInfo.clear(); }
    OpenStore(const OpenStore&) = delete;
    OpenStore& operator=(const OpenStore&) = delete;

    PretendedStore& m_store = SceneObject::Make("Store").Add<PretendedStore>();
};
