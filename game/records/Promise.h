#pragma once

#include "engine/data/Field.h"

#include <algorithm>
#include <string>
#include <vector>

// What the player has won, or watched a video for, and the game server hasn't booked yet: the request as it was
// first made.
struct Promise {
    struct Field {
        std::string s_name, s_value;

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(s_name);
            FIELD(s_value);
        }
    };

    std::string s_command;        // as the server calls it
    std::string s_for;            // the room, character or skin
    std::vector<Field> l_fields;  // what is sent, in this order
    std::string s_server = {};    // which one owes it (GameServer::ID); empty: unknown, so any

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
