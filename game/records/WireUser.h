#pragma once

#include "game/records/JsonValues.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// A player as game and game server tell each other of him. What is absent hasn't changed. Times are Unix
// milliseconds.
//   const WireUser told = FromWire<WireUser>(json);
//   json = ToWire(WireUser{.i_coins = 500});                      {"c":500}
struct WireUser {
    // Beside these fields each user has two objects: characters by ID, and videos watched for each skin.
    static constexpr const char *CHARACTERS = "chars", *VIDEOS = "adItems", *SKINS = "skins";
    static constexpr const char* ROOM = "rm";  // null: he has left it

    struct Character {
        std::optional<int> i_energy = {}, i_exp = {}, i_level = {};
        std::optional<std::vector<std::string>> l_skins = {};  // the owned ones
        std::optional<std::string> s_skin = {};                // the worn one
        std::optional<int64_t> i_rest = {};                    // the running refill counts from here

        template <class Self, class Visitor>
        static void Each(Self& self, const Visitor& visit) {
            visit("e", self.i_energy);
            visit("exp", self.i_exp);
            visit("lv", self.i_level);
            visit("skins", self.l_skins);
            visit("s", self.s_skin);
            visit("rest", self.i_rest);
        }
    };

    std::optional<std::string> s_version = {};  // of the account
    std::optional<int> i_coins = {}, i_exp = {}, i_gems = {};
    std::optional<std::string> s_lastCharacter = {};
    std::optional<int> i_level = {};
    std::optional<std::string> s_name = {};
    std::optional<int> i_room = {};
    std::optional<int64_t> i_firstWin = {};  // the next win from then on pays more

    template <class Self, class Visitor>
    static void Each(Self& self, const Visitor& visit) {
        visit("hc", self.s_version);
        visit("c", self.i_coins);
        visit("exp", self.i_exp);
        visit("g", self.i_gems);
        visit("lastC", self.s_lastCharacter);
        visit("lv", self.i_level);
        visit("n", self.s_name);
        visit(ROOM, self.i_room);
        visit("wb", self.i_firstWin);
    }
};

// Throws std::invalid_argument when a member is of a wrong kind.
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
