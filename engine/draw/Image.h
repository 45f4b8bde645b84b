#pragma once

#include "engine/base/Maths.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Pixels in memory: eight bits a channel, red first, top row first.
class Image {
public:
    Image() = default;
    Image(int width, int height) : i_width(width), i_height(height), l_pixels(size_t(width) * size_t(height) * 4) {}

    int Width() const { return i_width; }
    int Height() const { return i_height; }
    bool IsEmpty() const { return l_pixels.empty(); }
    uint8_t* At(int x, int y) { return &l_pixels[(size_t(y) * i_width + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &l_pixels[(size_t(y) * i_width + x) * 4]; }
    const uint8_t* Pixels() const { return l_pixels.data(); }
    uint8_t* Pixels() { return l_pixels.data(); }

    // Textures hold colours multiplied by alpha: no dark seams, and glow costs nothing.
    void Premultiply();
    // To half the width and height, each pixel the mean of four. Needs no further memory.
    void Halve();

    // Empty, with one line in the log, when the file is missing or broken.
    static Image LoadPng(const std::string& path);
    // The same without pixels: reads a few bytes alone.
    struct Size {
        int i_width = 0, i_height = 0;
    };
    static Size SizeOfPng(const std::string& path);
    // From bytes that came from outside: the size is looked at before anything is decoded. Empty with the reason
    // and without a log line, so that any thread may ask.
    static Image ReadPng(std::string_view bytes, int mostSide, std::string& error);

private:
    int i_width = 0, i_height = 0;
    std::vector<uint8_t> l_pixels;
};
