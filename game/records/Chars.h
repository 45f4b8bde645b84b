#pragma once

#include "game/records/Skill.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

// Ids of the characters.
struct Chars {
    static constexpr const char* hathren = "c1";
    static constexpr const char* quiller = "c2";
    static constexpr const char* mirelle = "c3";
    static constexpr const char* renkin = "c4";
    static constexpr const char* tolvaro = "c5";
    static constexpr const char* baszel = "c6";
    static constexpr const char* ysolde = "c7";
    static constexpr const char* lunard = "c8";

    static const std::array<const char*, 8> ids, names;

    // The numeric part of an id, used in matches. Throws std::invalid_argument if there is none.
    static int ToIndex(const std::string& id) { return std::stoi(id.empty() ? id : id.substr(1)); }
    static std::string ToID(int index) { return "c" + std::to_string(index); }
};

// The characters of matches, one per row. Their skills are implemented in GC_Character.cpp.
struct Character {
    const char* id;
    const char* name;
    const char* country;  // the character's country, whose scenery is shown behind its board
    int side;             // board size
    const char* skill;    // empty: the larger board is its only advantage

    static const Character* Find(std::string_view id);
    static int BoardSideOf(std::string_view id);  // 4 for unknown ids
    static const char* SkillOf(std::string_view id);
};

inline constexpr std::array<Character, 8> CHARACTERS{{
    {Chars::hathren, "Hathren", "US", 4, Skill::hathren},
    {Chars::quiller, "Quiller", "US", 4, Skill::quiller},
    {Chars::mirelle, "Mirelle", "US", 4, Skill::mirelle},
    {Chars::renkin, "Renkin", "US", 4, Skill::renkin},
    {Chars::tolvaro, "Tolvaro", "RU", 4, Skill::tolvaro},
    {Chars::baszel, "Baszel", "RU", 4, Skill::baszel},
    {Chars::ysolde, "Ysolde", "RU", 5, ""},
    {Chars::lunard, "Lunard", "RU", 4, Skill::lunard},
}};

constexpr auto ColumnOf(const char* Character::* column) {
    std::array<const char*, CHARACTERS.size()> values{};
    std::ranges::transform(CHARACTERS, values.begin(), column);
    return values;
}
inline constexpr std::array<const char*, 8> Chars::ids = ColumnOf(&Character::id);
inline constexpr std::array<const char*, 8> Chars::names = ColumnOf(&Character::name);

inline const Character* Character::Find(std::string_view id) {
    const auto found = std::ranges::find(CHARACTERS, id, &Character::id);
    return found == CHARACTERS.end() ? nullptr : &*found;
}

inline int Character::BoardSideOf(std::string_view id) {
    const Character* character = Find(id);
    return character ? character->side : 4;
}

inline const char* Character::SkillOf(std::string_view id) {
    const Character* character = Find(id);
    return character ? character->skill : "";
}
