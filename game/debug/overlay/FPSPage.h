#pragma once

#include "engine/widgets/Label.h"

#include <vector>

// The durations of the last frames as a bar chart. New values overwrite the oldest ones, with a gap in between.
struct FPSPage {
    std::vector<Ref<Label>> lbl_deltaTime;
    std::vector<float> f_deltaTime;  // in seconds

    void Update(float frameSeconds);
    void Bind(Binder& binder);
};
