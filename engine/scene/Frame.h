#pragma once

#include "engine/base/Event.h"

class Cover;

// The order of a frame. Read Frame.cpp from top to bottom.
namespace Frame {

// Steps of the frame that higher layers implement. Each may be missing, as in a headless run.
struct Steps {
    void (*m_pollInput)() = nullptr;      // step 1: keyboard, touch, window; pause, focus, quit
    void (*m_takeAnswers)() = nullptr;    // step 2: finished requests
    void (*m_stepTimelines)() = nullptr;  // step 6
    void (*m_layout)() = nullptr;         // step 9: positions widgets
    void (*m_draw)() = nullptr;           // step 9
    void (*m_stepSounds)() = nullptr;     // step 9
    void (*m_present)() = nullptr;        // step 10: shows the picture and waits for the frame rate
    void (*m_keep)() = nullptr;           // writes unsaved data to disk when the game is paused
};
Steps& GetSteps();

// Runs one frame. While paused it only polls input, which reports the end of the pause. While a cover is shown, the
// game gets no frames.
void Run();
inline Event<> OnPausedFrame;  // raised instead of a frame while the game is minimised

// Reports pause and focus to every component of an active object. Repeated reports are ignored.
void ReportPause(bool paused);
inline Event<> OnPaused{"Frame.OnPaused"};  // raised after all components were notified, so their state can be saved
void ReportFocus(bool focused);

// Pauses everything but the cover, starting with the next frame. Null resumes the game immediately. If the game is also
// minimised, only the cover is notified of that.
void SetCover(Cover* cover);
bool IsCovered();

// Calls OnPause(true), where the running game is saved, then OnQuit, then destroys everything. The caller flushes the
// preferences afterwards.
void Shutdown();
bool IsPaused();  // minimised; a cover alone doesn't count

}  // namespace Frame
