/*
 * Loads PNGs through libpng's simplified interface into tightly packed RGBA, and prepares pixels
 * for textures. The loaders return straight alpha, so Premultiply has to follow, and it belongs
 * before Halve: otherwise the colour of transparent pixels would bleed into the average.
 */
#include "engine/draw/Image.h"

#include "engine/base/Log.h"
#include "engine/data/OpenFiles.h"

#include <png.h>

// Adding 127 rounds to nearest: 200 at alpha 128 becomes 25727 / 255 = 100. A second call would
// darken translucent pixels again.
void Image::Premultiply() {
    for (size_t i = 0; i < l_pixels.size(); i += 4) {
        const unsigned alpha = l_pixels[i + 3];
        if (alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c) {
            l_pixels[c] = static_cast<uint8_t>((l_pixels[c] * alpha + 127) / 255);
        }
    }
}

void Image::Halve() {
    const int width = std::max(i_width / 2, 1), height = std::max(i_height / 2, 1);
    // With a single column or row the offset is 0, so the same pixel counts twice instead of
    // reading past the edge.
    const size_t right = i_width > 1 ? 4 : 0, below = i_height > 1 ? size_t(i_width) * 4 : 0;
    uint8_t* to = l_pixels.data();  // in place: never overtakes the pixels that are still needed
    for (int y = 0; y < height; ++y) {
        // Found anew for each row, which skips the last column of an odd width: 5 pixels become 2.
        const uint8_t* from = At(0, y * 2);
        for (int x = 0; x < width; ++x, from += 2 * 4, to += 4) {
            for (size_t c = 0; c < 4; ++c) {
                const int sum = from[c] + from[c + right] + from[c + below] + from[c + right + below];
                to[c] = static_cast<uint8_t>((sum + 2) / 4);
            }
        }
    }
    i_width = width;
    i_height = height;
    l_pixels.resize(size_t(width) * size_t(height) * 4);
}

namespace {

bool BeginRead(png_image& file, const std::string& path) {
    file.version = PNG_IMAGE_VERSION;
    if (png_image_begin_read_from_file(&file, OpenFiles::Locate(path).c_str())) return true;
    Log::Error("draw: picture '{}' can't be read: {}", path, file.message);
    return false;
}

}  // namespace

Image::Size Image::SizeOfPng(const std::string& path) {
    png_image file{};
    if (!BeginRead(file, path)) return {};
    // Needed because no finish_read follows, which would release libpng's data.
    png_image_free(&file);
    return {static_cast<int>(file.width), static_cast<int>(file.height)};
}

Image Image::LoadPng(const std::string& path) {
    png_image file{};
    if (!BeginRead(file, path)) return {};
    file.format = PNG_FORMAT_RGBA;
    Image image(static_cast<int>(file.width), static_cast<int>(file.height));
    // Stride 0 means rows without gaps, top first, just as l_pixels stores them.
    if (!png_image_finish_read(&file, nullptr, image.Pixels(), 0, nullptr)) {
        Log::Error("draw: picture '{}' is invalid: {}", path, file.message);
        png_image_free(&file);
        return {};
    }
    return image;
}

Image Image::DecodePng(std::string_view bytes, int mostSide, std::string& error) {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    // Takes the reason as a string of its own, copied from file.message before the file is freed.
    const auto refuse = [&](std::string reason) {
        error = std::move(reason);
        png_image_free(&file);
        return Image{};
    };
    if (!png_image_begin_read_from_memory(&file, bytes.data(), bytes.size())) return refuse(file.message);
    // Comes before the Image is created, so a header with a huge size can't cause a huge
    // allocation.
    if (std::max(file.width, file.height) > static_cast<png_uint_32>(mostSide)) {
        return refuse(fmt::format("{} x {} pixels are too many", file.width, file.height));
    }
    file.format = PNG_FORMAT_RGBA;
    Image image(static_cast<int>(file.width), static_cast<int>(file.height));
    if (!png_image_finish_read(&file, nullptr, image.Pixels(), 0, nullptr)) return refuse(file.message);
    return image;
}
