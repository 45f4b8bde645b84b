/*
 * Works on float pixels with premultiplied alpha between two PNG conversions: Read multiplies the
 * colours by alpha, and Write divides it out again. That is why drawing, scaling and blurring can
 * treat the four channels alike. Draw and Tint change the picture itself, while Crop, Resized and
 * Blurred return a new one. File errors end the program, so callers get no error to handle.
 */
#include "tools/art/picture/Picture.h"

#include <png.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace {

// Straight alpha, unlike Pixel. The order and size of the fields must match libpng's 8-bit RGBA
// layout, because whole rows are passed to it by a cast.
struct Bytes {
    uint8_t r, g, b, a;
};

// Must not return: callers carry on without a check, and libpng requires the same of an error
// handler.
[[noreturn]] void Fail(const std::string& path, const char* reason) {
    std::fprintf(stderr, "art: %s: %s\n", path.c_str(), reason);
    std::exit(1);
}

// Without filters, which save nothing here and double the time to read a picture.
void WritePng(const std::string& path, int width, int height, const std::vector<Bytes>& pixels) {
    constexpr int COMPRESSION_LEVEL = 6;
    std::FILE* file = std::fopen(path.c_str(), "wb");
    if (!file) Fail(path, std::strerror(errno));
    // Captures nothing, so that it converts to the plain function pointer that libpng wants. The
    // path comes back through the error pointer given to png_create_write_struct.
    const auto fail = [](png_structp png, png_const_charp reason) {
        Fail(static_cast<const char*>(png_get_error_ptr(png)), reason);
    };
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, const_cast<char*>(path.c_str()), fail, nullptr);
    png_infop info = png_create_info_struct(png);
    png_init_io(png, file);
    png_set_compression_level(png, COMPRESSION_LEVEL);
    png_set_IHDR(png, info, png_uint_32(width), png_uint_32(height), 8, PNG_COLOR_TYPE_RGB_ALPHA, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);  // has no effect earlier
    for (int y = 0; y < height; y++)
        png_write_row(png, reinterpret_cast<png_const_bytep>(&pixels[size_t(y) * size_t(width)]));
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
    // Closing flushes the buffered rest, so a full disk may show up only here.
    if (std::fclose(file) != 0) Fail(path, std::strerror(errno));
}

// Adding 0.5 rounds to the nearest step: 0.5 becomes 127.5 + 0.5 = 128. The clamp is needed
// because converting a float outside of the byte's range is undefined.
uint8_t ToByte(float value) { return uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }

// Gives transparent pixels the average colour of their visible neighbours, up to a distance of `rounds` pixels.
void DilateColours(std::vector<Bytes>& pixels, int width, int height, int rounds) {
    std::vector<char> isKnown(pixels.size());
    for (size_t i = 0; i < pixels.size(); i++) isKnown[i] = pixels[i].a > 0;
    for (int round = 0; round < rounds; round++) {
        // The copy keeps colours from spreading further than one pixel per round. Without it, a
        // pixel filled in this round would feed its right and lower neighbours at once.
        const std::vector<char> before = isKnown;
        for (int y = 0; y < height; y++) {
            for (int x = 0; x < width; x++) {
                const size_t here = size_t(y) * width + x;
                if (before[here]) continue;
                int r = 0, g = 0, b = 0, count = 0;
                for (int v = std::max(0, y - 1); v <= std::min(height - 1, y + 1); v++) {
                    for (int u = std::max(0, x - 1); u <= std::min(width - 1, x + 1); u++) {
                        const size_t there = size_t(v) * width + u;
                        if (!before[there]) continue;
                        r += pixels[there].r, g += pixels[there].g, b += pixels[there].b, count++;
                    }
                }
                // No known neighbour yet; a later round may reach this pixel.
                if (count == 0) continue;
                // Alpha stays 0, so the fill remains invisible. Only unknown pixels are written
                // and only known ones are read, so working in place is fine.
                pixels[here] = {uint8_t(r / count), uint8_t(g / count), uint8_t(b / count), 0};
                isKnown[here] = true;
            }
        }
    }
}

}  // namespace

Pixel Colour(unsigned rgb, float alpha) {
    // Premultiplies: 0xFF8000 with alpha 0.5 gives about 0.5, 0.25, 0 and 0.5.
    const auto channel = [&](int shift) { return (rgb >> shift & 255) / 255.0f * alpha; };
    return {channel(16), channel(8), channel(0), alpha};
}

Picture::Picture(int width, int height, Pixel fill)
    : m_width(width), m_height(height), m_pixels(size_t(width) * height, fill) {}

void Picture::Draw(const Picture& picture, int x, int y, float alpha) {
    // The limits clip against both pictures: with y = -3 the first three rows are skipped.
    for (int v = std::max(0, -y); v < std::min(picture.m_height, m_height - y); v++) {
        for (int u = std::max(0, -x); u < std::min(picture.m_width, m_width - x); u++) {
            const Pixel over = picture.At(u, v) * alpha;
            Pixel& under = At(x + u, y + v);
            // Premultiplied colours need no division here: half-transparent white over opaque
            // black gives 0.5 + 0 * 0.5 = 0.5 and alpha 0.5 + 1 * 0.5 = 1.
            under = over + under * (1 - over.a);
        }
    }
}

void Picture::Tint(Pixel by) {
    // Reads `by` as a straight colour and multiplies in its alpha here, which keeps the result
    // premultiplied: white tinted by {1, 0.5, 0.5, 0.5} becomes {0.5, 0.25, 0.25, 0.5}.
    for (Pixel& p : m_pixels) p = {p.r * by.r * by.a, p.g * by.g * by.a, p.b * by.b * by.a, p.a * by.a};
}

Picture Picture::Crop(const Region& region) const {
    // The new picture starts transparent, so parts of the region outside of this picture stay
    // transparent.
    Picture cut(region.width, region.height);
    cut.Draw(*this, -region.x, -region.y);
    return cut;
}

// When scaling down, each new pixel is the average of the area that it covers; when scaling up, pixels are
// interpolated.
Picture Picture::Resized(int width, int height) const {
    Picture resized(width, height);
    const float stepX = float(m_width) / width, stepY = float(m_height) / height;
    // The reach is at least one source pixel, which gives linear interpolation when scaling up;
    // when scaling down it grows with the step, so that no source pixel is skipped.
    const float reachX = std::max(1.0f, stepX), reachY = std::max(1.0f, stepY);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            // Converts between pixel centres. From 4 pixels to 2 the step is 2, and the first
            // centre lands at 0.5 * 2 - 0.5 = 0.5, midway between source pixels 0 and 1.
            const float cx = (x + 0.5f) * stepX - 0.5f, cy = (y + 0.5f) * stepY - 0.5f;
            Pixel sum;
            float total = 0;
            for (int v = int(std::ceil(cy - reachY)); v <= int(std::floor(cy + reachY)); v++) {
                for (int u = int(std::ceil(cx - reachX)); u <= int(std::floor(cx + reachX)); u++) {
                    const float weight = (1 - std::fabs(u - cx) / reachX) * (1 - std::fabs(v - cy) / reachY);
                    const bool isInside = u >= 0 && v >= 0 && u < m_width && v < m_height;
                    if (isInside) sum = sum + At(u, v) * weight;
                    // Points outside count as transparent but keep their weight, so opaque edges
                    // soften. In the example above the weights are 0.25, 0.75, 0.75 and 0.25, and
                    // losing the first leaves 1.75 / 2 = 0.875.
                    total += weight;
                }
            }
            resized.At(x, y) = sum * (1 / total);
        }
    }
    return resized;
}

Picture Picture::Blurred(float radius) const {
    // The radius must be above 0, as the weights divide by its square. At 1.5 times the radius the
    // weight has dropped to exp(-4.5), about 0.01, so the rest can be cut off.
    const int reach = int(std::ceil(radius * 1.5f));
    std::vector<float> weights;
    float total = 0;
    for (int i = -reach; i <= reach; i++) {
        weights.push_back(std::exp(-2 * i * i / (radius * radius)));
        total += weights.back();
    }
    // A Gaussian can be split into a horizontal and a vertical pass. With radius 10 that takes 2 *
    // 31 samples per pixel instead of 31 * 31.
    const auto pass = [&](const Picture& from, int dx, int dy) {
        Picture to(m_width, m_height);
        for (int y = 0; y < m_height; y++) {
            for (int x = 0; x < m_width; x++) {
                Pixel sum;
                for (int i = -reach; i <= reach; i++) {
                    const int u = x + i * dx, v = y + i * dy;
                    // The skipped weight still counts in `total`, so the picture fades towards its
                    // edges.
                    if (u < 0 || v < 0 || u >= m_width || v >= m_height) continue;
                    sum = sum + from.At(u, v) * weights[i + reach];
                }
                to.At(x, y) = sum * (1 / total);
            }
        }
        return to;
    };
    return pass(pass(*this, 1, 0), 0, 1);
}

Region Picture::VisibleRegion() const {
    // Starts inside out, so the first visible pixel sets all four sides; a `right` still at -1
    // means that nothing is visible.
    int left = m_width, top = m_height, right = -1, bottom = -1;
    for (int y = 0; y < m_height; y++) {
        for (int x = 0; x < m_width; x++) {
            // Below half a step, ToByte would round the alpha to 0.
            if (At(x, y).a < 0.5f / 255) continue;
            left = std::min(left, x), right = std::max(right, x);
            top = std::min(top, y), bottom = y;
        }
    }
    if (right < 0) return {};
    return {left, top, right - left + 1, bottom - top + 1};
}

void Picture::Write(const std::string& path) const {
    std::vector<Bytes> bytes;
    bytes.reserve(m_pixels.size());
    for (const Pixel& p : m_pixels) {
        const uint8_t alpha = ToByte(p.a);
        // Where alpha rounds to 0 the colour becomes black, which avoids dividing by zero;
        // DilateColours then replaces it near visible pixels.
        const float divide = alpha > 0 ? 1 / p.a : 0;
        bytes.push_back({ToByte(p.r * divide), ToByte(p.g * divide), ToByte(p.b * divide), alpha});
    }
    DilateColours(bytes, m_width, m_height, 4);

    WritePng(path, m_width, m_height, bytes);
}

Picture Picture::Read(const std::string& path) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, path.c_str())) Fail(path, image.message);
    // Has to be set between the two calls; libpng then converts other PNG formats to 8-bit RGBA.
    image.format = PNG_FORMAT_RGBA;
    std::vector<Bytes> bytes(size_t(image.width) * image.height);
    if (!png_image_finish_read(&image, nullptr, bytes.data(), 0, nullptr)) Fail(path, image.message);

    Picture picture(int(image.width), int(image.height));
    for (size_t i = 0; i < bytes.size(); i++) {
        const auto& [r, g, b, a] = bytes[i];
        // Alpha starts at 1 so that the multiplication sets it too: bytes 255, 0, 0, 51 become
        // 0.2, 0, 0, 0.2.
        picture.m_pixels[i] = Pixel{r / 255.0f, g / 255.0f, b / 255.0f, 1} * (a / 255.0f);
    }
    return picture;
}
