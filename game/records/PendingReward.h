#pragma once

#include "engine/data/Field.h"

#include <algorithm>
#include <string>
#include <vector>

// A request to the game server that must not be lost: the start or end of a match, or a reward. Kept, and sent again,
// until the server confirms it.
struct PendingReward {
    struct Field {
        std::string s_name, s_value;

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(s_name);
            FIELD(s_value);
        }
    };

    std::string s_command;        // such as "completeBattle"
    std::string s_for;            // id of the room, character or skin
    std::vector<Field> l_fields;  // parameters in their order; "User" isn't sent, only compared
    std::string s_server = {};    // the server that owes it (GameServer::ID); empty: unknown, so any

    std::string Value(std::string_view name) const {
        const auto found = std::ranges::find(l_fields, name, &Field::s_name);
        return found == l_fields.end() ? std::string() : found->s_value;
    }

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_command);
        FIELD(s_for);
        FIELD(l_fields);
        FIELD(s_server);
    }
};
