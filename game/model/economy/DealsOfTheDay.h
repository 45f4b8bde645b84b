#pragma once

#include "game/records/DailyDeals.h"

#include <cstdint>
#include <string>
#include <vector>

// Daily offers of some tools and tickets for gems, each of which can be bought once. Stored in the player's record
// (RandomResult) with price and sold flag; they end at local midnight.
class DealsOfTheDay {
public:
    static constexpr int COUNT = 3;

    static std::vector<DailyDeals>& Today();
    // Draws new deals if due.
    static void PickIfDue(int count);
    // Replaces the deals at the start of a new day.
    static void Begin(int count);

    static void SetEnd();        // sets it to the next midnight
    static int64_t TicksLeft();  // 0: expired

    // Pays and grants the items, saved together. Returns false if already sold or too expensive.
    static bool Buy(DailyDeals& deal);

private:
    static std::vector<DailyDeals> Candidates();
    static bool IsValid(const DailyDeals& deal);
};
