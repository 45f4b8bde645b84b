#include "game/model/stages/GiftPicker.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "game/model/player/DraveloConfig.h"
#include "game/model/player/DraveloData.h"
#include "game/rules/random/Picks.h"

namespace {

constexpr int MAX_GIFT_NUMBER = 1'000'000;  // keeps sums in range

int ClampNumber(int number) { return std::clamp(number, 0, MAX_GIFT_NUMBER); }

// Returns nothing if all weights are 0.
std::optional<size_t> Choose(const std::vector<int>& weights) {
    if (std::ranges::all_of(weights, [](int weight) { return weight == 0; })) return std::nullopt;
    return static_cast<size_t>(Tarvik::MathUtils::RandomSelectWithWeight(weights));
}

const Stage::StageData* FindRow(const Stage& table, int stage) {
    const auto row = std::ranges::find_if(table.stageData, [stage](const Stage::StageData& data) {
        return data.minStage <= stage && stage <= data.maxStage;
    });
    return row == table.stageData.end() ? nullptr : &*row;
}

// Returns nothing if the text is empty (after an error) or unreadable.
std::optional<Stage> ParseTable(const std::string& text) {
    Stage table;
    if (!text.empty() && !Json::Read(text, table)) return std::nullopt;
    if (!Ensure(!table.stageData.empty(), "can not find Reward/stage")) return std::nullopt;
    return table;
}

Stage Packaged() { return ParseTable(DraveloConfig::Instance().rewards).value_or(Stage{}); }

// Draws the number of items. Returns nothing if the table is too long.
std::optional<int> PickCount(const Stage::StageData& row, const std::string& key) {
    int count = 0;
    for (const Stage::ProbabilityData& table : row.probabilityData) {
        if (table.probability != key) continue;
        if (table.data.size() > 3) return std::nullopt;
        std::vector<int> weights;
        for (const Stage::Probability& choice : table.data) weights.push_back(ClampNumber(choice.percent));
        const std::optional<size_t> chosen = Choose(weights);
        count = chosen ? table.data[*chosen].number : 0;
    }
    return count;
}

}  // namespace

void GiftPicker::ReadTable() {
    const auto served = DraveloData::config.find("rewards");
    const std::optional<Stage> table = ParseTable(served == DraveloData::config.end() ? "" : served->second);
    _Stage = table ? *table : Packaged();
}

void GiftPicker::PickGifts(bool isReward, int curStage, int times) {
    if (calculateReward(isReward, curStage, times)) return;
    Log::Error("gift: the table has no gift for stage {}", curStage);
    if (calculateReward(false, 1, 1)) return;
    _Stage = Packaged();
    if (!calculateReward(isReward, curStage, times)) _Result = {};
}

int GiftPicker::Count() const { return static_cast<int>(std::ranges::count(_Result, true, &Result::selected)); }

bool GiftPicker::Has(std::string_view name) const {
    return std::ranges::any_of(_Result, [name](const Result& goods) { return goods.selected && goods.name == name; });
}

// Returns false if the table has no gift for this stage.
bool GiftPicker::calculateReward(bool isReward, int curStage, int times) {
    _Result = {};
    const Stage::StageData* row = FindRow(_Stage, curStage);
    if (!row) return false;
    const std::string attempt = times == 1 ? "1" : "2";
    const std::optional<int> count = isReward ? PickCount(*row, "Reward-video-probability-" + attempt) : 1;
    if (!count) return false;
    const std::string key = (isReward ? "Reward-video-" : "Reward-normal-") + attempt;
    for (const Stage::RewardData& list : row->rewardData) {
        if (list.reward != key) continue;
        if (!resetResult(list.data)) return false;
        for (int i = 0; i < std::min<int>(*count, static_cast<int>(_Result.size())); ++i) Pick();
    }
    return true;
}

bool GiftPicker::resetResult(const std::vector<Stage::Data>& items) {
    _Result = {};
    if (items.size() > _Result.size()) return false;
    for (size_t i = 0; i < items.size(); ++i)
        _Result[i] = {
            .name = items[i].name, .number = ClampNumber(items[i].number), .percent = ClampNumber(items[i].percent)};
    return true;
}

// Selects one more item at random.
void GiftPicker::Pick() {
    std::vector<int> weights;
    for (const Result& goods : _Result) weights.push_back(goods.selected ? 0 : goods.percent);
    if (const std::optional<size_t> chosen = Choose(weights)) _Result[*chosen].selected = true;
}
