#pragma once

#include "engine/scene/Component.h"

// Measures the running time of the game, and reports it when the game is paused, resumed or closed.
class UpGameTime : public Component {
public:
    void OnFrame() override;
    void OnPause(bool /*paused*/) override { ReportGameDuration(); }
    void OnQuit() override { ReportGameDuration(); }

private:
    void ReportGameDuration();

    float duration = 0;  // seconds since the last report
};
