#pragma once

#include "game/records/PassState.h"
#include "game/records/Skill.h"

#include <vector>

// A bomb that ticks on some board.
struct BombState {
    int i_bID = -1;
    float f_timer = 0;  // seconds since it was lit
    int i_charge = 0;   // moves counted toward its next flight

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(i_bID);
        FIELD(f_timer);
        FIELD(i_charge);
    }
};

// What belongs to no single board of a match.
struct RoomState {
    float f_startTime = 0;  // on the room's clock
    std::vector<BombState> l_bombs;
    std::vector<PassState> l_pass;  // in flight

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(f_startTime);
        FIELD(l_bombs);
        FIELD(l_pass);
    }
};

// A skill that runs.
struct ActiveSkill {
    std::vector<std::string> l_IDs;  // on these players
    Skill skill;
    float timer = 0;  // seconds left
};
