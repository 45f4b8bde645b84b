#pragma once

#include "game/records/KeshGameAchi1Reward.h"

#include <string>
#include <string_view>
#include <vector>

// Which eight prizes lie behind the windows: rows of eight, one of them drawn by weight. The configuration
// may bring other rows as "achGift":
//
//   30%200|500|800|2000|(1,1)|(2,1)|(3,1)|(4,1);30%...     weight % gems or (kind of tool, how many)
//
// A text with a row that isn't whole counts as none. A prize that would give nothing, or take, is 100 gems.
class KeshGameAchi8RewardsConfig {
public:
    static constexpr size_t REWARD_COUNT = 8;
    using Row = std::vector<KeshGameAchi1Reward>;

    static KeshGameAchi8RewardsConfig* GetInstance();

    const Row& GetRandomRewards(int& settingsType);                      // the row and its number, from 1
    const Row& RewardsAt(float drawn, int& settingsType) const;          // drawn: 0 to 100
    bool Parse(std::string_view config);                                 // false changes nothing
    static KeshGameAchi1Reward Mended(const KeshGameAchi1Reward& cell);  // one that can be won

private:
    static bool ParseLine(std::string_view line, float& rate, Row& cells);
    void Choose();  // the text in force

    std::vector<Row> sets;
    std::vector<float> rates;
    bool useDefaultConfig = false;
};
