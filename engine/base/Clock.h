#pragma once

// Three clocks, never mixed: game time (scaled, constant within a frame), real time (advances within a frame and while
// paused) and the wall clock. In manual mode all of them advance only on request.
namespace Clock {

#ifdef BUILD_DEVELOPMENT
inline float FIXED_STEP = 0.02f;  // changed by the debug pages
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
// Whether the last frame of this clock, which now shows these seconds, passed a multiple of "step"; always true for 0.
// Slow movements that only change then do so in the same frames.
bool IsStepDue(double clock, float frameTime, float step);
// Whether the wall clock has jumped against real time since the last call: the machine was suspended or its clock was
// set.
bool DetectJump();

float TimeScale();  // callers compare with exactly 0 and 1
void SetTimeScale(float scale);

int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);

// Sets the times of a new frame. Called only by Frame.
void BeginFrame();
// Used instead of the above for a frame that the game doesn't see: only unscaled and real time advance.
void BeginPausedFrame();
// Without this call, the first frame after a pause would be a long one.
void EndPause();

// Manual mode: a frame lasts 1/60 s or the length set with SetManualStep.
void UseManual(double wallSeconds);
bool IsManual();
void SetManualStep(double seconds);
// Lets time pass without frames, as during a pause.
void AdvanceManual(double seconds);
// For tests: resets all clocks.
void Reset();

}  // namespace Clock
