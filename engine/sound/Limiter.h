#pragma once

#include <array>
#include <span>

// Lowers the volume briefly when several sounds together would clip. Delays the output by 1.5 ms, so that it is in time
// for peaks.
class Limiter {
public:
    void Apply(std::span<float> stereo);

private:
    static constexpr size_t BLOCK_SIZE = 64;  // samples of both channels

    void BeginBlock();

    std::array<float, 2 * BLOCK_SIZE> l_delayed{};  // the block that is heard next, and the one after it
    size_t i_next = 0;
    float f_nextPeak = 0, f_newPeak = 0;
    float f_gain = 1, f_gainStep = 0, f_gainAtEnd = 1;  // of the current block
};
