#pragma once

#include "engine/draw/Texture.h"

#include <vector>

// A stack of pictures with the same size. Shaders read it as `sampler3D`, with interpolation between the slices and
// repetition after the last one. Single slices can be read from memory.
class VolumeTexture : public Texture {
public:
    // From pixels that aren't premultiplied. Slices with a different size than the first are ignored, with an error.
    VolumeTexture(std::string name, std::vector<Image> slices);

    int Depth() const { return static_cast<int>(l_slices.size()); }
    const Image& Slice(int index) const { return l_slices.at(static_cast<size_t>(index)); }  // premultiplied

    // Creates a colour lookup cube from a strip of n pictures with n x n pixels each.
    static std::shared_ptr<VolumeTexture> FromStrip(std::string name, const Image& strip);
    // Returns the lookup cube that leaves all colours unchanged.
    static std::shared_ptr<VolumeTexture> Identity(int side);

    // Reads a normal texture back from graphics memory, premultiplied. Requires a window.
    static Image ReadPixels(Texture& texture);

protected:
    void Upload() override;

private:
    std::vector<Image> l_slices;
};
