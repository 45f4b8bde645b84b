#include "game/model/player/PlayerData.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Preferences.h"
#include "engine/platform/Device.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/records/Chars.h"
#include "game/records/KeshGameAchi1Reward.h"
#include "game/records/NameValidation.h"
#include "game/rules/RulesSession.h"

#include <numeric>

namespace {

constexpr int BUILDING_LEVELS = 17;  // 0 to 16
constexpr int MIN_HIGHEST_LEVEL = 2;

template <class Record, class Key>
auto Find(Record& list, Key Record::value_type::* key, std::string_view id) {
    return std::ranges::find(list, id, key);
}

// The number distinguishes players who haven't entered a name.
std::string NewName() { return fmt::format("{} {}", PlayerData::NEW_PLAYER_NAME, Random::Fresh().Int(10000, 100000)); }

void Replace(std::vector<SaleData>& sales, const SaleData& sale) {
    const std::string id = sale.ID;  // copied: the sale may be an element of the list
    SaleData added = sale;
    std::erase_if(sales, [&](const SaleData& old) { return old.ID == id; });
    sales.push_back(std::move(added));
}

}  // namespace

// --- the current record

PlayerData& PlayerData::Instance() {
    if (PlayerDataController* controller = PlayerDataController::Instance) return controller->data;
    static PlayerData kept;
    return kept;
}

PlayerData PlayerData::Default() {
    PlayerData data;
    data.f_mpExp = 30;
    data.s_version = PlatformSettings::GetCurrentPlatformInfo()->version;
    data.s_name = NewName();
    data.UnlockChar(Chars::hathren);
    data.b_pendingTheme = true;
    return data;
}

bool PlayerData::RepairSizes() {
    constexpr size_t MAX_ID_LENGTH = 32, MAX_CHARACTERS = 32, MAX_SKINS = 32, MAX_VIDEOS = 128;
    bool wasWrong = false;
    const auto replace = [&wasWrong](std::string& text, bool isLong, const char* by) {
        if (isLong) text = by;
        wasWrong |= isLong;
    };
    const auto shorten = [&wasWrong](auto& list, size_t most, auto id) {
        wasWrong |=
            std::erase_if(list, [id](const auto& one) { return std::invoke(id, one).size() > MAX_ID_LENGTH; }) > 0;
        wasWrong |= list.size() > most;
        list.resize(std::min(list.size(), most));
    };
    replace(s_name, !s_name.empty() && !Tarvik::Utils::NameValidation(s_name), "");
    replace(s_hash, s_hash.size() > MAX_ID_LENGTH, "");
    replace(s_cID, s_cID.size() > MAX_ID_LENGTH, Chars::hathren);
    replace(s_csID, s_csID.size() > MAX_ID_LENGTH, "");
    // Characters known to the game come first, so that they are kept.
    std::ranges::stable_partition(l_charData,
                                  [](const CharData& one) { return std::ranges::count(Chars::ids, one.ID) > 0; });
    shorten(l_charData, MAX_CHARACTERS, &CharData::ID);
    for (CharData& character : l_charData) shorten(character.l_csIDs, MAX_SKINS, std::identity());
    shorten(l_adCount, MAX_VIDEOS, &AdData::s_ID);
    return wasWrong;
}

void PlayerData::Validate() {
    if (RepairSizes()) Log::Warning("player: removed oversized values received from a game server");
    if (IsCharLocked(Chars::hathren)) {
        i_mpLv = 1;
        f_mpExp = 0;
        s_name.clear();
        UnlockChar(Chars::hathren);
    }
    const bool isOldDefault = s_name == NEW_PLAYER_NAME && !b_hasEnteredName;  // older versions added no number
    if (s_name.empty() || isOldDefault) s_name = NewName();
    if (l_mergedBuildings.empty()) l_mergedBuildings.resize(BUILDING_LEVELS);
    if (!b_pendingTheme && l_purchasedThemes.empty()) UnlockTheme("US");

    const auto drawSeed = [](int& seed, int& position) {
        if (seed != 0) return;
        seed = Random::Shared().Int(1, 256);
        position = 0;
    };
    drawSeed(seed_free, pos_free);
    drawSeed(seed_AD, pos_AD);
    drawSeed(seed_free_type, pos_free_type);
    drawSeed(seed_AD_type, pos_AD_type);
}

void PlayerData::Save() {
    if (d_disableSave) return;
    if (SaveBatch::i_openBatches > 0) {
        SaveBatch::b_isSaveDue = true;
        return;
    }
    if (PlayerDataController* controller = PlayerDataController::Instance) controller->Save();
}

void PlayerData::SaveAndWrite() {
    Save();
    Instance().Write();
}

void PlayerData::Write() {
    if (d_disableSave || SaveBatch::i_openBatches > 0) return;
    if (PlayerDataController* controller = PlayerDataController::Instance) controller->WriteToDisk();
}

PlayerData::SaveBatch::~SaveBatch() {
    if (--i_openBatches > 0) return;
    if (std::exchange(b_isSaveDue, false)) SaveAndWrite();
}

void PlayerData::AddClamped(int& count, int more) {
    const int64_t sum = static_cast<int64_t>(count) + more;
    count =
        static_cast<int>(std::clamp<int64_t>(sum, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// --- best score and levels

void PlayerData::RaiseHighScore(int score) {
    if (score <= i_hScore) return;
    i_hScore = score;
    if (FinishInit) Tarvik::Utils::Callback(OnNewHighestScore);
}

int PlayerData::GetCurrentHighestLevel(std::string_view theme) const {
    const auto found = Find(l_theme, &ThemeData::s_key, theme);
    return found == l_theme.end() ? MIN_HIGHEST_LEVEL : found->i_hLevel;
}

void PlayerData::SetCurrentHighestLevel(int level, const std::string& theme) {
    const RulesSession* session = RulesSession::Current();
    if (session && session->IsLevelMode()) return;

    auto found = Find(l_theme, &ThemeData::s_key, theme);
    if (found == l_theme.end()) found = l_theme.insert(found, ThemeData{.s_key = theme});
    const bool isRise = level > MIN_HIGHEST_LEVEL && found->i_hLevel < level;
    found->i_hLevel = level;
    Save();
    if (isRise) Tarvik::Utils::Callback(OnNewHighestLevel);
}

int PlayerData::GetTotalHighestLevel() const {
    int highest = MIN_HIGHEST_LEVEL;
    for (const ThemeData& theme : l_theme) highest = std::max(highest, theme.i_hLevel);
    return highest;
}

void PlayerData::AddMerged(int level) {
    if (!Ensure(level >= 0, "player: invalid building level {}", level)) return;
    const auto index = static_cast<size_t>(level);
    if (l_mergedBuildings.size() <= index) l_mergedBuildings.resize(index + 1);
    ++l_mergedBuildings[index];
}

void PlayerData::ClearMerged() { std::ranges::fill(l_mergedBuildings, 0); }

// --- themes

ThemeProperties& PlayerData::RetrieveThemeProperties(const std::string& theme) {
    const auto found = Find(AllThemeProperties, &ThemeProperties::id, theme);
    if (found != AllThemeProperties.end()) return *found;
    return AllThemeProperties.emplace_back(ThemeProperties{.id = theme});
}

void PlayerData::UpgradeThemeLevel(const std::string& theme) {
    ++RetrieveThemeProperties(theme).level;
    SaveAndWrite();
}

void PlayerData::UnlockTheme(const std::string& theme) {
    if (std::ranges::find(l_purchasedThemes, theme) == l_purchasedThemes.end()) l_purchasedThemes.push_back(theme);
}

bool PlayerData::IsThemeUnlocked(std::string_view theme) const {
    return b_allTheme || std::ranges::find(l_purchasedThemes, theme) != l_purchasedThemes.end();
}

std::vector<std::string>& PlayerData::getUseTheme() {
    std::erase_if(l_canUseThemes, [this](const std::string& theme) { return IsThemeUnlocked(theme); });
    return l_canUseThemes;
}

// --- tools and goods

int* PlayerData::PropItem(UFOReward type) {
    switch (type) {
        case UFOReward::Remove: return &remove_count;
        case UFOReward::Rewind: return &rewind_count;
        case UFOReward::Renew: return &renew_count;
        case UFOReward::Upgrade: return &upgrade_count;
        default: return nullptr;  // used immediately, or not a tool
    }
}

int PlayerData::GetPropItem(UFOReward type, int defValue) const {
    const int* count = const_cast<PlayerData*>(this)->PropItem(type);
    return count ? *count : defValue;
}

void PlayerData::SetPropItem(UFOReward type, int value) {
    if (int* count = PropItem(type)) *count = value;
    SaveAndWrite();
}

void PlayerData::AddPropItem(UFOReward type, int value) {
    if (int* count = PropItem(type)) AddClamped(*count, value);
    SaveAndWrite();
}

void PlayerData::SetPropItem(const KeshGameAchi1Reward& reward) {
    using ItemType = KeshGameAchi1Reward::ItemType;
    switch (reward.itemType) {
        case ItemType::rewind: AddClamped(rewind_count, reward.itemCount); break;
        case ItemType::remove: AddClamped(remove_count, reward.itemCount); break;
        case ItemType::renew: AddClamped(renew_count, reward.itemCount); break;
        case ItemType::upgrade: AddClamped(upgrade_count, reward.itemCount); break;
        default: break;  // gems are paid by the caller
    }
}

void PlayerData::UnlockBundle1() {
    PlayerData& data = Instance();
    data.b_headstartBuilding = data.b_doubleGem = data.b_tripleDaily = data.b_bundle1 = true;
}

void PlayerData::UnlockBundle2() {
    UnlockBundle1();
    Instance().b_freeItemFiveTimes = Instance().b_bundle2 = true;
}

void PlayerData::UnlockBundle3() {
    UnlockBundle2();
    Instance().b_allTheme = Instance().b_bundle3 = true;
}

bool PlayerData::IsUserHasPay() const {
    return b_bundle1 || b_bundle2 || b_bundle3 || b_headstartBuilding || b_doubleGem || b_freeItemTwoTimes ||
           b_freeItemFiveTimes;
}

// --- advertising, sales

int PlayerData::GetCurrentAdCount(std::string_view id) const {
    const auto found = Find(l_adCount, &AdData::s_ID, id);
    return found == l_adCount.end() ? 0 : found->i_count;
}

void PlayerData::UpdateAdCount(const std::string& id, int count) {
    auto found = Find(l_adCount, &AdData::s_ID, id);
    if (found == l_adCount.end()) found = l_adCount.insert(found, AdData{.s_ID = id});
    found->i_count = count;
}

void PlayerData::AddGlobalSaleData(const SaleData& sale) { Replace(l_globalSales, sale); }
void PlayerData::AddSaleData(const SaleData& sale) { Replace(l_sales, sale); }

// --- quality

bool PlayerData::b_quality() const {
    if (_quality_cached) return _quality;
    if (!Preferences::Has("quality")) {
        const bool isStrong =
            Device::GraphicsMemory() >= 1024 && Device::ProcessorSpeed() >= 2300 && Device::RenderTargetCount() >= 5;
        Preferences::SetInt("quality", isStrong ? 1 : 0);
    }
    _quality_cached = true;
    return _quality = Preferences::Int("quality") == 1;
}

void PlayerData::SetQuality(bool isHigh) {
    Log::Info("quality: {}", isHigh);
    Preferences::SetInt("quality", isHigh ? 1 : 0);
    _quality = isHigh;
    _quality_cached = true;
    PlayerDataController::OnQualityChanged(isHigh);
}
