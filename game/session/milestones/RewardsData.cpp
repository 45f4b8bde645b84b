/*
 * Keeps the prizes and their won flags as JSON in the preferences, and deals a new shuffled set
 * when the stored one can't be used or is used up.
 */
#include "game/session/milestones/RewardsData.h"

#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "game/rules/random/Picks.h"
#include "game/session/milestones/KeshGameAchi8RewardsConfig.h"

namespace {
constexpr const char* KEY = "__RewardsData";
}  // namespace

void RewardsData::Bind(Binder& binder) {
    FIELD(rewards);
    FIELD(gets);
    FIELD(settingsType);
}

RewardsData RewardsData::Load() {
    constexpr size_t COUNT = KeshGameAchi8RewardsConfig::REWARD_COUNT;
    RewardsData stored;
    const bool isRead = Preferences::Has(KEY) && Json::Read(Preferences::Text(KEY), stored);
    // Both lists must have eight entries, since they are read by the same window index.
    if (!isRead || stored.rewards.size() != COUNT || stored.gets.size() != COUNT || stored.NeedRefresh())
        stored.Refresh();
    // Runs after a refresh too, so freshly configured prizes are also repaired.
    for (KeshGameAchi1Reward& reward : stored.rewards) reward = KeshGameAchi8RewardsConfig::Repaired(reward);
    return stored;
}

void RewardsData::Save() const { Preferences::SetText(KEY, Json::Write(*this)); }

void RewardsData::Refresh() {
    const auto& row = KeshGameAchi8RewardsConfig::GetInstance()->GetRandomRewards(settingsType);
    rewards = Tarvik::Utils::RandomSortList(row);
    gets.assign(rewards.size(), false);
}

// True when no flag is false, which includes an empty list.
bool RewardsData::NeedRefresh() const { return std::ranges::find(gets, false) == gets.end(); }

std::vector<int> RewardsData::NotGetIndex() const {
    std::vector<int> left;
    for (size_t i = 0; i < gets.size(); ++i) {
        if (!gets[i]) left.push_back(static_cast<int>(i));
    }
    return left;
}
