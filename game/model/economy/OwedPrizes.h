#pragma once

enum class UFOReward;

// What a wheel has drawn is the player's before it turns: it is noted in his record together with the draw, and
// handed over once it was shown, or once a won tool was used. Whatever comes between, the next start hands it over.
//
//   const PlayerData::OneWrite together;
//   OwedPrizes::Note(prize);
//   ...                          // the wheel turns
//   OwedPrizes::Give(prize);     // gems and minutes count, a tool is kept
namespace OwedPrizes {

void Note(UFOReward prize);  // the caller saves
bool Has(UFOReward prize);
bool Drop(UFOReward prize);  // used or declined; the caller saves. False: it wasn't owed
bool Give(UFOReward prize);  // and saves. False: it wasn't owed
void GiveAll();

int GemsOf(UFOReward prize);             // 0 for anything else
float DoubleMinutesOf(UFOReward prize);  // in which gems count double
bool CanBeKept(UFOReward tool);

}  // namespace OwedPrizes
