#pragma once

#include "game/records/JsonValues.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// Player data exchanged between game and game server. Missing values haven't changed. Times are Unix milliseconds.
//   const WireUser told = FromWire<WireUser>(json);
//   json = ToWire(WireUser{.i_coins = 500});                      {"c":500}
struct WireUser {
    // In addition: {"chars": {ID: Character}, "adItems": {"skins": {ID: number of watched videos}}}.
    static constexpr const char *CHARACTERS_KEY = "chars", *VIDEOS_KEY = "adItems", *SKINS_KEY = "skins";
    static constexpr const char* ROOM_KEY = "rm";  // a JSON null means that the player has left; FromWire skips it

    struct Character {
        std::optional<int> i_energy = {}, i_exp = {}, i_level = {};
        std::optional<std::vector<std::string>> l_skins = {};  // owned skins
        std::optional<std::string> s_skin = {};                // current skin
        std::optional<int64_t> i_refillStart = {};             // start of the current energy refill

        template <class Self, class Visitor>
        static void Each(Self& self, const Visitor& visit) {
            visit("e", self.i_energy);
            visit("exp", self.i_exp);
            visit("lv", self.i_level);
            visit("skins", self.l_skins);
            visit("s", self.s_skin);
            visit("rest", self.i_refillStart);
        }
    };

    std::optional<std::string> s_version = {};                 // of the account; PlayerData::s_hash
    std::optional<int> i_coins = {}, i_exp = {}, i_gems = {};  // i_mpCoins, i_exp and i_coins in PlayerData
    std::optional<std::string> s_lastCharacter = {};
    std::optional<int> i_level = {};
    std::optional<std::string> s_name = {};
    std::optional<int> i_room = {};
    std::optional<int64_t> i_firstWin = {};  // the first win after this time earns a bonus

    template <class Self, class Visitor>
    static void Each(Self& self, const Visitor& visit) {
        visit("hc", self.s_version);
        visit("c", self.i_coins);
        visit("exp", self.i_exp);
        visit("g", self.i_gems);
        visit("lastC", self.s_lastCharacter);
        visit("lv", self.i_level);
        visit("n", self.s_name);
        visit(ROOM_KEY, self.i_room);
        visit("wb", self.i_firstWin);
    }
};

// Throws std::invalid_argument if a member has the wrong type.
template <class Record>
Record FromWire(const Tarvik::Utils::JsonValue& json) {
    Record record;
    Record::Each(record, [&json]<class T>(const char* key, std::optional<T>& field) {
        const auto* value = Tarvik::Utils::Member(json, key);
        if (value && !value->is_null()) field = Tarvik::Utils::Convert<T>(*value);
    });
    return record;
}

template <class Record>
Tarvik::Utils::JsonValue ToWire(const Record& record) {
    auto json = Tarvik::Utils::JsonValue::object();
    Record::Each(record, [&json](const char* key, const auto& field) {
        if (field) json[key] = *field;
    });
    return json;
}
