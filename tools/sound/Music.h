#pragma once

#include "tools/sound/AudioFile.h"

// Of the sources that play music (assets/prefab/audioController.json, assets/templates/ads/ClipCover.json).
constexpr double f_musicVolume = 0.5;

// Cuts a clip to its bars. One that repeats does so without a seam: what sounds on after the last bar is
// mixed into the beginning; another one fades out. Played at that volume, all music is equally loud.
void FinishMusic(AudioFile& audio, double seconds, bool repeats);
