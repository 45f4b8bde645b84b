#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"

// The counters of a match. There are no matches yet, so there is none.
class MPComponent_Top : public Component {
public:
    static inline Ref<MPComponent_Top> Instance;

    Ref<Label> lbl_mpCoin;
    float f_nonGemAutoUpdateInterval = 0;  // seconds in which its counters wait for a flying reward

    bool isShowing() const { return false; }
    void OnCreate() override { Instance = this; }
};
