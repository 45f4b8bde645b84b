#pragma once

// Samples in the sound library's memory; freed with the last voice and clip that hold it.
class SoundBuffer {
public:
    // Two channels.
    SoundBuffer(const float* samples, size_t count, int frequency);
    ~SoundBuffer();
    SoundBuffer(const SoundBuffer&) = delete;
    SoundBuffer& operator=(const SoundBuffer&) = delete;

    bool IsUsable() const;  // false once the output was closed

    unsigned i_name = 0;

private:
    int i_round = 0;
};
