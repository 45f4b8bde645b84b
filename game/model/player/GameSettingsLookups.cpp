/*
 * Answers what a level, a place or a character is worth, and keeps the pointer to the active
 * settings. A typical lookup asks ClientServerController for the current profile, then the rows
 * loaded by GameSettingsController, and ends with a fixed value or formula. Nothing is cached
 * between calls, so results can change as soon as a profile arrives. The checks for new players
 * compare counters in PlayerData with limits in the configuration instead. SetInstance switches
 * the active settings for GameSettings, GameTuning and LevelTables together.
 */
#include "engine/base/Log.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/TimeController.h"
#include "game/records/Chars.h"
#include "game/rules/GameUtilsBase.h"

// Lookups of costs and rewards in matches and for characters. The game server's tables take precedence over the
// packaged ones.

namespace {

// Initialized with a constant, hence before the dynamic initializer below, whose assignment can't
// be overwritten afterwards. From then on it isn't null, because SetInstance replaces null by its
// own object.
GameSettings* m_settings = nullptr;
// Static initialization: before any code uses it
[[maybe_unused]] const bool b_hasOwnValues = (GameSettings::SetInstance(nullptr), true);

bool IsDryRun() { return ClientServerController::Instance && ClientServerController::Instance->b_dryRun; }

template <class Level>
const Level* Find(const Dictionary<int, Level>& levels, int level) {
    return levels.Get(level);
}
// Null without a controller or without a row for the level; callers then use a fixed value or a
// formula.
const GameSettingsController::MPLvlData* PackagedLevel(int level) {
    const GameSettingsController* controller = GameSettingsController::Instance.Get();
    return controller ? Find(controller->d_mpLvl, level) : nullptr;
}
const GameSettingsController::MPCharLvlData* PackagedCharLevel(int level) {
    const GameSettingsController* controller = GameSettingsController::Instance.Get();
    return controller ? Find(controller->d_mpCharLvl, level) : nullptr;
}

// Entry 0 is unused: levels start at 1.
float ExperienceAt(const std::vector<int>& experience, int level) {
    // With 51 entries, levels 1 to 50 return their entry, while 0, 51 and negative levels return
    // 0.
    const bool isThere = level > 0 && static_cast<size_t>(level) < experience.size();
    return isThere ? static_cast<float>(experience[static_cast<size_t>(level)]) : 0;
}

// Rewards by the server's table, otherwise by the packaged one.
RankRewardProfile RewardFor(int place) {
    static const std::vector<RankRewardProfile> PACKAGED_REWARDS{
        {1, 4, 500, 1000}, {2, 3, 350, 700}, {3, 2, 200, 500}, {4, 1, 100, 400}};
    const GameProfile* server = ClientServerController::CurrentProfile();
    // An empty table from the server counts as not sent and gives way to the packaged one. A table
    // with too few places doesn't: the missing places get a default RankRewardProfile.
    const bool isSent = server && !server->l_rankRewardProfile.empty();
    const std::vector<RankRewardProfile>& rewards = isSent ? server->l_rankRewardProfile : PACKAGED_REWARDS;
    const bool isPlace = place >= 1 && place <= static_cast<int>(rewards.size());
    return isPlace ? rewards[static_cast<size_t>(place - 1)] : RankRewardProfile{};
}

RankRewardProfile FirstWinBonus() {
    const GameProfile* server = ClientServerController::CurrentProfile();
    // Without a profile, the bonus is the default that a new GameProfile starts with.
    return server ? server->firstWin : GameProfile().firstWin;
}

}  // namespace

GameSettings& GameSettings::Instance() { return *m_settings; }

// Keeps the pointer without owning the object, so an owner must pass null before its settings are
// destroyed. The fallback is a local static, constructed on the first call, which makes it usable
// during static initialization.
void GameSettings::SetInstance(GameSettings* settings) {
    static GameSettings ownValues;
    m_settings = settings ? settings : &ownValues;
    GameTuning::SetInstance(m_settings);
    LevelTables::s_instance = m_settings;
}

// --- new players

bool GameSettings::FreeUFO(bool afterClick) const {
    const PlayerData& data = PlayerData::Instance();
    if (!data.b_new_player_free) return false;
    // After the click, the counter already includes it, hence the different comparison. With a
    // limit of 2, the second click is free before (1 < 2) and after it (2 <= 2); the third is
    // refused at 2 < 2.
    return afterClick ? data.i_ufo_clicked <= config.i_ufo_free : data.i_ufo_clicked < config.i_ufo_free;
}

bool GameSettings::FreeContinue() const {
    const PlayerData& data = PlayerData::Instance();
    return data.b_new_player_free && data.i_cont_used < config.i_cont_free;
}

// The limit is in minutes and the game time in seconds: a limit of 5 ends at 300.
bool GameSettings::NoInterAds() const { return PlayerData::Instance().f_game_time < config.f_ad_free_min * 60; }

// --- levels of the player

float GameSettings::GetMPExpForLvlUp(int lvl) const {
    if (const GameProfile* server = ClientServerController::CurrentProfile())
        return ExperienceAt(server->playerProfile.l_exps, lvl);
    // A packaged row holds the experience from the previous level, so the step from level 4 to 5
    // is in row 5. The server's list has the same step in entry 4.
    const auto* next = PackagedLevel(lvl + 1);
    return next ? next->f_lvl_req_exp : 100;
}

// Entry n of the server's list is the step from level n to n + 1, and entry 0 is unused. The size
// is therefore the level reached by the last step: 51 entries end with the step from 50 to 51.
int GameSettings::GetMaxMPLvl() const {
    if (const GameProfile* server = ClientServerController::CurrentProfile())
        return static_cast<int>(server->playerProfile.l_exps.size());
    return GameSettingsController::Instance ? GameSettingsController::Instance->i_maxMpLvl : 0;
}

// Returns the bonus alone, not the whole factor. The server sends factors, so 1.15 becomes 0.15,
// the form that the packaged rows already have. Without a row, the bonus grows by 0.15 per level:
// 0.6 at level 4.
float GameSettings::GetMPCoinMultiplier(int lvl) const {
    const GameProfile* server = ClientServerController::CurrentProfile();
    if (!server) {
        const auto* level = PackagedLevel(lvl);
        return level ? level->f_coin_mul : static_cast<float>(lvl) * 0.15f;
    }
    const std::vector<float>& factors = server->playerProfile.l_mpCoinMultiplier;
    const int count = static_cast<int>(factors.size());
    // Must come before the clamp: for an empty list its bounds would be 0 and -1, and std::clamp
    // is undefined when the lower bound exceeds the upper one.
    if (!Ensure(count > 0, "GetMPCoinMultiplier: the server sent none")) return 1;
    const int index = std::clamp(lvl - 1, 0, count - 1);
    // True when the clamp has moved the index: level 12 with 10 factors uses index 9, and 12
    // differs from 10. The nearest factor is still returned.
    if (lvl != index + 1) Log::Error("GetMPCoinMultiplier _currentLv:{},mp coint multiplier count:{}", lvl, count);
    return factors[static_cast<size_t>(index)] - 1;
}

float GameSettings::GetMPCharExpMultiplier(int lvl) const {
    if (const GameProfile* server = ClientServerController::CurrentProfile()) {
        const std::vector<float>& factors = server->playerProfile.l_charExpMultiplier;
        const int count = static_cast<int>(factors.size());
        // Unlike std::clamp, this order is defined for an empty list and then gives -1. That skips
        // the server's list below and continues with the packaged row.
        const int index = std::min(std::max(lvl - 1, 0), count - 1);
        // The second test is needed for level 0 with an empty list, where the index is -1 and the
        // first comparison finds 0 equal to 0.
        if (lvl != index + 1 || index < 0) {
            Log::Error("GetMPCharExpMultiplier _currentLvl:{},l_charExpMultiplier count:{}", lvl, count);
        }
        if (index >= 0) return factors[static_cast<size_t>(index)] - 1;
    }
    const auto* level = PackagedLevel(lvl);
    return level ? level->f_exp_mul : static_cast<float>(lvl) * 0.1f;
}

// Adds the steps of the completed levels to the experience within the current one. Level 3 with 40
// adds the steps from 1 and from 2; at 100 each, the sum is 240. Level 1 returns the argument
// unchanged.
float GameSettings::GetAccumulatedMPExp(int lvl, float exp) const {
    float sum = exp;
    for (int i = 1; i < lvl; ++i) sum += GetMPExpForLvlUp(i);
    return sum;
}

// --- characters

float GameSettings::GetCharEnergyRefreshTime() const {
    const GameProfile* server = ClientServerController::CurrentProfile();
    return server ? server->f_restTime : 300;
}

int GameSettings::GetMaxCharEnergy() const {
    const GameProfile* server = ClientServerController::CurrentProfile();
    return server ? server->i_maxEnergy : 3;
}

int GameSettings::GetCharMaxLvl() const {
    if (const GameProfile* server = ClientServerController::CurrentProfile())
        return static_cast<int>(server->charUpgradeProfile.l_exp.size());
    return GameSettingsController::Instance ? GameSettingsController::Instance->i_maxCharLvl : 0;
}

// A character's own limit is the length of the upgrade list for its price type. Without a profile,
// for an unknown character or for another price type, the limit shared by the characters applies.
int GameSettings::GetCharMaxLvl(std::string_view id) const {
    const GameProfile* server = ClientServerController::CurrentProfile();
    if (!server) return GetCharMaxLvl();
    const auto found = server->d_charProfile.find(id);
    if (found == server->d_charProfile.end()) return GetCharMaxLvl();
    const CharProfile& prices = found->second;
    switch (prices.priceType) {
        case PriceType::Coin: return static_cast<int>(prices.l_upCoin.size());
        case PriceType::IAP: return static_cast<int>(prices.l_upIap.size());
        case PriceType::MPCoin: return static_cast<int>(prices.l_upMpCoin.size());
        default: return GetCharMaxLvl();
    }
}

float GameSettings::GetCharExpForLvlUp(std::string_view /*id*/, int lvl) const {
    if (const GameProfile* server = ClientServerController::CurrentProfile())
        return ExperienceAt(server->charUpgradeProfile.l_exp, lvl);
    // Shifted by one as for the player's levels: the row of the next level holds the step towards
    // it.
    const auto* next = PackagedCharLevel(lvl + 1);
    return next ? next->f_lvl_up_exp : 100;
}

std::vector<std::string> GameSettings::GetCharSkinList(std::string_view id) const {
    std::string prefix = GameUtilsBase::DefaultSkin(id);
    // Turns "abc1" into "abc". The default skin must not be empty, since pop_back on an empty
    // string is undefined.
    prefix.pop_back();  // the skins of a character differ only in the number
    const GameProfile* server = ClientServerController::CurrentProfile();
    if (!server) return {prefix + "1", prefix + "2"};

    std::vector<std::string> skins;
    for (const SkinProfile& skin : server->l_skinProfile) {
        // An end of 0 or less means no time limit; the start is then ignored too.
        const bool isOffered = skin.d_end <= 0 || TimeController::IsWithinTime(skin.d_start, skin.d_end);
        if (skin.s_ID.starts_with(prefix) && isOffered) skins.push_back(skin.s_ID);
    }
    return skins;
}

// --- editions

std::vector<std::string> GameSettings::CharIDListByGameID(std::string_view gameId) const {
    std::vector<std::string> ids;
    for (const Character& character : CHARACTERS) {
        if (gameId.ends_with(character.country)) ids.emplace_back(character.id);
    }
    if (IsDryRun()) {  // a dry run offers only the first character
        // The minimum keeps an empty list empty; a plain resize to 1 would add an empty id.
        ids.resize(std::min<size_t>(ids.size(), 1));
        return ids;
    }
    const ClientServerController* server = ClientServerController::Instance.Get();
    // Keeps the characters the server knows. It reads the cached profile directly, and without a
    // server object the list ends up empty, with no packaged fallback.
    std::erase_if(ids, [server](const std::string& id) {
        return !server || !server->cache_gameProfile.d_charProfile.contains(id);
    });
    return ids;
}

// An unknown id gives the code of the first country instead of an empty theme.
std::string GameSettings::GetThemeFromCharID(std::string_view id) const {
    const Character* character = Character::Find(id);
    return character ? character->country : COUNTRIES.front().code;
}

// --- rewards

int GameSettings::GetRewardMPCoins(int place) const { return RewardFor(place).i_mpCoin; }
float GameSettings::GetRewardExp(int place) const { return static_cast<float>(RewardFor(place).i_exp); }
float GameSettings::GetRewardCharExp(int place) const { return static_cast<float>(RewardFor(place).i_cExp); }
// The level is ignored here and below: the bonus for the first win is the same at each level.
float GameSettings::GetMPCharExp_FW(int /*lvl*/) const { return static_cast<float>(FirstWinBonus().i_cExp); }
float GameSettings::GetMPCoin_FW(int /*lvl*/) const { return static_cast<float>(FirstWinBonus().i_mpCoin); }
