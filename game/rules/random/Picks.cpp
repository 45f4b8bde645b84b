/*
 * Reads one number of a seeded cycle by rebuilding and shuffling the whole order on each call, so
 * that only seed and position need to be stored. For weighted picks, the sum of the weights is the
 * range, and IndexOfSlot turns the number into an item.
 */
#include "game/rules/random/Picks.h"

#include "engine/base/Clock.h"

namespace Tarvik::Utils {

namespace {
std::vector<int> l_random;  // the order of the current cycle
}

int GetNextRandom(int& seed, int& position, int range, bool advance) {
    l_random.resize(static_cast<size_t>(std::max(range, 0)));
    // The same seed gives the same order only if the shuffle starts from the same list.
    std::iota(l_random.begin(), l_random.end(), 0);
    if (advance) AdvanceRandom(seed, position, range);

    Random::Shared().Seed(seed);
    Shuffle(l_random);
    // Prevents later random numbers from depending on the stored seed.
    Random::Shared().Seed(Clock::FrameCount() % 1000);

    const int count = static_cast<int>(l_random.size());
    const int index = std::min(std::max(position, 0), count - 1);
    if (index < 0 || index != position) {
        Log::Error("out of range,_position:{0},random count:{1},_seed:{2},_range:{3},index:{4}", position, count, seed,
                   range, index);
    }
    return index < 0 ? 0 : l_random[static_cast<size_t>(index)];
}

void AdvanceRandom(int& seed, int& position, int range) {
    // With a range of 3, position 2 is the last; the next call returns to 0 and draws a new seed
    // from 1 to 255.
    if (position + 1 < range) {
        ++position;
        return;
    }
    position = 0;
    seed = Random::Shared().Int(1, 256);
}

void AdvanceRandom(int& seed, int& position, const std::vector<int>& l_chance_sort) {
    AdvanceRandom(seed, position, std::accumulate(l_chance_sort.begin(), l_chance_sort.end(), 0));
}

// Weights 2, 0, 3 map slots 0 and 1 to index 0, slots 2 to 4 to index 2, and slot 5 to -1.
int IndexOfSlot(int slot, const std::vector<int>& l_chance_sort) {
    int sum = 0;
    for (size_t i = 0; i < l_chance_sort.size(); ++i) {
        sum += l_chance_sort[i];
        if (slot < sum) return static_cast<int>(i);
    }
    return -1;
}

}  // namespace Tarvik::Utils

int Tarvik::MathUtils::RandomSelectWithWeight(const std::vector<int>& weights) {
    int rest = Random::Fresh().Int(0, std::accumulate(weights.begin(), weights.end(), 0));
    for (size_t i = 0; i < weights.size(); ++i) {
        rest -= weights[i];
        if (rest < 0) return static_cast<int>(i);
    }
    Log::Error("Should not be happening");
    return 0;
}
