#pragma once

#include "engine/scene/Component.h"

// Adds up how long the game runs, and reports it whenever it pauses, goes on or ends.
class UpGameTime : public Component {
public:
    void OnFrame() override;
    void OnPause(bool /*paused*/) override { ReportGameDuration(); }
    void OnQuit() override { ReportGameDuration(); }

private:
    void ReportGameDuration();

    float duration = 0;  // seconds since the last report
};
