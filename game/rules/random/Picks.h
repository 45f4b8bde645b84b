#pragma once

#include "engine/base/Log.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <numeric>
#include <string>
#include <vector>

// Random selection and shuffling. Tarvik::Utils uses the shared generator of the rules; GenericUtils, RandomSortList
// and RandomSelectWithWeight create a new one.
//
// A seeded sequence returns every number once per cycle: `seed` determines the order of 0 .. range - 1, `position` is
// the current index. Both are stored in the player's record, so that restarting the game doesn't change the result. The
// order for a seed must never change in later versions.
//
// Main thread only.
namespace Tarvik::Utils {

// The number at the position. Reseeds the shared generator with the frame number.
int GetNextRandom(int& seed, int& position, int range, bool advance);
void AdvanceRandom(int& seed, int& position, int range);
void AdvanceRandom(int& seed, int& position, const std::vector<int>& l_chance_sort);

// Maps a slot of the cycle to an index by probability; -1 if it is beyond all of them.
int IndexOfSlot(int slot, const std::vector<int>& l_chance_sort);

template <class T>
std::vector<T>& Shuffle(std::vector<T>& list);

// The item at the position of a seeded sequence. The caller advances the position when it uses the item.
template <class T>
T PickFromListFromSeed(int& seed, int& position, const std::vector<int>& l_chance_sort, const std::vector<T>& l_items);
// Logs the whole cycle, with the current item in braces.
template <class T>
void LogListFromSeed(int seed, int position, const std::vector<int>& l_chance_sort, const std::vector<T>& l_items);

template <class T>
T PickFromList(const std::vector<float>& l_chances, const std::vector<T>& l_items);
// Appends `count` different items, or all if there are fewer.
template <class T>
void PickFromList(const std::vector<T>& list, int count, std::vector<T>& output);

template <class T>
std::vector<T> RandomSortList(const std::vector<T>& array);

}  // namespace Tarvik::Utils

namespace Tarvik::MathUtils {
int RandomSelectWithWeight(const std::vector<int>& weights);
}

namespace GenericUtils {
template <class T>
void Shuffle(std::vector<T>& list);
}

// ---

namespace Tarvik::Utils {

namespace Detail {
template <class T>
void ShuffleWith(Random& random, std::vector<T>& list) {
    for (int n = static_cast<int>(list.size()); n > 1;) {
        const auto k = static_cast<size_t>(random.Int(0, n));
        std::swap(list[k], list[static_cast<size_t>(--n)]);
    }
}

template <class T>
T FirstOf(const std::vector<T>& items) {
    return items.empty() ? T{} : items.front();
}

template <class T>
T ItemOfSlot(int slot, const std::vector<int>& chances, const std::vector<T>& items) {
    const int i = IndexOfSlot(slot, chances);
    if (!Ensure(i >= 0, "impossible")) return FirstOf(items);
    const int count = static_cast<int>(items.size());
    if (!Ensure(i < count, "Utils.PickFromListFromSeed l_items.count:{0},i:{1}", count, i)) {
        return FirstOf(items);
    }
    return items[static_cast<size_t>(i)];
}
}  // namespace Detail

template <class T>
std::vector<T>& Shuffle(std::vector<T>& list) {
    Detail::ShuffleWith(Random::Shared(), list);
    return list;
}

template <class T>
T PickFromListFromSeed(int& seed, int& position, const std::vector<int>& l_chance_sort, const std::vector<T>& l_items) {
    if (!Ensure(!l_items.empty(), "Utils.PickFromListFromSeed l_items.Count == 0")) return T{};
    if (!Ensure(!l_chance_sort.empty(), "Utils.PickFromListFromSeed l_chance_sort.Count == 0")) {
        return l_items.front();
    }
    const int range = std::accumulate(l_chance_sort.begin(), l_chance_sort.end(), 0);
    return Detail::ItemOfSlot(GetNextRandom(seed, position, range, false), l_chance_sort, l_items);
}

template <class T>
void LogListFromSeed(int seed, int position, const std::vector<int>& l_chance_sort, const std::vector<T>& l_items) {
    const int range = std::accumulate(l_chance_sort.begin(), l_chance_sort.end(), 0);
    std::string text;
    int at = -1;
    for (int i = 0; i < range; ++i) {
        const int slot = GetNextRandom(seed, at, range, true);
        const std::string item = fmt::format("{}", Detail::ItemOfSlot(slot, l_chance_sort, l_items));
        if (i > 0) text += ", ";
        text += at == position ? "{" + item + "}" : item;
    }
    Log::Info("{}", text);
}

template <class T>
T PickFromList(const std::vector<float>& l_chances, const std::vector<T>& l_items) {
    if (!Ensure(l_chances.size() == l_items.size(), "chance and item count is different")) {
        return Detail::FirstOf(l_items);
    }
    const float draw = Random::Shared().Float(0, std::accumulate(l_chances.begin(), l_chances.end(), 0.0f));
    float total = 0;
    for (size_t i = 0; i < l_items.size(); ++i) {
        total += l_chances[i];
        if (draw <= total) return l_items[i];
    }
    Log::Error("impossible");
    return Detail::FirstOf(l_items);
}

template <class T>
void PickFromList(const std::vector<T>& list, int count, std::vector<T>& output) {
    static std::vector<int> _indices;  // one per T; reused to avoid allocating for each new tile
    _indices.resize(list.size());
    std::iota(_indices.begin(), _indices.end(), 0);
    for (; count > 0 && !_indices.empty(); --count) {
        const int k = Random::Shared().Int(0, static_cast<int>(_indices.size()));
        output.push_back(list[static_cast<size_t>(_indices[static_cast<size_t>(k)])]);
        _indices.erase(_indices.begin() + k);
    }
}

template <class T>
std::vector<T> RandomSortList(const std::vector<T>& array) {
    Random random = Random::Fresh();
    std::vector<T> sorted;
    for (const T& item : array) {
        sorted.insert(sorted.begin() + random.Int(0, static_cast<int>(sorted.size()) + 1), item);
    }
    return sorted;
}

}  // namespace Tarvik::Utils

template <class T>
void GenericUtils::Shuffle(std::vector<T>& list) {
    Random random = Random::Fresh();
    Tarvik::Utils::Detail::ShuffleWith(random, list);
}
