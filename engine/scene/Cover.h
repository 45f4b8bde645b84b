#pragma once

#include "engine/scene/Component.h"

// An overlay for the whole window that keeps running while the game is paused as if minimised, such as a video. Its
// object and everything below it still get time, input, picture and sound. Frame::SetCover starts and ends it.
//
// Only OnCoverFrame runs, on the real-time clock; routines, timelines and per-frame hooks belong to the game and are
// paused. The cover itself is paused while the game is minimised.
class Cover : public Component {
public:
    virtual void OnCoverFrame() = 0;  // Clock::UnscaledFrameTime() is the elapsed time
    virtual void OnCoverQuit() {}     // the program is quitting: finish what must not be lost
};
