#pragma once

#include "game/records/DailyDeals.h"

#include <cstdint>
#include <string>
#include <vector>

// Some tools and tickets for gems, drawn anew each day: one purchase each. They lie in the player's record
// (RandomResult), with price and sold mark, and end at local midnight.
class DealsOfTheDay {
public:
    static constexpr int COUNT = 3;

    static std::vector<DailyDeals>& Today();
    // Draws new ones, if that is due.
    static void Draw(int count);
    // A new day: the old ones are over.
    static void Begin(int count);

    static void SetEnd();                         // the next midnight
    static int64_t TicksLeft();                   // 0: over
    static constexpr int64_t TICKS = 10'000'000;  // a second

    // Pays and gives the goods; both are stored at once. False: sold already, or too dear.
    static bool Buy(DailyDeals& deal);

private:
    static std::vector<DailyDeals> Candidates();
    static bool IsSound(const DailyDeals& deal);
    static int64_t LocalTicks();  // since the year 1
};
