#include "engine/draw/Image.h"

#include "engine/base/Log.h"

#include <png.h>

void Image::Premultiply() {
    for (size_t i = 0; i < l_pixels.size(); i += 4) {
        const unsigned alpha = l_pixels[i + 3];
        if (alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c) {
            l_pixels[c] = static_cast<uint8_t>((l_pixels[c] * alpha + 127) / 255);
        }
    }
}

Image Image::LoadPng(const std::string& path) {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&file, path.c_str())) {
        Log::Error("draw: picture '{}' can't be read: {}", path, file.message);
        return {};
    }
    file.format = PNG_FORMAT_RGBA;
    Image image(static_cast<int>(file.width), static_cast<int>(file.height));
    if (!png_image_finish_read(&file, nullptr, image.Pixels(), 0, nullptr)) {
        Log::Error("draw: picture '{}' is broken: {}", path, file.message);
        png_image_free(&file);
        return {};
    }
    return image;
}
