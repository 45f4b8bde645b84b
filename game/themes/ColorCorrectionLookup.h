#pragma once

#include "engine/draw/Drawable.h"
#include "engine/draw/VolumeTexture.h"

#include <memory>
#include <vector>

// Colours by which others are replaced. It begins with those that change nothing.
class ColorCorrectionLookup : public Component {
public:
    static constexpr int SIDE = 16;
    std::shared_ptr<VolumeTexture> converted3DLut = VolumeTexture::Identity(SIDE);

    // From a strip of n squares, each n pixels wide: red to the right, green downwards, blue from square to
    // square. Another picture changes nothing and is told in the log.
    void Convert(const Image& strip);
};

// A plain square to lay a lookup on. Its picture stands sideways until the square gets a quarter turn.
class ScriptedMesh : public Drawable {
public:
    void CreateMesh(float width, float height);  // from the middle to its edges

protected:
    void OnFill(Geometry& geometry) override;

private:
    Vec2 m_half;
};

// Shows what lies on a plane in the colours of a lookup.
class ColorCorrectionLookup_Plane : public Component {
public:
    Ref<ColorCorrectionLookup> lookup;
    Ref<Drawable> rend;
    std::vector<Ref<ScriptedMesh>> l_meshes;  // what d_debug makes anew

    void d_debug();
    void OnFrame() override;
    void Bind(Binder& binder) override;
};
