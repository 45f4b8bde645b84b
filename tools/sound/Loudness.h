#pragma once

#include <vector>

// Perceived loudness (ITU-R BS.1770, in LUFS): sounds with equal peaks can differ by 10. Samples of several channels
// are interleaved.

// The loudest 0.4 seconds, used for effects. Mono is measured as it is played: through both speakers.
double MomentaryMaximum(const std::vector<float>& samples, int channels);

// The average without silent parts, used for music.
double IntegratedLoudness(const std::vector<float>& samples, int channels);

float Peak(const std::vector<float>& samples);

// Leaves what the speakers of laptops can play: hardly anything below 250 Hz.
void RemoveBass(std::vector<float>& samples, int channels);

// Limiter: turns down only the parts above the peak, slowly enough to avoid audible distortion.
void LimitPeaks(std::vector<float>& samples, int channels, float peak);

// Brings the loudness, measured by one of the functions above, to a target, and keeps all samples below the given peak.
using LoudnessMeter = double (*)(const std::vector<float>&, int);
void SetLoudness(std::vector<float>& samples, int channels, LoudnessMeter measure, double target, float peak);
