#pragma once

#include "engine/draw/Drawable.h"

// The planet: one square in the middle of its object that faces the camera. The shader follows the ray
// through each pixel to the ball, which turns with the object about its vertical axis.
class PlanetSurface : public Drawable {
public:
    float f_cloudSpeed = 1.5f;  // degrees a second against the ground, eastwards

    bool IsRead() const;  // its pictures are there

    void OnCreate() override;
    void OnLateFrame() override { MarkChanged(); }
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
    bool FillsWorld() const override { return true; }

private:
    TexturePtr m_ground, m_sky;
};
