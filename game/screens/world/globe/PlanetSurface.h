#pragma once

#include "engine/draw/Drawable.h"

// The surface of the globe: a quad that always faces the camera. The shader intersects the ray through each pixel with
// the sphere, which rotates with the object about its vertical axis.
class PlanetSurface : public Drawable {
public:
    float f_cloudSpeed = 1.5f;  // degrees per second relative to the ground, eastwards

    bool IsRead() const;  // its textures are loaded

    void OnCreate() override;
    void OnLateFrame() override { MarkChanged(); }
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
    bool FillsWorld() const override { return true; }

private:
    TexturePtr m_ground, m_sky;
};
