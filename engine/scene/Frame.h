#pragma once

#include "engine/base/Event.h"

class Cover;

// The order of a frame, in one place. Frame.cpp reads from top to bottom.
namespace Frame {

// What the layers above put into the frame's steps; each may be missing, as in a headless run.
struct Steps {
    void (*m_pollInput)() = nullptr;      // step 1: keys, touches, window; pause, focus, quit
    void (*m_takeAnswers)() = nullptr;    // step 2: finished requests
    void (*m_stepTimelines)() = nullptr;  // step 6
    void (*m_layout)() = nullptr;         // step 9: widgets find their places
    void (*m_draw)() = nullptr;           // step 9 too
    void (*m_stepSounds)() = nullptr;     // step 9 too
    void (*m_present)() = nullptr;        // step 10: show the picture, wait for the frame rate
    void (*m_keep)() = nullptr;           // the game rests: what must not be lost goes to disk
};
Steps& GetSteps();

// While paused this only polls input, where the end of the pause is reported. Below a cover the game has no
// frames.
void Run();

// As the system would report it, to every component of an active object. Only real changes count.
void ReportPause(bool paused);
inline Event<> OnPaused{"Frame.OnPaused"};  // each component has been told: what they left can be written
void ReportFocus(bool focused);

// From the next frame on everything but the cover rests; none: the game goes on, at once. Both reasons to rest
// count apart: minimised meanwhile, only the cover hears of it.
void SetCover(Cover* cover);
bool IsCovered();

// OnPause(true), since the running game is saved there, then OnQuit, then everything is destroyed.
// Preferences are flushed by the caller, afterwards.
void ReportQuit();
bool IsPaused();  // minimised; a cover alone is no pause

}  // namespace Frame
