#pragma once

#include "engine/draw/Drawable.h"
#include "engine/draw/VolumeTexture.h"

#include <memory>
#include <vector>

// A lookup table that replaces colours. Initially it changes nothing.
class ColorCorrectionLookup : public Component {
public:
    static constexpr int SIDE = 16;
    std::shared_ptr<VolumeTexture> converted3DLut = VolumeTexture::Identity(SIDE);

    // Loads a strip of n squares with n × n pixels: red to the right, green downwards, blue from square to square.
    // Other formats are logged and ignored.
    void Convert(const Image& strip);
};

// A square that displays a lookup table. Its picture is rotated by 90 degrees.
class LookupTableView : public Drawable {
public:
    void CreateMesh(float width, float height);  // half width and half height

protected:
    void OnFill(Geometry& geometry) override;

private:
    Vec2 v2_halfSize;
};

// Applies a lookup table to what a plane shows.
class ColorCorrectionLookup_Plane : public Component {
public:
    Ref<ColorCorrectionLookup> lookup;
    Ref<Drawable> rend;
    std::vector<Ref<LookupTableView>> l_meshes;  // rebuilt by d_debug

    void d_debug();
    void OnFrame() override;
    void Bind(Binder& binder) override;
};
