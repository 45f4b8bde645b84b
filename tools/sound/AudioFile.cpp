#include "tools/sound/AudioFile.h"

#include <sndfile.hh>

#include <fstream>
#include <iterator>
#include <stdexcept>

namespace {

SndfileHandle Create(const std::string& path, int format, int channels) {
    SndfileHandle file(path, SFM_WRITE, format, channels, i_sampleRate);
    if (file.error()) throw std::runtime_error(path + ": " + file.strError());
    return file;
}

void Write(SndfileHandle& file, const std::string& path, const AudioFile& audio) {
    // Write in small chunks, because the Vorbis encoder keeps a whole chunk on its stack.
    const sf_count_t frames = sf_count_t(audio.samples.size()) / audio.channels;
    constexpr sf_count_t piece = 4096;
    for (sf_count_t at = 0; at < frames; at += piece) {
        const sf_count_t count = std::min(piece, frames - at);
        if (file.writef(audio.samples.data() + at * audio.channels, count) != count) {
            throw std::runtime_error(path + ": " + file.strError());
        }
    }
}

uint32_t PageChecksum(const std::vector<uint8_t>& bytes, size_t begin, size_t end) {
    uint32_t sum = 0;
    for (size_t i = begin; i < end; ++i) {
        sum ^= uint32_t(bytes[i]) << 24;
        for (int bit = 0; bit < 8; ++bit) sum = sum << 1 ^ (sum >> 31 ? 0x04c11db7u : 0);
    }
    return sum;
}

// Ogg streams get a random serial number, which only matters if several are combined in one file. For reproducible
// builds, every page gets serial number 1 and a new checksum.
void FixStreamNumber(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(in), {}};
    const auto put = [&](size_t at, uint32_t value) {
        for (int i = 0; i < 4; ++i) bytes[at + i] = uint8_t(value >> 8 * i);
    };
    constexpr size_t header = 27, numberAt = 14, sumAt = 22, segmentsAt = 26;
    for (size_t page = 0; page + header <= bytes.size();) {
        size_t size = header + bytes[page + segmentsAt];
        for (size_t i = page + header; i < page + header + bytes[page + segmentsAt]; ++i) size += bytes[i];
        put(page + numberAt, 1);
        put(page + sumAt, 0);
        put(page + sumAt, PageChecksum(bytes, page, page + size));
        page += size;
    }
    std::ofstream(path, std::ios::binary).write(reinterpret_cast<char*>(bytes.data()), std::streamsize(bytes.size()));
}

}  // namespace

AudioFile ReadAudio(const std::string& path) {
    SndfileHandle file(path);
    if (file.error()) throw std::runtime_error(path + ": " + file.strError());
    if (file.samplerate() != i_sampleRate) throw std::runtime_error(path + ": wrong sample rate");
    AudioFile audio{file.channels(), std::vector<float>(size_t(file.frames()) * file.channels())};
    const sf_count_t read = file.readf(audio.samples.data(), file.frames());
    audio.samples.resize(size_t(read) * audio.channels);
    return audio;
}

void WriteWave(const std::string& path, const AudioFile& audio) {
    SndfileHandle file = Create(path, SF_FORMAT_WAV | SF_FORMAT_PCM_16, audio.channels);
    file.command(SFC_SET_CLIPPING, nullptr, SF_TRUE);
    Write(file, path, audio);
}

void WriteVorbis(const std::string& path, const AudioFile& audio, double quality) {
    {
        SndfileHandle file = Create(path, SF_FORMAT_OGG | SF_FORMAT_VORBIS, audio.channels);
        file.command(SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
        Write(file, path, audio);
    }
    FixStreamNumber(path);
}
