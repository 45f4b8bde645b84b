#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class Camera;

// Conversion from world to pixel coordinates for an orthographic camera without rotation.
struct PixelView {
    Rect m_visibleArea;
    float f_pixel = 1;

    static std::optional<PixelView> Of(const Camera& camera);  // nothing if the camera is rotated or uses perspective
    // Returns the pixels that an area may cover, plus one on each side, because alignment to the pixel grid can move it
    // by half a pixel.
    Rect PixelsOf(const Rect& world) const;
};

// Draws the layers of its mask into the screen's picture or a texture, seen from its object's position along its z
// axis. Cameras are drawn in the order of their depth. One unit is half the height of the screen.
class Camera : public Component {
public:
    enum class Clear { Colour, DepthOnly, Nothing };

    float Depth() const { return f_depth; }
    void SetDepth(float depth);
    // Bit n: layer n. Layers from 16 up are only visible to cameras that select them explicitly.
    int Layers() const { return i_layerMask; }
    void SetLayers(int mask) { i_layerMask = mask; }
    bool Sees(int layer) const { return i_layerMask >> layer & 1; }

    Clear m_clear = Clear::Nothing;
    Colour m_background{0, 0, 0, 1};
    float f_halfHeight = 1;  // units from the centre to the upper edge
    bool b_isPerspective = false;
    float f_fieldOfView = 60;  // vertical angle in degrees
    float f_near = 0.01f, f_far = 1000;

    // Null: draws to the screen.
    const std::shared_ptr<RenderTexture>& Target() const { return m_target; }
    void SetTarget(std::shared_ptr<RenderTexture> target) { m_target = std::move(target); }
    // Keeps the content of the target texture after it was drawn once.
    bool b_holdsPicture = false;
    // Draws directly to the place where widgets show the target, which saves a copy and the texture's
    // memory. Only for a single camera without passes; its widgets must be opaque, white and upright.
    bool b_drawsDirectly = false;

    // Post-processing of the finished picture, in this order, for example bloom, a background sky or a replacement of
    // the picture. Each pass reads the result of the previous one and draws into the bound framebuffer.
    struct Pass {
        const void* m_owner = nullptr;
        std::function<void(Camera& camera, const TexturePtr& picture)> m_draw;
        // Adds everything else that affects the result. Null: the result is unpredictable, so the camera's picture is
        // drawn in every frame.
        std::function<void(Fingerprint& picture)> m_describe = nullptr;
        // False: the pass only adds to the picture and doesn't read it; it only uses its size.
        bool b_readsPicture = true;
        // For passes that only add light around the content of some layers. Nothing: any change of the picture may
        // affect all of the result.
        struct Glow {
            int i_layerMask = 0;
            float f_reachPixels = 0;
        };
        std::function<Glow()> m_glow = nullptr;
    };
    void AddPass(Pass pass) { l_passes.push_back(std::move(pass)); }
    void RemovePasses(const void* owner);
    const std::vector<Pass>& Passes() const { return l_passes; }

    Vec2 TargetSize() const;                // size of its target in pixels
    float PixelSize(float distance) const;  // world units per pixel at this distance
    // Screen positions in pixels, origin at the bottom left. A target texture is assumed to fill the screen.
    Vec2 WorldToScreen(Vec3 place) const;
    Vec3 ScreenToWorld(Vec2 pixel, float distance = 0) const;  // distance in viewing direction
    Vec2 WorldToViewport(Vec3 place) const;                    // 0 to 1
    Rect VisibleArea() const;  // visible area of an orthographic camera without rotation

    // World to clip space, column-major.
    using Matrix = std::array<float, 16>;
    Matrix ToClip() const;

    static const std::vector<Camera*>& All();  // enabled cameras, sorted by depth
    static Camera* Main();                     // the object tagged "MainCamera", otherwise the first camera

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    Vec3 ViewportToWorld(Vec2 place, float distance) const;

    float f_depth = 0;
    int i_layerMask = 0xFFFF;
    std::shared_ptr<RenderTexture> m_target;
    std::vector<Pass> l_passes;
};
