/*
 * Plain settings records for ad mediation: a list of networks with their weights, a banner network
 * and three intervals. Each record's Bind passes its fields one by one to a binder.
 */
#pragma once

#include "engine/base/Enums.h"
#include "engine/data/Field.h"

#include <string>
#include <vector>

enum class AdNetworkType { None, GoogleAdmob, Heyzap, Chartboost, Vungle, Mobfox, Ironsource, Mintegral, Default };
// The names follow the order of the enumerators, so a new network needs its name at the same
// position: Vungle has value 4 and is the fifth name.
constexpr EnumNames<AdNetworkType> NamesOf(AdNetworkType) {
    return {"None", "GoogleAdmob", "Heyzap", "Chartboost", "Vungle", "Mobfox", "Ironsource", "Mintegral", "Default"};
}

struct AdNetworkProfile {
    AdNetworkType network = AdNetworkType::None;
    int networkID = 0;
    int weight = 1;  // relative probability

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(network);
        FIELD(networkID);
        FIELD(weight);
    }
};

// Which ad networks are used, and how often interstitials are shown automatically.
struct AdMediationProfile {
    std::vector<AdNetworkProfile> adNetworkProfiles;
    // Kept as text, unlike the enum in AdNetworkProfile; the default equals the last name in
    // NamesOf.
    std::string bannerNetworkType = "Default";
    int autoShowInterstitialInterval = -1;  // seconds; below 1: unchanged
    int autoShowVideoInterval = -1;
    int autoShowIncentivizedAdInterval = -1;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(adNetworkProfiles);
        FIELD(bannerNetworkType);
        FIELD(autoShowInterstitialInterval);
        FIELD(autoShowVideoInterval);
        FIELD(autoShowIncentivizedAdInterval);
    }
};
