#pragma once

// Points at an open aim of the stage when the player rests.
struct StageTutorialFinger {
    float durationTime = 0;  // idle seconds so far
    int ShowFingerCount = 0;
    int OperateOnce = 0;  // 1: the player acted while it was showing
    bool showFinger = false;

    void Reset() { durationTime = 0; }
};
