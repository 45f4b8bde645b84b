#pragma once

#include "engine/base/Event.h"

// State of the game that reports include in addition to their arguments. Filled by the listeners of OnAsk; the defaults
// are those of a new player.
struct ReportFacts {
    static inline EventWithResult<ReportFacts> OnAsk;

    bool b_hasVideo = false;  // a rewarded video is available
    bool b_isStageMode = false;
    bool b_isAtTitle = false;
    bool b_adsRemoved = false;
    int i_boardSide = 4;
    int i_themesForTickets = 0;  // number of themes bought with tickets

    // The current stage.
    int i_stage = 0, i_stagePlays = 0, i_stageScore = 0;
    float f_stageSeconds = 0;
};
