#pragma once

#include "engine/base/Event.h"

// What reports tell of the game besides what their caller gives. Whoever knows it answers; without a game
// it is as for a new player.
struct ReportFacts {
    static inline EventWithResult<ReportFacts> OnAsk;

    bool b_hasVideo = false;  // one that earns a reward could run now
    bool b_isStageMode = false;
    bool b_isAtTitle = false;
    bool b_adsRemoved = false;
    int i_boardSide = 4;
    int i_themesForTickets = 0;  // bought so far

    // The stage that is played.
    int i_stage = 0, i_stagePlays = 0, i_stageScore = 0;
    float f_stageSeconds = 0;
};
