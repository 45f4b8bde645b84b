#pragma once

#include "tools/sound/AudioFile.h"

// Makes a clip that repeats without a seam: what sounds on after the last bar is mixed into the
// beginning. Brings it to the loudness that all music of the game has.
void FinishMusic(AudioFile& audio, double seconds);
