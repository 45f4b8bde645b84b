#pragma once

#include "engine/base/Maths.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Half: with half the width and height.
enum class PictureSize { Half, Full };

// Uncompressed RGBA pixels, 8 bits per channel, top row first.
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

    // Textures use premultiplied alpha: it avoids dark edges and supports additive blending at no cost.
    void Premultiply();
    // Halves width and height in place, averaging four pixels each.
    void Halve();

    // Empty, after an error, if the file is missing or unreadable.
    static Image LoadPng(const std::string& path);
    // Reads only the size from the file's header.
    struct Size {
        int i_width = 0, i_height = 0;
    };
    static Size SizeOfPng(const std::string& path);
    // For untrusted data: checks the size before decoding. On failure returns an empty image and the reason, without
    // logging it, so that it can be called from any thread.
    static Image DecodePng(std::string_view bytes, int mostSide, std::string& error);

private:
    int i_width = 0, i_height = 0;
    std::vector<uint8_t> l_pixels;
};
