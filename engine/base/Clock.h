#pragma once

// Three times, never mixed: game time (scaled, constant within a frame), real time (goes on within a
// frame and while paused) and the wall clock. With the manual clock all of them move only when told.
namespace Clock {

#ifdef BUILD_DEVELOPMENT
inline float FIXED_STEP = 0.02f;  // developers' pages change it
#else
constexpr float FIXED_STEP = 0.02f;
#endif

float FrameTime();  // scaled seconds of this frame
float UnscaledFrameTime();
double GameTime();          // scaled seconds since start; grows by at most 1/3 s a frame
double UnscaledGameTime();  // the sum of unscaled frame times
double RealTime();          // seconds since start
double WallTime();          // Unix seconds, UTC
int FrameCount();
// Whether real time and the wall clock have parted since it was asked last: the machine slept, which real time doesn't
// notice, or its clock was set.
bool TakeJump();

float TimeScale();  // exactly 0 and exactly 1 are compared
void SetTimeScale(float scale);

int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);

// Fixes the times of the frame that begins now. Called by the frame alone.
void BeginFrame();
// In its place: a frame of which the game knows nothing. Only its unscaled length and the real time tell of it.
void PassFrame();

// The manual clock: frames last 1/60 s, or what SetManualStep said.
void UseManual(double wallSeconds);
bool IsManual();
void SetManualStep(double seconds);
// Time that passes without frames, such as a pause.
void PassManual(double seconds);
// For tests: everything back to the first frame.
void Reset();

}  // namespace Clock
