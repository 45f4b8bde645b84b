#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

// The types of binary messages between the players of a match. The server uses this table to check which seat a message
// claims to come from.
struct MatchType {
    uint8_t i_type;      // event code
    size_t i_minLength;  // bytes
    size_t i_maxLength;
    int i_seat;  // offset of the byte with the sender's seat; -1: none

    static const MatchType* Find(int type);
};

inline constexpr std::array<MatchType, 8> l_matchTypes{{
    {237, 12, 12, 4},    // a flask was passed
    {238, 7, 10000, 4},  // changes on a board
    {239, 4, 4, -1},     // start and rematch
    {240, 13, 13, 4},    // a stone was passed
    {241, 19, 19, 4},    // a bomb was passed
    {242, 6, 6, 0},      // a player has finished
    {243, 2, 2, 0},      // a player has changed character
    {244, 3, 8, 0},      // a skill was used
}};

inline const MatchType* MatchType::Find(int type) {
    for (const MatchType& entry : l_matchTypes) {
        if (entry.i_type == type) return &entry;
    }
    return nullptr;
}
