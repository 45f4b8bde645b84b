#pragma once

#include "game/records/PlayerState.h"

#include <map>
#include <optional>
#include <string_view>

// What a room tells about the players of its match, as JSON: a record for each of them, and who has which seat. Games
// and server read it here, so that no text means two things.
namespace MatchPlayers {

inline constexpr int SEATS = 4;            // numbered from 1
using Seats = std::map<int, std::string>;  // user IDs by seat
struct PlayerEntry {
    int i_ID = 0;  // the seat
    std::string s_uID;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(i_ID);
        FIELD(s_uID);
    }
};

inline constexpr std::string_view COMPUTER_PREFIX = "ai_";  // of the user IDs of computer players
// Whether nobody has ever had that seat. PlayerState::b_AI tells whether a computer plays the board at the moment.
inline bool IsComputerID(std::string_view uID) { return uID.starts_with(COMPUTER_PREFIX); }
bool IsValid(const PlayerState& player);
// Also false for numbers that aren't finite.
bool IsBetween(auto value, decltype(value) lowest, decltype(value) highest) {
    return value >= lowest && value <= highest;
}

// Return nothing for texts that no game writes.
std::optional<PlayerState> Read(std::string_view text, std::string_view uID);
std::optional<Seats> ReadSeats(std::string_view text);
std::string WriteSeats(const Seats& seats);

}  // namespace MatchPlayers
