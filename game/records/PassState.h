#pragma once

#include "engine/data/Field.h"

#include <string>

// A stone, bomb or flask that is flying from one board to another.
struct PassState {
    enum class Type { Stone, Bomb, Flask_A, Flask_B, Flask_C };

    std::string s_from, s_to;    // user IDs
    int x_from = 0, y_from = 0;  // on the sender's board
    int x_to = 0, y_to = 0;      // on the receiver's
    int level = 0;               // strength of a stone
    float timer = 0;             // seconds since the start
    int s_bID = -1;              // bomb id
    int belong = 0;              // the owner's seat
    bool b_hole = false;         // a stone that was sent to all players
    bool b_new = false;          // a newly created bomb
    Type type = Type::Stone;
    int i_stype = 0;  // type of a flask, 0 to 3

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_from);
        FIELD(s_to);
        FIELD(x_from);
        FIELD(y_from);
        FIELD(x_to);
        FIELD(y_to);
        FIELD(level);
        FIELD(timer);
        FIELD(s_bID);
        FIELD(belong);
        FIELD(b_hole);
        FIELD(b_new);
        FIELD(type);
        FIELD(i_stype);
    }
};

// A marker on the player's board for something that will land there.
enum class IndicatorType { Stone, Bomb, Blackhole, Flask_A, Flask_B, Flask_C };

struct PassStateSmall {
    float f_time;  // seconds until it lands
    int i_tile;    // cell number x * 6 + y
    int i_lvl;
    int i_from;  // the sender's seat; 0: none
    int i_bID;   // -1: not a bomb
    IndicatorType type;
};
