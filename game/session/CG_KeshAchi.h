#pragma once

#include "game/rules/Abs_.h"

namespace GC {

// Counters of the milestone rewards. They are saved with the game; KeshGameAchievementController reads and changes
// them.
class CG_KeshAchi : public Abs_ {
public:
    using Abs_::Abs_;

    int KeshAchi_ADCount = 0;
    int KeshAchi_Index = 1;
    int KeshAchi_FreeClickCount = 0;
    int KeshAchi_AchiStageCount = 0;
    int KeshAchi_ShowedADCount = 0;
    int KeshAchi_lastHScore = 0;
    int KeshAchi_lastHLevel = 0;
    bool NewLevelFirstOpenDraw = false;
};

}  // namespace GC
