/*
 * Draws a row of rewards by weight. GetRandomRewards first lets LoadCurrent parse the configured
 * text or the built-in one, then RewardsAt maps a random number to a row. In the text, ';'
 * separates rows, '%' follows the weight and '|' separates cells. The members sets and rates run
 * parallel and are only replaced together.
 */
#include "game/session/milestones/KeshGameAchi8RewardsConfig.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "game/model/player/DraveloData.h"

namespace {

// The weights add up to 99.7, so with the remaining 0.3 the first row has 80.3 percent.
constexpr std::string_view DEFAULT_CONFIG =
    "80%200|500|800|2000|(1,1)|(2,1)|(3,1)|(4,1);"
    "10%(1,1)|(2,1)|(3,1)|(4,1)|(1,1)|(2,1)|(3,1)|(4,1);"
    "1.7%200|500|800|2000|(1,2)|(2,2)|(3,1)|(4,1);"
    "1.6%200|500|800|2000|(1,2)|(2,1)|(3,2)|(4,1);"
    "1.6%200|500|800|2000|(1,2)|(2,1)|(3,1)|(4,2);"
    "1.6%200|500|800|2000|(1,1)|(2,2)|(3,2)|(4,1);"
    "1.6%200|500|800|2000|(1,1)|(2,2)|(3,1)|(4,2);"
    "1.6%200|500|800|2000|(1,1)|(2,1)|(3,2)|(4,2)";

// A number of gems, or a tool such as "(3,2)" with one digit each.
KeshGameAchi1Reward ParseCell(std::string_view cell) {
    constexpr size_t FIXED_ITEM_DATA_LENGTH = 5;
    if (const auto gems = Parse::Int(cell)) return {.gems = *gems};
    // "(3,2)" becomes kind 3 with count 2; "(10,2)" has six characters and yields a default
    // reward.
    if (cell.size() != FIXED_ITEM_DATA_LENGTH || cell[0] != '(' || cell[2] != ',' || cell[4] != ')') return {};
    const auto kind = Parse::Int(cell.substr(1, 1)), count = Parse::Int(cell.substr(3, 1));
    return {.itemType = static_cast<KeshGameAchi1Reward::ItemType>(kind.value_or(0)), .itemCount = count.value_or(0)};
}

}  // namespace

KeshGameAchi8RewardsConfig* KeshGameAchi8RewardsConfig::GetInstance() {
    static KeshGameAchi8RewardsConfig instance;
    return &instance;
}

KeshGameAchi1Reward KeshGameAchi8RewardsConfig::Repaired(const KeshGameAchi1Reward& cell) {
    using ItemType = KeshGameAchi1Reward::ItemType;
    // A kind outside this range, a count of 0 or a negative number of gems becomes 100 gems, so
    // one bad cell doesn't spoil the configuration.
    const bool isTool = cell.itemType >= ItemType::rewind && cell.itemType <= ItemType::upgrade;
    const bool isGood = isTool ? cell.itemCount > 0 : cell.IsGems() && cell.gems > 0;
    return isGood ? cell : KeshGameAchi1Reward{.gems = 100};
}

// --- parsing

bool KeshGameAchi8RewardsConfig::ParseLine(std::string_view line, float& rate, Row& cells) {
    const std::vector<std::string_view> halves = Parse::Split(line, '%');
    if (halves.size() != 2) return false;
    const auto weight = Parse::Float(halves[0]);
    if (!weight) return false;
    rate = *weight;
    for (const std::string_view cell : Parse::Split(halves[1], '|')) cells.push_back(Repaired(ParseCell(cell)));
    // Cells are repaired, but a wrong number of them rejects the row and with it the whole text.
    return cells.size() == REWARD_COUNT;
}

bool KeshGameAchi8RewardsConfig::Parse(std::string_view config) {
    // Parsed into local lists, so a failure leaves the current rows untouched.
    std::vector<Row> rows;
    std::vector<float> weights;
    const std::vector<std::string_view> lines = Parse::Split(config, ';');
    for (size_t i = 0; i < lines.size(); ++i) {
        // Allows a semicolon after the last row.
        if (lines[i].empty()) continue;
        if (!ParseLine(lines[i], weights.emplace_back(), rows.emplace_back())) {
            Log::Error("wrong config,i:{},config:{}", i, config);
            return false;
        }
    }
    if (rows.empty()) return false;
    sets = std::move(rows);
    rates = std::move(weights);
    return true;
}

// --- random selection

// Once a configuration has been loaded, it is used until the program ends; before that, each draw checks for it.
void KeshGameAchi8RewardsConfig::LoadCurrent() {
    if (!sets.empty() && !useDefaultConfig) return;
    const std::string configured = DraveloData::getConfig("achGift");
    // Stays true after an empty or unreadable text, which makes the next draw ask again.
    useDefaultConfig = configured.empty() || !Parse(configured);
    if (useDefaultConfig) Parse(DEFAULT_CONFIG);
}

const KeshGameAchi8RewardsConfig::Row& KeshGameAchi8RewardsConfig::GetRandomRewards(int& settingsType) {
    // Must come first, because RewardsAt needs at least one row. A later reload replaces the rows,
    // so the returned reference shouldn't be kept.
    LoadCurrent();
    return RewardsAt(Random::Shared().Float(0, 100), settingsType);
}

// The remaining probability belongs to the first row.
const KeshGameAchi8RewardsConfig::Row& KeshGameAchi8RewardsConfig::RewardsAt(float drawn, int& settingsType) const {
    for (size_t row = 0; row < sets.size(); ++row) {
        settingsType = static_cast<int>(row) + 1;
        // With the built-in weights, 85 fails against 80, leaves 5 and then falls below 10: the
        // second row, settingsType 2.
        if (drawn < rates[row]) return sets[row];
        drawn -= rates[row];
    }
    settingsType = 1;
    return sets.front();
}
