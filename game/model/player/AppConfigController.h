#pragma once

#include "engine/base/Enums.h"
#include "engine/base/Event.h"
#include "engine/data/Field.h"
#include "game/records/AdMediationProfile.h"
#include "game/records/CPData.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class ADType { Interstitial, Video, IncentivizedAd, Banner, None };
constexpr EnumNames<ADType> NamesOf(ADType) { return {"Interstitial", "Video", "IncentivizedAd", "Banner", "None"}; }

// Additional values by key, most of them JSON.
struct AppCustomDataUnit {
    std::string key, value;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(key);
        FIELD(value);
    }
};
struct AppCustomData {
    std::vector<AppCustomDataUnit> data;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(data);
    }
};

// Unparsed settings of the wheel and the saucer.
struct WheelConfig {
    std::string ufo_Settings, wheel_diamonds, wheel_chances, wheel_specific_chances, wheel_diamondtime_config;
};

// Typed access to the configuration. RemoteServiceController fills it when the program starts and after each download.
// Values missing in the configuration come from the assets below "appConfig".
class AppConfigController {
public:
    static inline Event<> OnAppConfigUpdated{"AppConfigController.OnAppConfigUpdated"};

    static AppConfigController* GetInstance();

    void updateAppConfig(ADType adType, std::optional<AdMediationProfile> mediation, std::optional<CPData> promotion,
                         std::optional<AppCustomData> custom, WheelConfig wheel);

    ADType getAutoAdType() const { return autoAdType; }
    // Both return null, after an error, if nothing can be read. Valid until the next update.
    const AdMediationProfile* getAdMediationProfile();
    const CPData* getCPData();
    // Keys: "gameConfig", "themeDiscountInfo", "iapExtraInfo", "shopIAP_bundle", "ytDemo". Returns nothing if missing.
    std::optional<std::string> getCustomData(std::string_view key);

    // --- Text values of the configuration
    static std::string getDraveloData(std::string_view key);  // empty for an empty key
    static std::string Count1() { return getDraveloData("count1"); }
    static std::string Count2() { return getDraveloData("count2"); }
    static std::string Count3() { return getDraveloData("count3"); }
    static std::string Award1() { return getDraveloData("award1"); }
    static std::string Award2() { return getDraveloData("award2"); }
    static std::string Award3() { return getDraveloData("award3"); }
    static std::string UfoSettings() { return getDraveloData("ufo_Settings"); }
    static std::string WheelDiamondsSettings() { return getDraveloData("wheel_diamonds"); }
    static std::string WheelChancesSettings() { return getDraveloData("wheel_chances"); }
    static std::string SpecificChances() { return getDraveloData("wheel_specific_chances"); }
    static std::string DiamondTimeConfig() { return getDraveloData("wheel_diamondtime_config"); }
    static std::string AchivementFraction() { return getDraveloData("achievement_Level_fraction"); }
    static std::string AchivementRewardVedio() { return getDraveloData("achievement_rewardvideo_multiple"); }
    static std::string AchivementLevel() { return getDraveloData("achievement_Level"); }
    static std::string Dailyrewards() { return getDraveloData("dailyrewards"); }

private:
    ADType autoAdType = ADType::Interstitial;
    std::optional<AdMediationProfile> adMediationProfile;
    std::optional<CPData> cpData;
    std::optional<AppCustomData> customData;
    WheelConfig wheelConfig;
};
