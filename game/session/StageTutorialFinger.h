#pragma once

// Decides when a hand should point at a stage's open goal: after half a minute without input, until the player has seen
// it five times and has reacted once. Both are saved.
struct StageTutorialFinger {
    static constexpr float STAY_DURATION = 30;  // idle seconds
    static constexpr int SHOW_FINGER_THRESHOLD = 5;

    float durationTime = 0;  // seconds without input
    int ShowFingerCount;     // how often the hand was due
    int OperateOnce;         // 1: the player has reacted while it was visible

    StageTutorialFinger();
    void Reset() { durationTime = 0; }
    bool UpdateDuration();  // call every frame while the hand isn't shown; returns true when it is due
    void Dismiss();         // the player has reacted to it
    bool ShowFingerCondition() const { return ShowFingerCount < SHOW_FINGER_THRESHOLD || OperateOnce != 1; }
};
