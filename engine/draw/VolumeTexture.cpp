/*
 * Keeps a stack of equally large pictures in memory and uploads them as one 3D texture. The
 * pictures come directly from the caller or are cut from a strip of squares; Identity builds such
 * a strip and takes the same path. Upload reads the slices again after a release, so they must
 * stay in memory as long as the texture.
 */
#include "engine/draw/VolumeTexture.h"

#include "engine/base/Log.h"

#include <epoxy/gl.h>

namespace {

std::vector<Image> Prepared(const std::string& name, std::vector<Image> slices) {
    const size_t given = slices.size();
    if (given > 0) {
        const int width = slices[0].Width(), height = slices[0].Height();
        // The first slice determines the size; others that differ are dropped, and the smaller
        // count is then reported.
        std::erase_if(slices, [&](const Image& slice) { return slice.Width() != width || slice.Height() != height; });
    }
    Ensure(slices.size() == given, "draw: slices of '{}' differ in size", name);
    for (Image& slice : slices) slice.Premultiply();
    return slices;
}

}  // namespace

VolumeTexture::VolumeTexture(std::string name, std::vector<Image> slices)
    : Texture(std::move(name), slices.empty() ? 0 : slices[0].Width(), slices.empty() ? 0 : slices[0].Height(),
              [this] { return l_slices.empty() ? Image{} : l_slices[0]; }, {.b_hasMips = false}) {
    // The base class has already taken the name and read the size from the slices, so they may be
    // moved only now. The lambda above needs l_slices and must not run before this point.
    l_slices = Prepared(s_name, std::move(slices));
}

std::shared_ptr<VolumeTexture> VolumeTexture::FromStrip(std::string name, const Image& strip) {
    // A side of 16 needs a strip of 256 x 16 pixels, in which slice 3 covers the columns 48 to 63.
    const int side = strip.Height();
    if (!Ensure(side > 0 && strip.Width() == side * side, "draw: '{}' isn't a strip of {} squares", name, side))
        return nullptr;
    std::vector<Image> slices;
    for (int slice = 0; slice < side; ++slice) {
        Image& image = slices.emplace_back(side, side);
        for (int y = 0; y < side; ++y)
            std::copy_n(strip.At(slice * side, y), static_cast<size_t>(side) * 4, image.At(0, y));
    }
    return std::make_shared<VolumeTexture>(std::move(name), std::move(slices));
}

std::shared_ptr<VolumeTexture> VolumeTexture::Identity(int side) {
    Image strip(side * side, side);
    // Spreads the steps over 0 to 255, rounded to the nearest: with a side of 16, step 1 gives 262
    // / 15 = 17 and step 15 gives 255. The side must be at least 2.
    const auto byte = [side](int step) { return static_cast<uint8_t>((step * 255 + (side - 1) / 2) / (side - 1)); };
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side * side; ++x) {
            uint8_t* pixel = strip.At(x, y);
            pixel[0] = byte(x % side);
            pixel[1] = byte(y);
            pixel[2] = byte(x / side);
            pixel[3] = 255;
        }
    }
    return FromStrip("identity", strip);
}

Image VolumeTexture::ReadPixels(Texture& texture) {
    Image image(texture.Width(), texture.Height());
    glBindTexture(GL_TEXTURE_2D, texture.Handle());
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, image.Pixels());
    return image;
}

void VolumeTexture::Upload() {
    glGenTextures(1, &i_handle);
    glBindTexture(GL_TEXTURE_3D, i_handle);
    for (const GLenum filter : {GL_TEXTURE_MAG_FILTER, GL_TEXTURE_MIN_FILTER})
        glTexParameteri(GL_TEXTURE_3D, filter, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_3D, GL_TEXTURE_MAX_LEVEL, 0);
    glTexParameteri(GL_TEXTURE_3D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_3D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Unlike width and height, the depth wraps around: beyond the last slice, it blends into the
    // first.
    glTexParameteri(GL_TEXTURE_3D, GL_TEXTURE_WRAP_R, GL_REPEAT);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    // Only reserves the memory. The slices are separate images, not one block, so they are copied
    // one by one.
    glTexImage3D(GL_TEXTURE_3D, 0, GL_RGBA8, i_width, i_height, Depth(), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    for (int slice = 0; slice < Depth(); ++slice) {
        glTexSubImage3D(GL_TEXTURE_3D, 0, 0, 0, slice, i_width, i_height, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                        l_slices[static_cast<size_t>(slice)].Pixels());
    }
}
