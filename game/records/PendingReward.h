#pragma once

#include "engine/data/Field.h"

#include <algorithm>
#include <string>
#include <vector>

// A reward that the player has earned, but the game server hasn't confirmed yet. Contains the original request, so that
// it can be sent again.
struct PendingReward {
    struct Field {
        std::string s_name, s_value;

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(s_name);
            FIELD(s_value);
        }
    };

    std::string s_command;        // the server's command
    std::string s_for;            // id of the room, character or skin
    std::vector<Field> l_fields;  // parameters, in the order in which they are sent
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
