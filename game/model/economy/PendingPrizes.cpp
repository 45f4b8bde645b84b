/*
 * Keeps prizes that were won but not yet handed over as a list in the player's record. Add notes a
 * prize and Remove strikes it off, both without saving; Give removes, grants and saves in one
 * batch, and GiveAll empties the list that way. Grant asks GemsOf, then DoubleGemsMinutes, where 0
 * means a prize of another kind, and otherwise adds a tool.
 */
#include "game/model/economy/PendingPrizes.h"

#include "game/model/economy/WheelSettings.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/Purse.h"

namespace PendingPrizes {
namespace {

void Grant(UFOReward prize) {
    PlayerData& player = PlayerData::Instance();
    if (const int gems = GemsOf(prize)) return Purse::Give({.i_gems = gems}, Purse::Saving::ByCaller);
    if (const float minutes = DoubleGemsMinutes(prize); minutes > 0)
        return PlayerDataController::ExtendDoubleCoin(minutes);
    // A prize that works immediately can't be stored: give its counterpart
    player.AddPropItem(CanBeKept(prize) ? prize : UFOReward::Remove, 1);
}

}  // namespace

// Stored as a number, so the values of existing UFOReward entries must not change.
void Add(UFOReward prize) { PlayerData::Instance().l_pendingPrizes.push_back(static_cast<int>(prize)); }

bool Has(UFOReward prize) {
    const std::vector<int>& pending = PlayerData::Instance().l_pendingPrizes;
    return std::ranges::find(pending, static_cast<int>(prize)) != pending.end();
}

bool Remove(UFOReward prize) {
    std::vector<int>& pending = PlayerData::Instance().l_pendingPrizes;
    const auto found = std::ranges::find(pending, static_cast<int>(prize));
    if (found == pending.end()) return false;
    // Erases one entry only: a prize won twice stays in the list once.
    pending.erase(found);
    return true;
}

bool Give(UFOReward prize) {
    const PlayerData::SaveBatch together;
    // Removing comes first, so a prize is granted only if it was pending, and once per entry.
    if (!Remove(prize)) return false;
    Grant(prize);
    PlayerData::SaveAndWrite();
    return true;
}

void GiveAll() {
    const PlayerData::SaveBatch together;
    // Each Give finds the front entry and erases it, so the loop ends.
    while (!PlayerData::Instance().l_pendingPrizes.empty()) {
        Give(static_cast<UFOReward>(PlayerData::Instance().l_pendingPrizes.front()));
    }
}

int GemsOf(UFOReward prize) {
    const auto set = [](size_t index) { return static_cast<int>(WheelSettings::gemsFromRemote[index]); };
    switch (prize) {
        case UFOReward::gem_30: return 30;
        case UFOReward::gem_40: return 40;
        case UFOReward::gem_50: return 50;
        // These three amounts come from the settings, not from the number in the name.
        case UFOReward::gem_500: return set(0);
        case UFOReward::gem_800: return set(1);
        case UFOReward::gem_1200: return set(2);
        case UFOReward::gem_1000: return 1000;
        case UFOReward::gem_1500: return 1500;
        case UFOReward::gem_2000: return 2000;
        default: return 0;
    }
}

float DoubleGemsMinutes(UFOReward prize) {
    switch (prize) {
        case UFOReward::gem2_3m: return 3;
        case UFOReward::gem2_10m: return WheelSettings::timeSecFromRemote[0];
        case UFOReward::gem2_20m: return WheelSettings::timeSecFromRemote[1];
        case UFOReward::gem2_30m: return 30;
        default: return 0;
    }
}

// The default of -1 marks a tool without a stored count; a count of 0 still means that it can be
// kept.
bool CanBeKept(UFOReward tool) { return PlayerData::Instance().GetPropItem(tool, -1) >= 0; }

}  // namespace PendingPrizes
