#pragma once

enum class UFOReward;

// Pending prizes of the wheel. A prize is saved in the player's record together with the draw, before the wheel turns,
// and granted after the animation or when the player has used the tool. If the game exits in between, the next start
// grants it.
//
//   const PlayerData::SaveBatch together;
//   PendingPrizes::Add(prize);
//   ...                          // the wheel turns
//   PendingPrizes::Give(prize);     // adds gems or bonus minutes, stores a tool
namespace PendingPrizes {

void Add(UFOReward prize);  // the caller saves
bool Has(UFOReward prize);
bool Remove(UFOReward prize);  // used or declined; the caller saves. Returns false if it wasn't pending
bool Give(UFOReward prize);    // also saves. Returns false if it wasn't pending
void GiveAll();

int GemsOf(UFOReward prize);               // 0 for other prizes
float DoubleGemsMinutes(UFOReward prize);  // duration of the double-gems bonus
bool CanBeKept(UFOReward tool);

}  // namespace PendingPrizes
