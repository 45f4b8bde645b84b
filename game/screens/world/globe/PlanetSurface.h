#pragma once

#include "engine/draw/Drawable.h"

class Camera;

// The surface of the globe, which rotates with the object about its vertical axis.
//
// What each pixel shows of the sphere only depends on the camera. It is calculated when the camera has moved, and kept
// in a texture: while only the planet rotates, its colours are all that remains to be drawn.
class PlanetSurface : public Drawable {
public:
    float f_cloudSpeed = 1.5f;  // degrees per second relative to the ground, eastwards

    bool IsRead() const;  // its pictures are read
    // Uploads one picture per call, because each takes a part of a frame. Returns true when everything is uploaded.
    bool Upload();

    void OnCreate() override;
    void OnLateFrame() override { MarkChanged(); }
    void OnDisable() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
    bool UsesWorldSpace() const override { return true; }

private:
    void DrawView(const Camera& camera, float half);

    TexturePtr m_ground, m_clouds;
    MaterialPtr m_viewMaterial;             // calculates m_view
    std::shared_ptr<RenderTexture> m_view;  // see planetView.glsl
};
