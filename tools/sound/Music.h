#pragma once

#include "tools/sound/AudioFile.h"

// Cuts a clip to its bars. One that repeats does so without a seam: what sounds on after the last bar is
// mixed into the beginning; another one fades out. Brings it to the loudness that all music of the game has.
void FinishMusic(AudioFile& audio, double seconds, bool repeats);
