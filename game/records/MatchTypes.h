#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

// The binary records that players of a match send one another. Writers and readers lie beside the messages;
// the server reads this table too, to see whose seat a record speaks for.
struct MatchType {
    uint8_t i_type;      // how an event names it
    size_t i_minLength;  // bytes
    size_t i_maxLength;
    int i_seat;  // the byte that holds the seat spoken for; -1: none does

    static const MatchType* Find(int type);
};

inline constexpr std::array<MatchType, 8> l_matchTypes{{
    {237, 12, 12, 4},    // a flask passed on
    {238, 7, 10000, 4},  // what happened on a board
    {239, 4, 4, -1},     // start and rematch
    {240, 13, 13, 4},    // a stone passed on
    {241, 19, 19, 4},    // a bomb passed on
    {242, 6, 6, 0},      // somebody has finished
    {243, 2, 2, 0},      // somebody's new character
    {244, 3, 8, 0},      // a skill
}};

inline const MatchType* MatchType::Find(int type) {
    for (const MatchType& entry : l_matchTypes) {
        if (entry.i_type == type) return &entry;
    }
    return nullptr;
}
