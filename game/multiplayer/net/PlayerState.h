#pragma once

// One participant of a match.
struct PlayerState {
    int i_index = 0;   // the seat, 1 to 4
};
