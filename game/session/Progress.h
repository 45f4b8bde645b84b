#pragma once

#include "game/rules/EventStack.h"
#include "game/rules/TileMap.h"

// A saved game. Board and history are used when loading; when saving, the live ones are written.
struct Progress {
    bool b_inited = false;
    bool b_valid = false;  // completely written; false between an update and the next save
    int synVersion = 0;
    TileMap map;
    EventStacks l_stack;  // oldest first
    int i_score = 0;
    float f_time = 0;
    int i_used_rewind = 0, i_used_remove = 0, i_used_remove2 = 0, i_used_upgrade = 0;
    int i_used_rewind_free = 0, i_used_remove_free = 0;
    int i_used_remove2_free = 0, i_used_upgrade_free = 0;
    int i_highest_lvl = 0;
    bool b_continued = false;
    bool b_record = false;
    int i_keshachi_adcount = 0;
    int i_keshachi_Index = 1;
    int i_keshachi_freeclickcount = 0;
    int i_keshachi_stagecount = 0;
    int i_keshachi_showedadcount = 0;
    int i_keshachi_lasthscore = 0;
    int i_keshachi_lasthlevel = 0;
    bool NewLevelFirstOpenDraw = false;

    bool CanBePlayed() const;       // completely written, with a valid board
    bool IsHistoryOnBoard() const;  // the history contains only cells of the board

    void Bind(Binder& binder) { Bind(binder, map, l_stack); }
    // The same fields with another board and history.
    void Bind(Binder& binder, TileMap& board, EventStacks& history);
};
