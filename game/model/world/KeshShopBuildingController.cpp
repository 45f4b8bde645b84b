/*
 * Sets the prices of the building tiles, creates one shop cell per level and remembers which cell
 * is being bought. ReadPrices() takes the prices from the setting, and CalCellDatas() turns them
 * into cells in the player's record, some of them paid by video. The selection is kept as a level
 * and looked up in the record on each request, so it outlives a replaced list.
 */
#include "game/model/world/KeshShopBuildingController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ArrayUtility.h"
#include "game/model/themes/ThemeController.h"

REGISTER_COMPONENT(KeshShopBuildingController);

void KeshShopBuildingController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(buyPrice);
    FIELD(buyPriceModify_level);
    FIELD(buyPriceModify_count);
    FIELD(buyPrice_ADrate);
    binder.Method("CalCellDatas", this, &KeshShopBuildingController::CalCellDatas);
}

void KeshShopBuildingController::OnCreate() {
    Instance = this;
    DraveloData::OnFetchFinish.Add(this, &KeshShopBuildingController::ReadPrices);
}

// Applies all four prices or none.
void KeshShopBuildingController::ReadPrices() {
    const std::string text = DraveloData::getConfig("Construction_buy");
    // Without a setting the current prices stay, and this isn't an error.
    if (text.empty()) return;
    constexpr float MAX_PRICE = 1e6f;
    std::vector<float> numbers;
    ArrayUtility::TransferFloatArrayFromString(numbers, text);
    // The size is tested first, since the later conditions index the list. A text such as
    // "600,2,1.17,0.2" passes. The upper limit also rejects NaN and infinity and keeps the price
    // within the range of int.
    const bool isWhole = numbers.size() == 4 && std::ranges::count(text, ',') == 3 && numbers[0] >= 1 &&
                         std::ranges::all_of(numbers, [](float number) { return number <= MAX_PRICE; }) &&
                         numbers[1] > 0 && numbers[2] > 0 && numbers[3] >= 0 && numbers[3] <= 1;
    if (!isWhole) return Log::Error("wrong info:{}", text);
    // Drops the fraction, so 600.9 becomes 600; the check for at least 1 rules out a price of 0.
    buyPrice = static_cast<int>(numbers[0]);
    buyPriceModify_level = numbers[1];
    buyPriceModify_count = numbers[2];
    buyPrice_ADrate = numbers[3];
}

// --- cells

std::vector<BuildShopCellData>& KeshShopBuildingController::cellDatas() {
    auto& cells = PlayerData::Instance().cellDatas_BuildShop;
    // CalCellDatas() fills the same optional that cells refers to, so the next line sees its
    // result.
    if (!cells && Instance) Instance->CalCellDatas();
    return cells ? *cells : cells.emplace();
}

void KeshShopBuildingController::CalCellDatas() {
    // The selection is only a level, so it would otherwise carry over to the new cell of that
    // level.
    Deselect();
    const std::vector<int> videos = PickVideoLevels();
    // Must be collected before emplace() below destroys the old cells.
    std::vector<int> watched;  // remain paid in the next game
    for (const BuildShopCellData& cell :
         PlayerData::Instance().cellDatas_BuildShop.value_or(std::vector<BuildShopCellData>{})) {
        if (cell.b_isWatched) watched.push_back(cell.level());
    }
    auto& cells = PlayerData::Instance().cellDatas_BuildShop.emplace();
    for (int level = startBuildLevel; level <= endBuildLevel; ++level) {
        const bool isPaidByVideo = std::ranges::find(videos, level) != videos.end();
        cells.emplace_back().Init(startBuildLevel, buyPrice, buyPriceModify_count, buyPriceModify_level, isPaidByVideo,
                                  level);
        cells.back().b_isWatched = std::ranges::find(watched, level) != watched.end();
    }
}

// Shuffles the levels reached so far and keeps the rounded share. With a highest level of 12 there
// are eight levels from 5 on, and 8 * 0.2 = 1.6 gives two videos; below level 5 there are none.
std::vector<int> KeshShopBuildingController::PickVideoLevels() const {
    const int highest = PlayerData::Instance().GetCurrentHighestLevel(ThemeController::s_theme);
    std::vector<int> levels;
    for (int level = startBuildLevel; level <= highest; ++level) levels.push_back(level);
    levels = GetRandomList(std::move(levels));
    const float share = buyPrice_ADrate * static_cast<float>(levels.size());
    levels.resize(std::min(levels.size(), static_cast<size_t>(std::nearbyint(share))));
    return levels;
}

std::vector<int> KeshShopBuildingController::GetRandomList(std::vector<int> list) {
    constexpr double MILLISECONDS = 1000;
    const double now = Clock::WallTime();
    // The seed is the millisecond part of the current time: 12.345 gives about 345.
    Random random(static_cast<int>((now - std::floor(now)) * MILLISECONDS));
    std::vector<int> shuffled;
    while (!list.empty()) {
        const auto drawn = list.begin() + random.Int(0, static_cast<int>(list.size()) - 1);
        shuffled.push_back(*drawn);
        // Removing the drawn element makes each one appear exactly once in the result and ends the
        // loop.
        list.erase(drawn);
    }
    return shuffled;
}

bool KeshShopBuildingController::HaveADCell() {
    // Looks at the record directly, so that asking doesn't create the cells as cellDatas() would.
    const auto& cells = PlayerData::Instance().cellDatas_BuildShop;
    return cells && AdsController::CanShowIncentivizedAd() &&
           std::ranges::any_of(*cells, &BuildShopCellData::CostsVideo);
}

// --- current purchase

BuildShopCellData* KeshShopBuildingController::curSelected() {
    auto& cells = PlayerData::Instance().cellDatas_BuildShop;
    // 0 is free to mean "nothing selected" because the levels start at startBuildLevel.
    if (!cells || i_selectedLevel == 0) return nullptr;
    const auto found = std::ranges::find(*cells, i_selectedLevel, &BuildShopCellData::_level);
    // Points into the stored list, so it must not be kept across CalCellDatas().
    return found == cells->end() ? nullptr : &*found;
}

void KeshShopBuildingController::Select(const BuildShopCellData& cell) { i_selectedLevel = cell.level(); }
