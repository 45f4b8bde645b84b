#pragma once

#include "game/records/KeshGameAchi1Reward.h"

#include <string>
#include <string_view>
#include <vector>

// The eight prizes behind the windows: one of several rows, selected by weight. The configuration may replace the rows
// with "achGift":
//
//   30%200|500|800|2000|(1,1)|(2,1)|(3,1)|(4,1);30%...     weight % gems or (type of tool, quantity)
//
// Text with an incomplete row is ignored. A prize of zero or less is replaced by 100 gems.
class KeshGameAchi8RewardsConfig {
public:
    static constexpr size_t REWARD_COUNT = 8;
    using Row = std::vector<KeshGameAchi1Reward>;

    static KeshGameAchi8RewardsConfig* GetInstance();

    const Row& GetRandomRewards(int& settingsType);                        // a row and its number, starting at 1
    const Row& RewardsAt(float drawn, int& settingsType) const;            // drawn: a number from 0 to 100
    bool Parse(std::string_view config);                                   // returns false without changes if invalid
    static KeshGameAchi1Reward Repaired(const KeshGameAchi1Reward& cell);  // replaces invalid prizes

private:
    static bool ParseLine(std::string_view line, float& rate, Row& cells);
    void LoadCurrent();  // loads the current configuration

    std::vector<Row> sets;
    std::vector<float> rates;
    bool useDefaultConfig = false;
};
