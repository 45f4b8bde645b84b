/*
 * Describes the configuration keys in one table and loads their packaged defaults. The table ties
 * each key's name to its section and to the member holding its text, and both the JSON binding and
 * DraveloData work from it. The defaults are parsed once, at the first call of Instance, and stay
 * constant afterwards.
 */
#include "game/model/player/DraveloConfig.h"

#include "engine/data/Json.h"
#include "engine/data/Resources.h"

namespace {

constexpr const char* PATH = "DraveloConfig";

// Takes the key's text and the member pointer from the same token, so the two can't drift apart.
// Renaming a member therefore also renames its key in the asset, in downloaded documents and in
// the preferences.
#define KEY(name, section) \
    DraveloConfig::Key { #name, section, &DraveloConfig::name }
// A new setting needs a member and a row here. Without the row its text is neither read from the
// asset nor known to DraveloData.
const DraveloConfig::Key KEYS[] = {
    KEY(achievement_Level_fraction, "achievement"),
    KEY(achievement_rewardvideo_multiple, "achievement"),
    KEY(achievement_Level, "achievement"),
    KEY(Construction_buy, "achievement"),
    KEY(interstitial_show, "achievement"),
    KEY(interstitial_interval, "achievement"),
    KEY(Headstart_gem, "achievement"),
    KEY(interstitial_show_stage, "achievement"),
    KEY(interstitial_start_stage, "achievement"),
    KEY(wheel_diamonds, "ufoProfile"),
    KEY(wheel_chances, "ufoProfile"),
    KEY(wheel_specific_chances, "ufoProfile"),
    KEY(wheel_diamondtime_config, "ufoProfile"),
    KEY(ufo_Settings, "ufoProfile"),
    KEY(Firebase2Kesh, ""),
    KEY(cpData, "cpHistoricVersion"),
    KEY(customData, "cpHistoricVersion"),
    KEY(adMediationProfile, "cpHistoricVersion"),
    KEY(autoAdType, "cpHistoricVersion"),
    KEY(tickets, "stage_settings"),
    KEY(health_resultpage_remain, "stage_settings"),
    KEY(health_resultpage_probability, "stage_settings"),
    KEY(recover, "stage_settings"),
    KEY(rewards, "stage_settings"),
    KEY(single_interstitial, "stage_settings"),
    KEY(stage_ufo_interval, "stage_settings"),
    KEY(stage_ufo_num, "stage_settings"),
    KEY(achAutoShow, "new_achievement"),
    KEY(achGift, "new_achievement"),
    KEY(_55trialtime, "generalProfile"),
    KEY(themetrial, "generalProfile"),
    KEY(dailyrewards, "generalProfile"),
    KEY(CNtoutiaoadonly, "generalProfile"),
    KEY(count1, "generalProfile"),
    KEY(award1, "generalProfile"),
    KEY(count2, "generalProfile"),
    KEY(award2, "generalProfile"),
    KEY(count3, "generalProfile"),
    KEY(award3, "generalProfile"),
    KEY(special_offer, "worldmap"),
    KEY(dailydeals, "worldmap"),
    KEY(upgrade_theme, "worldmap"),
    KEY(world_collect_info, "worldmap"),
    KEY(levelcontent, "levelupdate"),
};
#undef KEY

DraveloConfig ReadPackaged() {
    DraveloConfig config;
    const auto text = Resources::Load<std::string>(PATH);
    // Without the asset the record keeps its initial state, with empty texts and a fetchTime of 0.
    if (text) Json::Read(*text, config);
    return config;
}

}  // namespace

std::span<const DraveloConfig::Key> DraveloConfig::Keys() { return KEYS; }

const DraveloConfig& DraveloConfig::Instance() {
    static const DraveloConfig packaged = ReadPackaged();
    return packaged;
}

std::string DraveloConfig::Fingerprint() {
    const auto text = Resources::Load<std::string>(PATH);
    // Hashes the raw text rather than the parsed record, so spacing and unknown fields count too.
    // A missing asset is hashed like an empty one.
    return fmt::format("{:x}", std::hash<std::string>()(text ? *text : std::string()));
}

void DraveloConfig::Bind(Binder& binder) {
    // These two are bound by hand because they are not in the table, which also keeps downloaded
    // sections from setting them.
    FIELD(business_config);
    FIELD(fetchTime);
    for (const Key& key : KEYS) binder.Field(key.s_name, this->*key.m_text);
}
