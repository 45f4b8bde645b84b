/*
 * Measures the time without input and stores how often the hand was due and whether the player has
 * reacted.
 */
#include "game/session/StageTutorialFinger.h"

#include "engine/base/Clock.h"
#include "engine/data/Preferences.h"

namespace {

constexpr const char *PREFS_KEY_SHOW_FINGER = "StageTutorialFingerCount",
                     *PREFS_KEY_OPERATE_ONCE = "StageTutorialOperateOnce";

}  // namespace

StageTutorialFinger::StageTutorialFinger()
    : ShowFingerCount(Preferences::Int(PREFS_KEY_SHOW_FINGER, 0)),
      OperateOnce(Preferences::Int(PREFS_KEY_OPERATE_ONCE, 0)) {}

bool StageTutorialFinger::UpdateDuration() {
    if (!ShowFingerCondition()) return false;
    durationTime += Clock::FrameTime();
    if (durationTime < STAY_DURATION) return false;
    // The next hint needs the full waiting time again.
    durationTime = 0;
    Preferences::SetInt(PREFS_KEY_SHOW_FINGER, ++ShowFingerCount);
    return true;
}

void StageTutorialFinger::Dismiss() {
    // This alone doesn't end the hints: after three, two more follow until the threshold of five.
    OperateOnce = 1;
    Preferences::SetInt(PREFS_KEY_OPERATE_ONCE, OperateOnce);
}
