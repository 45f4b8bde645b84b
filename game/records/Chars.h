#pragma once

#include <array>
#include <string>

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

    static constexpr std::array<const char*, 8> ids{hathren, quiller, mirelle, renkin, tolvaro, baszel, ysolde, lunard};
    static constexpr std::array<const char*, 8> names{"Hathren", "Quiller", "Mirelle", "Renkin",
                                                      "Tolvaro", "Baszel",  "Ysolde",  "Lunard"};

    // As numbers, for matches: what stands behind the letter. What is no number throws std::invalid_argument.
    static int ToIndex(const std::string& id) { return std::stoi(id.empty() ? id : id.substr(1)); }
    static std::string ToID(int index) { return "c" + std::to_string(index); }
};
