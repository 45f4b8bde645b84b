#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

enum class AdNetworkType { None, GoogleAdmob, Heyzap, Chartboost, Vungle, Mobfox, Ironsource, Mintegral, Default };
constexpr std::array<std::string_view, 9> NamesOf(AdNetworkType) {
    return {"None", "GoogleAdmob", "Heyzap", "Chartboost", "Vungle", "Mobfox", "Ironsource", "Mintegral", "Default"};
}

struct AdNetworkProfile {
    AdNetworkType network = AdNetworkType::None;
    int networkID = 0;
    int weight = 0;  // its chance among the others

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("network", network);
        binder.Field("networkID", networkID);
        binder.Field("weight", weight);
    }
};

// Which networks show advertisements, and how often by themselves.
struct AdMediationProfile {
    std::vector<AdNetworkProfile> adNetworkProfiles;
    std::string bannerNetworkType;
    int autoShowInterstitialInterval = 0;  // seconds; the same below
    int autoShowVideoInterval = 0;
    int autoShowIncentivizedAdInterval = 0;

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("adNetworkProfiles", adNetworkProfiles);
        binder.Field("bannerNetworkType", bannerNetworkType);
        binder.Field("autoShowInterstitialInterval", autoShowInterstitialInterval);
        binder.Field("autoShowVideoInterval", autoShowVideoInterval);
        binder.Field("autoShowIncentivizedAdInterval", autoShowIncentivizedAdInterval);
    }
};
