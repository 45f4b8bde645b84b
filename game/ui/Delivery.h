#pragma once

#include "game/records/UFOReward.h"

#include <array>
#include <optional>
#include <string_view>

// What counters show: numbers of the player's record and of the game in play. Tools are those that he owns and
// those that the game gives him.
enum class Counted { Gems, Tickets, Hearts, MatchCoins, Rewind, Remove, Renew, Upgrade, Score, Best };

constexpr std::array<std::string_view, 10> NamesOf(Counted) {
    return {"Gems", "Tickets", "Hearts", "MatchCoins", "Rewind", "Remove", "Renew", "Upgrade", "Score", "Best"};
}

// Goods on their way to their counter. Whoever gives them pays at once; what the record gains in the frame in which
// they set out is counted when they land:
//
//   const Delivery gems(Counted::Gems);
//   flight->Play(chest, counter, [gems] { gems.Land(); });
//
// Copies are one delivery. It has come at the latest when the last of them is gone: a flight that is broken off holds
// nothing back.
class Delivery {
public:
    Delivery() = default;  // none
    explicit Delivery(Counted what);
    explicit Delivery(UFOReward tool);
    Delivery(const Delivery& other) : Delivery(other.i_trip) {}
    Delivery(Delivery&& other) noexcept : i_trip(std::exchange(other.i_trip, NONE)) {}
    Delivery& operator=(Delivery other) noexcept {
        std::swap(i_trip, other.i_trip);
        return *this;
    }
    ~Delivery();

    void Land() const;  // its counter leaps

    // --- for counters
    static std::optional<int> Owned(Counted what);  // none: there is nothing to say now
    static int Arrived(Counted what);               // less what is still on its way; each frame
    static bool IsUnderWay(Counted what);
    static int Landings(Counted what);  // so far

private:
    static constexpr int NONE = -1;
    explicit Delivery(int trip);

    int i_trip = NONE;
};
