#pragma once

#include <vector>

// Plays the game's sounds on the system's device. While there is none, and always with the manual clock, they are
// rendered in step with the frames, so that nothing depends on the device. Opened by the first sound.
namespace SoundOutput {

void Open();
void Close();

// Starts, ends and streams sounds. Called in each frame; also resumes after the game was paused.
void Update();
// Records the output as interleaved stereo; for tests.
void SetRecording(bool on);
std::vector<float> TakeRecorded();

}  // namespace SoundOutput
