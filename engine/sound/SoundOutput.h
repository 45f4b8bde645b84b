#pragma once

#include <vector>

// The sound output: the system's device or, with the manual clock or without a device, a silent one that is rendered in
// step with the frames. Opened by the first sound.
namespace SoundOutput {

constexpr int SILENT_SAMPLE_RATE = 44100;

// Opens the system's device in the background, because that can take longer than a frame.
void OpenAsync();
// Returns false if the sound library fails. The game then runs without sound.
bool Open();
void Close();
// Number of the current opening; 0 while closed. Buffers and sources of an earlier one are no longer valid.
int DeviceGeneration();

// Starts, ends and streams sounds. Called in each frame; also resumes after the game was paused.
void Update();
// Records what the silent device renders, as interleaved stereo; for tests.
void SetRecording(bool on);
std::vector<float> TakeRecorded();

}  // namespace SoundOutput
