#pragma once

#include <vector>

// Where all sound ends up: the machine's device, or, with the manual clock and without a device, a
// silent one that moves by game frames. Opened by the first sound.
namespace SoundOutput {

constexpr int SILENT_FREQUENCY = 44100;

// Looks for the machine's device in the background: that can take longer than a frame.
void Prepare();
// False when the library itself fails: then everything is silent and nothing else changes.
bool Open();
void Close();
// Which opening this is; 0 while closed. What was made in another one has gone with it.
int Round();

// Starts, ends and feeds what sounds. The frame's own step; it also ends a pause.
void Update();
// While paused no frames run, and nothing shall sound.
void Pause();

// The silent device keeps what it renders, left and right in turn; for tests.
void SetRecording(bool on);
std::vector<float> TakeRecorded();

}  // namespace SoundOutput
