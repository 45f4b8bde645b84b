#pragma once

#include "engine/draw/Texture.h"

#include <vector>

// Pictures of one size behind each other: a shader reads it as `sampler3D`, between two of them too, and
// round from the last to the first. In memory each can be read by itself.
class VolumeTexture : public Texture {
public:
    // From straight pixels. What has another size than the first is left out, with one line in the log.
    VolumeTexture(std::string name, std::vector<Image> slices);

    int Depth() const { return static_cast<int>(l_slices.size()); }
    const Image& Slice(int index) const { return l_slices.at(static_cast<size_t>(index)); }  // premultiplied

    // A cube from a strip of n pictures, n pixels wide and high each: colours to look others up.
    static std::shared_ptr<VolumeTexture> FromStrip(std::string name, const Image& strip);
    // The cube in which each colour finds itself.
    static std::shared_ptr<VolumeTexture> Identity(int side);

    // A usual texture as it lies in the graphics memory, premultiplied. It needs a window.
    static Image ReadPixels(Texture& texture);

protected:
    void Upload() override;

private:
    std::vector<Image> l_slices;
};
