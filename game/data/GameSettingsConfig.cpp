/*
 * Carries tuning values between the live GameSettings members and documents from outside. The
 * saucer's numbers come as one text, from the app's own configuration or the remote one, and are
 * taken all together or not at all. MakeConfig and InitFromConfig are a pair that copies the same
 * members out and in, so a new member needs a line in both. Values without a member of their own
 * live in config, which both of them copy whole.
 */
#include "engine/base/Log.h"
#include "game/data/AppConfigController.h"
#include "game/data/DraveloData.h"
#include "game/data/tuning/GameSettings.h"
#include "game/shell/ArrayUtility.h"

// What documents from outside change in the tuning record.

namespace {

constexpr int NOT_TOLD = -1;

bool IsInterval(const Range_Float& seconds) {
    // NaN fails the comparisons. Since from can't exceed to, testing to alone for infinity covers
    // both ends.
    return 0 < seconds.from && seconds.from <= seconds.to && std::isfinite(seconds.to);
}

// Seconds from and to, free rewards of a new player, chance of gems for a video, chance of a store pack.
void ApplyUfoSettings(GameSettings& settings, const std::string& text) {
    // Works on a copy, so a refused text leaves the stored numbers as they were.
    std::vector<float> numbers = settings.ufoSettingsFromRemote;
    ArrayUtility::TransferFloatArrayFromString(numbers, text);
    // The size is tested first because the rest indexes the list. The limit on the third number
    // keeps its cast to int in range, and NaN fails it as well.
    const bool isUsable = numbers.size() >= 5 && IsInterval({numbers[0], numbers[1]}) && std::abs(numbers[2]) < 1e6f;
    if (!Ensure(isUsable, "settings: 'ufo_Settings' can't be '{}', the saucer stays as it is", text)) return;

    settings.range_ufoInterval = {numbers[0], numbers[1]};
    settings.config.i_ufo_free = static_cast<int>(numbers[2]);
    settings.f_ufoGemADChance = numbers[3];
    settings.f_ufoIAPChance = numbers[4];
    settings.ufoSettingsFromRemote = std::move(numbers);
}

}  // namespace

// The local text changes the object it is called on, the remote one whatever Instance() returns.
void GameSettings::InitUfoSettingsFromLocal() { ApplyUfoSettings(*this, AppConfigController::UfoSettings()); }
void GameSettings::InitUfoSettingsFromRemote() { ApplyUfoSettings(Instance(), DraveloData::getConfig("ufo_Settings")); }

GameConfig GameSettings::MakeConfig() const {
    // Starting from config keeps the fields that no member mirrors; the live members then
    // overwrite their own.
    GameConfig made = config;
    made.s_mp_min_ver_Android = s_mp_min_ver_Android;
    made.s_mp_min_ver_iOS = s_mp_min_ver_iOS;
    made.i_cost_theme = i_cost_theme;
    made.i_headstart_dc_min = i_headstart_dc_min;

    GameConfig_v1040& v1040 = made.v1040.emplace();
    v1040.i_ufoReward_noADs = NOT_TOLD;  // stands for two values that may differ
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

// A document without the v1040 part leaves that part's members as they are, while the versions and
// the two prices at the end are always taken.
void GameSettings::InitFromConfig(const GameConfig& remote) {
    if (remote.v1040) {
        const GameConfig_v1040& v1040 = *remote.v1040;
        // MakeConfig writes -1 here, so reading its own document back keeps both rewards apart.
        // Another number sets both to the same value.
        if (v1040.i_ufoReward_noADs != NOT_TOLD) {
            i_ufoGemReward_noAds = i_ufoGemReward_first = v1040.i_ufoReward_noADs;
        }
        i_ufoADsReward = v1040.i_ufoReward;
        // An unusable interval keeps the present range, though the document's own copy is still
        // stored in config below.
        if (IsInterval(v1040.f_ufoInterval)) range_ufoInterval = v1040.f_ufoInterval;
        f_ufoInterval_first = v1040.f_ufoInterval_first;
        i_cost_rewind = v1040.i_cost_rewind;
        i_cost_remove = v1040.i_cost_remove;
        i_cost_remove2 = v1040.i_cost_remove2;
        i_cost_upgrade = v1040.i_cost_upgrade;
        i_adsReward = v1040.i_adsReward;
        i_adsReward_Heart = v1040.i_adsReward_Heart;
        f_adsInterval = v1040.f_adsInterval;
        i_gamesAskRating = v1040.i_gamesAskRating;
        i_adsAskRating = v1040.i_adsAskRating;
        f_autofill_ai_max = v1040.f_autofill_AI_max;
        f_autofill_ai_min = v1040.f_autofill_AI_min;
    }
    s_mp_min_ver_Android = remote.s_mp_min_ver_Android;
    s_mp_min_ver_iOS = remote.s_mp_min_ver_iOS;
    i_cost_theme = remote.i_cost_theme;
    i_headstart_dc_min = remote.i_headstart_dc_min;
    // Replaces config.i_ufo_free too, so numbers from a saucer text applied earlier give way to
    // the document's; the order of the two calls matters.
    config = remote;
}
