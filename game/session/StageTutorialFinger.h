#pragma once

// When a finger should point at an open aim of the stage: after half a minute without a touch, until the
// player has seen five of them and has once acted while one showed. Both are remembered.
struct StageTutorialFinger {
    static constexpr float STAY_DURATION = 30;  // idle seconds
    static constexpr int SHOW_FINGER_THRESHOLD = 5;

    float durationTime = 0;  // idle so far
    int ShowFingerCount;     // how often one was due
    int OperateOnce;         // 1: the player acted while it was showing
    bool showFinger = false;

    StageTutorialFinger();
    void Reset() { durationTime = 0; }
    bool UpdateDuration();  // counts this frame; true: one is due
    void TakeDown();        // the player acted
    bool ShowFingerCondition() const { return ShowFingerCount < SHOW_FINGER_THRESHOLD || OperateOnce != 1; }
};
