#pragma once

#include <vector>

// Loudness as ears judge it (ITU-R BS.1770, in LUFS): tones at equal peaks can differ by 10.
// Samples of several channels lie side by side.

// The loudest 0.4 seconds: what counts for an effect. One channel is measured as it is played: by both speakers.
double MomentaryMaximum(const std::vector<float>& samples, int channels);

// The whole, without its silences: what counts for music.
double IntegratedLoudness(const std::vector<float>& samples, int channels);

float Peak(const std::vector<float>& samples);

// Turns down only the moments that stand above the peak, too slowly to be heard as distortion.
void LimitPeaks(std::vector<float>& samples, int channels, float peak);

// Brings a loudness, measured by one of the functions above, to a target, with no peak above
// the given one.
using Measure = double (*)(const std::vector<float>&, int);
void SetLoudness(std::vector<float>& samples, int channels, Measure measure, double target, float peak);
