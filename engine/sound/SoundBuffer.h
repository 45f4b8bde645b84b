#pragma once

// Samples in the memory of the sound library. Freed with the last voice or clip that uses them.
class SoundBuffer {
public:
    // Interleaved stereo samples.
    SoundBuffer(const float* samples, size_t count, int frequency);
    ~SoundBuffer();
    SoundBuffer(const SoundBuffer&) = delete;
    SoundBuffer& operator=(const SoundBuffer&) = delete;

    bool IsUsable() const;  // false after the output was closed

    unsigned i_buffer = 0;

private:
    int i_openCount = 0;
};
