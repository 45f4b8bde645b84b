#pragma once

// Ids of the characters.
struct Chars {
    static constexpr const char* hathren = "c1";
    static constexpr const char* quiller = "c2";
    static constexpr const char* mirelle = "c3";
    static constexpr const char* renkin = "c4";
    static constexpr const char* tolvaro = "c5";
    static constexpr const char* baszel = "c6";
    static constexpr const char* ysolde = "c7";  // plays on a board of side 5
    static constexpr const char* lunard = "c8";
};
