#pragma once

#include "engine/base/Maths.h"

struct EventStack;
struct MoveEvent;

// The interface between the rules and the view of the player's board. Without a window, HeadlessBoardHost implements
// it.
class IBoardHost {
public:
    virtual ~IBoardHost() = default;

    // World position of the tile in a cell; zero if none is shown.
    virtual Vec3 TilePosition(int /*x*/, int /*y*/) { return {}; }
    virtual void SetShadow(int /*side*/) {}
    // A merge in stage mode, which counts towards the stage's goals.
    virtual void ReportStageMerge(int level, bool wasFrozen, Vec3 position);
    virtual void ReportStageUndo(int level, bool wasFrozen);
    // A swipe was made. A view is notified by GameController::OnMove instead and raises BoardEvents::OnMerge when each
    // merged tile arrives; without a window that happens here.
    virtual void ReportMerges(const MoveEvent& /*move*/) {}
    virtual void RestartView() {}          // resets the board's position and shows it
    virtual void PrepareStage() {}         // creates pools for obstacles before the board is built
    virtual void DestroyLevelObjPool() {}  // removes the stage's ice and particles
    virtual void HandleReverseEvent(const EventStack& /*stack*/) {}  // shows an operation that was undone
};

class HeadlessBoardHost : public IBoardHost {
public:
    void ReportMerges(const MoveEvent& move) override;
};
