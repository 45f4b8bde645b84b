#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class Camera;

// How an orthographic camera without rotation maps the world to pixels.
struct PixelView {
    Rect m_world;  // visible part of the world
    float f_pixel = 1;

    static std::optional<PixelView> Of(const Camera& camera);  // empty if the camera is rotated or perspective
    // The pixels that an area may cover, plus one on each side, because aligning to the pixel grid moves it by up to
    // half a pixel.
    Rect PixelsOf(const Rect& world) const;
};

// Draws the layers in its mask to the screen or a texture, as seen from its object along the z axis. Cameras are drawn
// in the order of their depth. One unit is half the height of the screen.
class Camera : public Component {
public:
    enum class Clear { Colour, DepthOnly, Nothing };

    float Depth() const { return f_depth; }
    void SetDepth(float depth);
    // Bit n: layer n. Layers from 16 up are visible only to cameras that include them explicitly.
    int Layers() const { return i_layers; }
    void SetLayers(int mask) { i_layers = mask; }
    bool Sees(int layer) const { return i_layers >> layer & 1; }

    Clear m_clear = Clear::Nothing;
    Colour m_background{0, 0, 0, 1};
    float f_halfHeight = 1;  // orthographic: units from the centre to the upper edge
    bool b_isPerspective = false;
    float f_fieldOfView = 60;  // perspective: vertical angle in degrees
    float f_near = 0.01f, f_far = 1000;

    // Null: draws to the screen.
    const std::shared_ptr<RenderTexture>& Target() const { return m_target; }
    void SetTarget(std::shared_ptr<RenderTexture> target) { m_target = std::move(target); }
    // true: draws its texture only once
    bool b_holdsPicture = false;

    // Post-processing steps, in order: bloom, a background, a replacement picture. Each reads the previous result and
    // draws into the bound target.
    struct Pass {
        const void* m_owner = nullptr;
        std::function<void(Camera& camera, const TexturePtr& picture)> m_draw;
        // Identifies everything the result depends on, apart from the picture. Empty: it may change at any time, so the
        // camera is drawn in every frame.
        std::function<void(Fingerprint& picture)> m_describe = nullptr;
        // False: the pass only adds something and uses just the size of the picture.
        bool b_readsPicture = true;
        // Empty: any change may affect the whole picture. Otherwise the pass only adds light to the pixels around
        // objects on these layers.
        struct Glow {
            int i_layers = 0;
            float f_reach = 0;  // in pixels
        };
        std::function<Glow()> m_glow = nullptr;
    };
    void AddPass(Pass pass) { l_passes.push_back(std::move(pass)); }
    void RemovePasses(const void* owner);
    const std::vector<Pass>& Passes() const { return l_passes; }

    Vec2 PictureSize() const;               // size of its target in pixels
    float PixelSize(float distance) const;  // world units per pixel at that distance
    // Pixels of the screen, with the origin at the bottom left. A target texture is assumed to fill the screen.
    Vec2 WorldToScreen(Vec3 place) const;
    Vec3 ScreenToWorld(Vec2 pixel, float distance = 0) const;  // distance along the viewing direction
    Vec2 WorldToViewport(Vec3 place) const;                    // 0..1
    Rect WorldView() const;  // the area visible to an orthographic camera without rotation

    // World to clip space, column-major.
    using Matrix = std::array<float, 16>;
    Matrix ToClip() const;

    static const std::vector<Camera*>& All();  // the enabled ones, sorted by depth
    static Camera* Main();                     // the object tagged "MainCamera", or the first camera

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    Vec3 ViewportToWorld(Vec2 place, float distance) const;

    float f_depth = 0;
    int i_layers = 0xFFFF;
    std::shared_ptr<RenderTexture> m_target;
    std::vector<Pass> l_passes;
};
