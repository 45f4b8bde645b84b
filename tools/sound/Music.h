#pragma once

#include "tools/sound/AudioFile.h"

// Volume of the sources that play music (assets/prefab/audioController.json, assets/templates/ads/ClipCover.json).
constexpr double f_musicVolume = 0.5;

// Cuts a recording to its bars. If the piece repeats, the sound after the last bar is mixed into the beginning, for a
// seamless loop; otherwise it fades out. All music is equally loud when played at the volume above.
void FinishMusic(AudioFile& audio, double seconds, bool repeats);
