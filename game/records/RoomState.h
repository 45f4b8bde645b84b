#pragma once

#include "game/records/PassState.h"
#include "game/records/Skill.h"

#include <vector>

// An active bomb.
struct BombState {
    int i_bID = -1;
    float f_timer = 0;  // seconds since it was created
    int i_charge = 0;   // moves counted towards its next pass

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(i_bID);
        FIELD(f_timer);
        FIELD(i_charge);
    }
};

// The state of a match that doesn't belong to a single board.
struct RoomState {
    float f_startTime = 0;  // by the room's clock
    std::vector<BombState> l_bombs;
    std::vector<PassState> l_pass;  // in flight

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(f_startTime);
        FIELD(l_bombs);
        FIELD(l_pass);
    }
};

// An active skill.
struct ActiveSkill {
    std::vector<std::string> l_IDs;  // affected players
    Skill skill;
    float timer = 0;  // seconds left
};
