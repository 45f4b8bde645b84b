#pragma once

#include <span>

// The system's default sound device. It is opened in the background, because a sound server may take any time to
// answer, and again whenever it is lost: headsets are unplugged, and sound servers restart.
namespace SoundDevice {

// Called by a thread of the device for the next samples: interleaved stereo, with Track::SAMPLE_RATE.
using Render = void (*)(std::span<float> stereo);

void Open(Render render);
void Close();            // in the background, after sounds have faded out
void WaitUntilClosed();  // or until it is clear that the device doesn't answer
bool IsPlaying();        // true also for a moment after Open(); false without a device, and when it stalls

}  // namespace SoundDevice
