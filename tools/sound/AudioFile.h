#pragma once

#include <string>
#include <vector>

constexpr int i_sampleRate = 44100;  // of all sounds; files with another rate can't be read

// A sound in memory. Samples of several channels are interleaved. All functions throw if a file can't be read or
// written.
struct AudioFile {
    int channels = 1;
    std::vector<float> samples;
};

AudioFile ReadAudio(const std::string& path);
void WriteWave(const std::string& path, const AudioFile& audio);  // 16 bit
void WriteVorbis(const std::string& path, const AudioFile& audio, double quality);
