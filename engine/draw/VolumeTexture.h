#pragma once

#include "engine/draw/Texture.h"

#include <vector>

// A 3D texture made of pictures with the same size. Shaders read it as `sampler3D`, interpolated and wrapped in depth.
// Each slice can also be read in memory.
class VolumeTexture : public Texture {
public:
    // From pixels that aren't premultiplied. Slices with another size are skipped and logged.
    VolumeTexture(std::string name, std::vector<Image> slices);

    int Depth() const { return static_cast<int>(l_slices.size()); }
    const Image& Slice(int index) const { return l_slices.at(static_cast<size_t>(index)); }  // premultiplied

    // Creates a cube from a strip of n pictures with n × n pixels, as a colour lookup table.
    static std::shared_ptr<VolumeTexture> FromStrip(std::string name, const Image& strip);
    // A colour lookup table that changes nothing.
    static std::shared_ptr<VolumeTexture> Identity(int side);

    // Reads a texture back from graphics memory, premultiplied. Needs a window.
    static Image ReadPixels(Texture& texture);

protected:
    void Upload() override;

private:
    std::vector<Image> l_slices;
};
