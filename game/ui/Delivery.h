#pragma once

#include "engine/base/Enums.h"
#include "game/records/UFOReward.h"

#include <optional>

// What counters show: numbers of the player's record and of the game in progress. Tools are the ones the player owns
// plus the ones the game gives.
enum class CounterKind { Gems, Tickets, Hearts, MatchCoins, Rewind, Remove, Renew, Upgrade, Score, Best };

constexpr EnumNames<CounterKind> NamesOf(CounterKind) {
    return {"Gems", "Tickets", "Hearts", "MatchCoins", "Rewind", "Remove", "Renew", "Upgrade", "Score", "Best"};
}

// Rewards flying to their counter. The record is updated at once; the counter adds what the record gained in the frame
// in which the delivery was created only when the delivery lands:
//
//   const Delivery gems(CounterKind::Gems);
//   flight->Play(chest, counter, [gems] { gems.Land(); });
//
// All copies are the same delivery. It lands at the latest when the last copy is destroyed, so a cancelled flight holds
// nothing back.
class Delivery {
public:
    Delivery() = default;  // no delivery
    explicit Delivery(CounterKind what);
    explicit Delivery(UFOReward tool);
    Delivery(const Delivery& other) : Delivery(other.i_tripIndex) {}
    Delivery(Delivery&& other) noexcept : i_tripIndex(std::exchange(other.i_tripIndex, NONE)) {}
    Delivery& operator=(Delivery other) noexcept {
        std::swap(i_tripIndex, other.i_tripIndex);
        return *this;
    }
    ~Delivery();

    void Land() const;  // the counter jumps

    // --- for counters
    static std::optional<int> OwnedAmount(CounterKind what);  // nullopt: no value right now
    static int ArrivedAmount(CounterKind what);               // without what is still flying; call once per frame
    static bool IsUnderWay(CounterKind what);
    static int Landings(CounterKind what);  // number of deliveries landed so far

private:
    static constexpr int NONE = -1;
    explicit Delivery(int trip);

    int i_tripIndex = NONE;
};
