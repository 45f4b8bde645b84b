#pragma once

#include "engine/data/Field.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A player's account for matches, as stored in the database. Times are Unix milliseconds, 0: none.
struct Account {
    struct Character {
        std::string s_ID;
        int i_level = 1, i_exp = 0;
        int i_energy = 0;
        int64_t i_rest = 0;  // start of the running refill; 0: full
        std::vector<std::string> l_skins;

        bool operator==(const Character&) const = default;
        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(s_ID);
            FIELD(i_level);
            FIELD(i_exp);
            FIELD(i_energy);
            FIELD(i_rest);
            FIELD(l_skins);
        }
    };
    struct Videos {
        std::string s_skin;
        int i_count = 0;
        // Check value of the request that reported the last one; the same value means a repeated request.
        std::string s_check = {};

        bool operator==(const Videos&) const = default;
        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(s_skin);
            FIELD(i_count);
            FIELD(s_check);
        }
    };
    // A public match; without a room there is none.
    struct Battle {
        std::string s_room, s_character;
        int64_t i_start = 0;
        // The reward of the last match; a video grants it once more.
        float f_exp = 0;
        int i_coins = 0;
        int i_place = 0;  // 0: not yet known
        bool b_isDoubled = false;

        bool IsIn(std::string_view room) const { return !s_room.empty() && s_room == room; }
        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(s_room);
            FIELD(s_character);
            FIELD(i_start);
            FIELD(f_exp);
            FIELD(i_coins);
            FIELD(i_place);
            FIELD(b_isDoubled);
        }
    };

    bool b_isNew = true;  // nobody has logged in yet
    std::string s_name;   // empty until the game has sent one
    int i_level = 1, i_exp = 30;
    int i_coins = 0;
    int i_gems = -1;         // as last reported by the game; -1: never
    int64_t i_firstWin = 0;  // a win after this time counts as the first of the day
    std::vector<Character> l_characters;
    std::vector<Videos> l_videos;
    Battle open, last;

    Character* Find(std::string_view id) {
        for (Character& character : l_characters) {
            if (character.s_ID == id) return &character;
        }
        return nullptr;
    }

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(b_isNew);
        FIELD(s_name);
        FIELD(i_level);
        FIELD(i_exp);
        FIELD(i_coins);
        FIELD(i_gems);
        FIELD(i_firstWin);
        FIELD(l_characters);
        FIELD(l_videos);
        FIELD(open);
        FIELD(last);
    }
};
