#pragma once

#include "game/records/PassState.h"

#include <utility>
#include <vector>

// A player in a match. Rooms store it as JSON with the field names as keys. The server passes on only the fields that
// it knows, so games must do without a new one until the server is updated, too.
struct PlayerState {
    std::string s_uID;  // "ai_" and a number for computer players
    std::string s_name;
    std::string s_theme = "US";  // country of the player's board
    int i_index = 0;             // seat, 1 to 4
    std::string s_cID, s_sID;    // character and skin
    int i_cLvl = 1;              // the character's level
    bool b_win = false;
    bool b_finished = false;  // won, lost or gave up
    float f_finish = 0;       // match time until which the player is known to have played
    int i_place = 0;          // 1 is the best
    bool b_disconnected = false;
    bool b_AI = false;  // a computer plays the board: its own, or in a rematch that of a friend who was away
    int i_mirelle_charge = 0;
    int i_bombs = 0;        // number of bombs created
    float f_idleTimer = 0;  // seconds since the last move
    std::vector<PassState> l_passes;
    bool b_votedRestart = false;
    bool b_votedRestartNo = false;  // left after the match

    bool IsPlayedByHost() const { return b_AI || b_disconnected; }

    // Reads the player's properties from a room. "full" includes the state of the match.
    void UpdateByProperty(const PlayerState& other, bool full) {
        const PlayerState own = std::exchange(*this, other);
        if (full) return;
        i_place = own.i_place;
        i_mirelle_charge = own.i_mirelle_charge;
        i_bombs = own.i_bombs;
        f_idleTimer = own.f_idleTimer;
        l_passes = own.l_passes;
        b_votedRestart = own.b_votedRestart;
        b_votedRestartNo = own.b_votedRestartNo;
    }
    // negative: sits before the other
    int CompareTo(const PlayerState& other) const { return i_index - other.i_index; }

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_uID);
        FIELD(s_name);
        FIELD(s_theme);
        FIELD(i_index);
        FIELD(s_cID);
        FIELD(s_sID);
        FIELD(i_cLvl);
        FIELD(b_win);
        FIELD(b_finished);
        FIELD(f_finish);
        FIELD(i_place);
        FIELD(b_disconnected);
        FIELD(b_AI);
        FIELD(i_mirelle_charge);
        FIELD(i_bombs);
        FIELD(f_idleTimer);
        FIELD(l_passes);
        FIELD(b_votedRestart);
        FIELD(b_votedRestartNo);
    }
};
