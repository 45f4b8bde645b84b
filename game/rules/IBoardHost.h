#pragma once

#include "engine/base/Maths.h"

class TileMap;
struct EventStack;
struct MoveEvent;

// What the rules need of whoever shows the own board. The board view implements it; without a window
// HeadlessBoardHost stands in.
class IBoardHost {
public:
    virtual ~IBoardHost() = default;

    // Where in the world the tile of a cell stands; zero when nothing is shown there.
    virtual Vec3 TilePosition(int /*x*/, int /*y*/) { return {}; }
    virtual void SetShadow(int /*side*/) {}
    // A merge in stage mode, for the stage's aims and the tile that flies to them.
    virtual void ReportStageMerge(int level, bool wasFrozen, Vec3 position);
    virtual void ReportStageUndo(int level, bool wasFrozen);
    // A swipe was made. A view hears of it by GameController::OnMove and raises BoardEvents::OnMerge as
    // each merged tile arrives; without a window that happens here.
    virtual void ReportMerges(const MoveEvent& /*move*/) {}
    virtual void RestartView() {}          // back in place, shown
    virtual void PrepareStage() {}         // pools for its obstacles, before the board is built
    virtual void DestroyLevelObjPool() {}  // the stage's ice and particles
    // One entry was undone. Gives one layer of ice back for each undone merge whose cell is still frozen,
    // then reports each one, the last first; a view calls this before it shows the rest.
    virtual void HandleReverseEvent(TileMap& tileMap, const EventStack& stack);
};

class HeadlessBoardHost : public IBoardHost {
public:
    void ReportMerges(const MoveEvent& move) override;
};
