#pragma once

#include "engine/scene/Component.h"

// Measures the playing time, and reports it when the game is paused, resumed or closed. Drops times up to a second.
class UpGameTime : public Component {
public:
    void OnFrame() override;
    void OnPause(bool /*paused*/) override { ReportGameDuration(); }
    void OnQuit() override { ReportGameDuration(); }

private:
    void ReportGameDuration();

    float duration = 0;  // seconds since the last report
};
