#pragma once

#include "game/rules/EventStack.h"
#include "game/rules/TileMap.h"

// One stored game. Board and history are what was read back: a record is written from the live
// ones.
struct Progress {
    bool b_inited = false;
    bool b_valid = false;  // written whole; false between an update and the next writing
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

    bool CanBePlayed() const;       // written whole, with a whole board: nothing else is trusted
    bool IsHistoryOnBoard() const;  // no entry names a cell beyond it

    void Bind(Binder& binder) { Bind(binder, map, l_stack); }
    // The same table over another board and history.
    void Bind(Binder& binder, TileMap& board, EventStacks& history);
};
