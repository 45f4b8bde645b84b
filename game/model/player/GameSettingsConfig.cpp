/*
 * Two sources feed the same tuning values: the text 'ufo_Settings' and a GameConfig record.
 * MakeConfig exports the values in force, a document overwrites some of them, and InitFromConfig
 * checks the result and takes it over, so fields that the document omits come back unchanged. The
 * saucer's interval and its free rewards can be set by both sources, and the later call wins.
 */
#include "engine/base/Log.h"
#include "engine/data/Checked.h"
#include "engine/data/DateTime.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/ArrayUtility.h"

// Applies remote configuration to the tuning values.

namespace {

// Lies outside the range that ApplyCount accepts, so it can't be confused with a real amount.
constexpr int UNSPECIFIED = -1;

bool IsInterval(const Range_Float& seconds) {
    // NaN fails the comparisons, and a finite upper end also bounds the lower one. 60 to 120
    // passes; 0 to 60 doesn't.
    return 0 < seconds.from && seconds.from <= seconds.to && std::isfinite(seconds.to);
}

bool IsChance(float value) { return 0 <= value && value <= 1; }

// Numbers: minimum and maximum interval in seconds, free rewards of a new player, chance of gems for a video, chance of
// a store pack.
void ApplyUfoSettings(GameSettings& settings, const std::string& text) {
    std::vector<float> numbers = settings.ufoSettingsFromRemote;
    ArrayUtility::TransferFloatArrayFromString(numbers, text);
    // The size has to be tested first, as the other conditions index the list. The limit on the
    // third number keeps its conversion to int below defined.
    const bool isUsable = numbers.size() >= 5 && IsInterval({numbers[0], numbers[1]}) && 0 <= numbers[2] &&
                          numbers[2] < 1e6f && IsChance(numbers[3]) && IsChance(numbers[4]);
    if (!Ensure(isUsable, "settings: invalid 'ufo_Settings' '{}'; keeping the current values", text)) return;

    // Reached only if all five numbers are valid, so the settings never mix old and new ones. With
    // 60, 120, 3, 0.5 and 0.1, a saucer comes every 60 to 120 s, three rewards are free, and the
    // chances are 50% and 10%.
    settings.range_ufoInterval = {numbers[0], numbers[1]};
    settings.config.i_ufo_free = static_cast<int>(numbers[2]);
    settings.f_ufoGemADChance = numbers[3];
    settings.f_ufoIAPChance = numbers[4];
    settings.ufoSettingsFromRemote = std::move(numbers);
}

// Even two such amounts add up to 2,000,000,000, which still fits into a 32-bit int.
constexpr int MAX_AMOUNT = 1'000'000'000;  // for prices, rewards and counts

void ApplyCount(const char* name, int& inForce, int given) { Checked::Assign(name, inForce, given, 0, MAX_AMOUNT); }
void ApplySeconds(const char* name, float& inForce, float given) {
    Checked::Assign(name, inForce, given, 0, DateTime::SECONDS_PER_YEAR);
}

void ApplyV1040(GameSettings& settings, const GameConfig_v1040& v1040) {
    // Still the marker from MakeConfig if the document didn't set the field; then both rewards
    // keep their possibly different values.
    if (v1040.i_ufoReward_noADs != UNSPECIFIED) {
        ApplyCount("i_ufoReward_noADs", settings.i_ufoGemReward_noAds, v1040.i_ufoReward_noADs);
        ApplyCount("i_ufoReward_noADs", settings.i_ufoGemReward_first, v1040.i_ufoReward_noADs);
    }
    const auto worst = std::ranges::min_element(v1040.i_ufoReward);
    int least = 0;
    // Only the result matters here; least is a throwaway target. The smallest entry is tested for
    // the whole list, so 30, -1, 50 is refused entirely. An empty list is accepted, and testing
    // for it first avoids dereferencing end().
    if (worst == v1040.i_ufoReward.end() || Checked::Assign("i_ufoReward", least, *worst, 0, MAX_AMOUNT)) {
        settings.i_ufoADsReward = v1040.i_ufoReward;
    }
    const Range_Float& interval = v1040.f_ufoInterval;
    const bool isInterval =
        Ensure(IsInterval(interval), "f_ufoInterval: invalid interval from {} to {} s; keeping the current one",
               interval.from, interval.to);
    // Taken as a pair, so a new minimum is never combined with an old maximum.
    if (isInterval) settings.range_ufoInterval = interval;
    ApplySeconds("f_ufoInterval_first", settings.f_ufoInterval_first, v1040.f_ufoInterval_first);
    ApplyCount("i_cost_rewind", settings.i_cost_rewind, v1040.i_cost_rewind);
    ApplyCount("i_cost_remove", settings.i_cost_remove, v1040.i_cost_remove);
    ApplyCount("i_cost_remove2", settings.i_cost_remove2, v1040.i_cost_remove2);
    ApplyCount("i_cost_upgrade", settings.i_cost_upgrade, v1040.i_cost_upgrade);
    ApplyCount("i_adsReward", settings.i_adsReward, v1040.i_adsReward);
    ApplyCount("i_adsReward_Heart", settings.i_adsReward_Heart, v1040.i_adsReward_Heart);
    ApplySeconds("f_adsInterval", settings.f_adsInterval, v1040.f_adsInterval);
    ApplyCount("i_gamesAskRating", settings.i_gamesAskRating, v1040.i_gamesAskRating);
    ApplyCount("i_adsAskRating", settings.i_adsAskRating, v1040.i_adsAskRating);
    ApplySeconds("f_autofill_AI_max", settings.f_autofill_ai_max, v1040.f_autofill_AI_max);
    ApplySeconds("f_autofill_AI_min", settings.f_autofill_ai_min, v1040.f_autofill_AI_min);
}

// Validates the fields that are used directly from the record.
GameConfig ValidateRecord(const GameConfig& inForce, const GameConfig& remote) {
    GameConfig taken = remote;
    for (const auto& [name, field] : std::initializer_list<std::pair<const char*, int GameConfig::*>>{
             {"i_cost_theme", &GameConfig::i_cost_theme},
             {"i_headstart_dc_min", &GameConfig::i_headstart_dc_min},
             {"i_ufo_free", &GameConfig::i_ufo_free},
             {"i_cont_free", &GameConfig::i_cont_free},
             {"i_rec_headstartBuilding", &GameConfig::i_rec_headstartBuilding},
             {"i_rec_doubleGem", &GameConfig::i_rec_doubleGem},
             {"i_rec_freeItemTwoTimes", &GameConfig::i_rec_freeItemTwoTimes},
             {"i_rec_freeItemFiveTimes", &GameConfig::i_rec_freeItemFiveTimes},
             {"i_rec_freeItemTwoTimesUpgrade", &GameConfig::i_rec_freeItemTwoTimesUpgrade},
             {"i_rec_bundle1", &GameConfig::i_rec_bundle1},
             {"i_rec_bundle2_day", &GameConfig::i_rec_bundle2_day},
             {"i_rec_bundle3_day", &GameConfig::i_rec_bundle3_day}}) {
        // Restoring the old value first gives ApplyCount something to keep. With 3 in force, a
        // remote -5 leaves 3, while a remote 4 is taken.
        taken.*field = inForce.*field;
        ApplyCount(name, taken.*field, remote.*field);
    }
    taken.f_ad_free_min = inForce.f_ad_free_min;
    ApplySeconds("f_ad_free_min", taken.f_ad_free_min, remote.f_ad_free_min);
    return taken;
}

}  // namespace

// Works on this object, so it doesn't depend on SetInstance having been called. Both variants end
// up reading the same key from DraveloData.
void GameSettings::InitUfoSettingsFromLocal() { ApplyUfoSettings(*this, AppConfigController::UfoSettings()); }
void GameSettings::InitUfoSettingsFromRemote() { ApplyUfoSettings(Instance(), DraveloData::getConfig("ufo_Settings")); }

GameConfig GameSettings::MakeConfig() const {
    // Brings along the fields that exist only in the record, including an i_ufo_free set by
    // 'ufo_Settings'.
    GameConfig made = config;
    made.s_mp_min_ver_Android = s_mp_min_ver_Android;
    made.s_mp_min_ver_iOS = s_mp_min_ver_iOS;
    made.i_cost_theme = i_cost_theme;
    made.i_headstart_dc_min = i_headstart_dc_min;

    // Starts a fresh block, because the one in config is stored as it was received, including
    // values that ApplyV1040 refused. Each field that ApplyV1040 reads must be filled in here;
    // otherwise a document without it would reset the setting to the record's default.
    GameConfig_v1040& v1040 = made.v1040.emplace();
    v1040.i_ufoReward_noADs = UNSPECIFIED;  // one field for two values that may differ
    v1040.i_ufoReward = i_ufoADsReward;
    v1040.f_ufoInterval = range_ufoInterval;
    v1040.f_ufoInterval_first = f_ufoInterval_first;
    v1040.i_cost_rewind = i_cost_rewind;
    v1040.i_cost_remove = i_cost_remove;
    v1040.i_cost_remove2 = i_cost_remove2;
    v1040.i_cost_upgrade = i_cost_upgrade;
    v1040.i_adsReward = i_adsReward;
    v1040.i_adsReward_Heart = i_adsReward_Heart;
    v1040.f_adsInterval = f_adsInterval;
    v1040.i_gamesAskRating = i_gamesAskRating;
    v1040.i_adsAskRating = i_adsAskRating;
    v1040.f_autofill_AI_max = f_autofill_ai_max;
    v1040.f_autofill_AI_min = f_autofill_ai_min;
    return made;
}

void GameSettings::InitFromConfig(const GameConfig& remote) {
    // A record without this block leaves all of its settings as they are.
    if (remote.v1040) ApplyV1040(*this, *remote.v1040);
    s_mp_min_ver_Android = remote.s_mp_min_ver_Android;
    s_mp_min_ver_iOS = remote.s_mp_min_ver_iOS;
    // This value and the next exist both as members and in config. The members are checked here
    // and the copies in ValidateRecord, under the same limits.
    ApplyCount("i_cost_theme", i_cost_theme, remote.i_cost_theme);
    ApplyCount("i_headstart_dc_min", i_headstart_dc_min, remote.i_headstart_dc_min);
    // Replaces the whole record, so values refused by ValidateRecord survive only because it
    // copies them from the old config.
    config = ValidateRecord(config, remote);
}
