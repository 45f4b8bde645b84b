#pragma once

#include "engine/scene/Component.h"

// Something over the whole window that goes on while everything else rests as if the game were minimised:
// its object and all below it have time, input, a picture and sound. Frame::SetCover begins and ends it.
//
// Only the cover's own hook runs, on the real clock; routines, timelines and the hooks of each frame belong
// to the game and rest with it. Minimised, the cover rests too.
class Cover : public Component {
public:
    virtual void OnCoverFrame() = 0;  // Clock::UnscaledFrameTime() is the step
    virtual void OnCoverQuit() {}     // the program ends: what must still happen happens now
};
