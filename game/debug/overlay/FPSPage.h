#pragma once

#include "engine/widgets/Label.h"

#include <vector>

// The lengths of the last frames, in a row that is written over again and again with a gap before the oldest.
struct FPSPage {
    std::vector<Ref<Label>> lbl_deltaTime;
    std::vector<float> f_deltaTime;  // seconds

    void Update(float frameSeconds);
    void Bind(Binder& binder);
};
