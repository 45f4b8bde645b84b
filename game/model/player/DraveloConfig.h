#pragma once

#include <cstdint>
#include <span>
#include <string>

class Binder;

// The packaged default for each configuration key, from the asset DraveloConfig.json. Empty where the file has no
// value.
struct DraveloConfig {
    std::string business_config;  // present in the file, but unused
    int64_t fetchTime = 0;

    std::string achievement_Level_fraction, achievement_rewardvideo_multiple, achievement_Level;
    std::string Construction_buy;
    std::string interstitial_show, interstitial_interval;
    std::string Headstart_gem;
    std::string interstitial_show_stage, interstitial_start_stage;
    std::string wheel_diamonds, wheel_chances, wheel_specific_chances, wheel_diamondtime_config;
    std::string ufo_Settings;
    std::string Firebase2Kesh;
    std::string cpData, customData, adMediationProfile, autoAdType;
    std::string tickets;
    std::string health_resultpage_remain, health_resultpage_probability;
    std::string recover, rewards, single_interstitial;
    std::string stage_ufo_interval, stage_ufo_num;
    std::string achAutoShow, achGift;
    std::string _55trialtime, themetrial;
    std::string dailyrewards, CNtoutiaoadonly;
    std::string count1, award1, count2, award2, count3, award3;
    std::string special_offer, dailydeals, upgrade_theme, world_collect_info;
    std::string levelcontent;

    // A key and the only section of a downloaded document that may set it; "": none may.
    struct Key {
        const char* s_name;
        const char* s_section;
        std::string DraveloConfig::* m_text;
    };
    static std::span<const Key> Keys();

    static const DraveloConfig& Instance();  // read on first use
    // Changes whenever the file changes.
    static std::string Fingerprint();

    void Bind(Binder& binder);
};
