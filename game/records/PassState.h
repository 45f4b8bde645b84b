#pragma once

#include "engine/data/Field.h"

#include <string>

// A stone, bomb or flask on its way from one board to another.
struct PassState {
    enum class Type { Stone, Bomb, Flask_A, Flask_B, Flask_C };

    std::string s_from, s_to;    // user IDs
    int x_from = 0, y_from = 0;  // on the sender's board
    int x_to = 0, y_to = 0;      // on the receiver's
    int level = 0;               // of a stone: its strength
    float timer = 0;             // seconds in flight
    int s_bID = -1;              // of a bomb
    int belong = 0;              // whose it is, as a seat
    bool b_hole = false;         // a stone that came to all at once
    bool b_new = false;          // a bomb just made
    Type type = Type::Stone;
    int i_stype = 0;  // of a flask, 0 to 3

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

// What a mark on the own board tells of something that will land there.
enum class IndicatorType { Stone, Bomb, Blackhole, Flask_A, Flask_B, Flask_C };

struct PassStateSmall {
    float f_time;  // seconds until it lands
    int i_tile;    // the cell, x * 6 + y
    int i_lvl;
    int i_from;  // a seat; 0: nobody sent it
    int i_bID;   // -1: no bomb
    IndicatorType type;
};
