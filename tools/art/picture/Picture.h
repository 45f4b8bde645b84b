#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A picture in memory: sRGB colours with premultiplied alpha, rows from top to bottom. Shared by all art programs.
struct Pixel {
    float r = 0, g = 0, b = 0, a = 0;

    friend Pixel operator+(Pixel p, Pixel q) { return {p.r + q.r, p.g + q.g, p.b + q.b, p.a + q.a}; }
    friend Pixel operator*(Pixel p, float s) { return {p.r * s, p.g * s, p.b * s, p.a * s}; }
};

struct Region {
    int x = 0, y = 0, width = 0, height = 0;
};

class Picture {
public:
    Picture() = default;
    Picture(int width, int height, Pixel fill = {});

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    Pixel& At(int x, int y) { return m_pixels[size_t(y) * m_width + x]; }
    const Pixel& At(int x, int y) const { return m_pixels[size_t(y) * m_width + x]; }

    // Draws another picture on top, clipped to this one.
    void Draw(const Picture& picture, int x, int y, float alpha = 1);
    // Multiplies each channel: tints white pictures, or darkens a board for the night.
    void Tint(Pixel by);

    Picture Crop(const Region& region) const;
    Picture Resized(int width, int height) const;
    Picture Blurred(float radius) const;
    // The bounding box of all visible pixels.
    Region VisibleRegion() const;

    // Writes a PNG with straight alpha. Transparent pixels get the colour of their neighbours, so that edges stay clean
    // when the picture is scaled. Prints an error and exits on failure.
    void Write(const std::string& path) const;
    static Picture Read(const std::string& path);

private:
    int m_width = 0, m_height = 0;
    std::vector<Pixel> m_pixels;
};

// Opaque colour from 0xRRGGBB.
Pixel Colour(unsigned rgb, float alpha = 1);
