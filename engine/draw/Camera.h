#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class Camera;

// How an upright flat camera turns places into pixels.
struct PixelView {
    Rect m_world;  // that it sees
    float f_pixel = 1;

    static std::optional<PixelView> Of(const Camera& camera);  // none: it is tilted, or sees depth
    // Those that it may touch, and one more on each side: what lies on the pixel grid is moved by up to a half.
    Rect PixelsOf(const Rect& world) const;
};

// Sees the layers of its mask from its object's place, along its z axis, and draws them into the
// picture or a texture. Cameras draw by rising depth. One unit is half the height of the screen.
class Camera : public Component {
public:
    enum class Clear { Colour, DepthOnly, Nothing };

    float Depth() const { return f_depth; }
    void SetDepth(float depth);
    // Bit n: layer n. Those from 16 up stand apart: only cameras that name them see them.
    int Layers() const { return i_layers; }
    void SetLayers(int mask) { i_layers = mask; }
    bool Sees(int layer) const { return i_layers >> layer & 1; }

    Clear m_clear = Clear::Nothing;
    Colour m_background{0, 0, 0, 1};
    float f_halfHeight = 1;  // units from the middle to the upper edge
    bool b_isPerspective = false;
    float f_fieldOfView = 60;  // degrees, from bottom to top
    float f_near = 0.01f, f_far = 1000;

    // None: the screen's picture.
    const std::shared_ptr<RenderTexture>& Target() const { return m_target; }
    void SetTarget(std::shared_ptr<RenderTexture> target) { m_target = std::move(target); }
    // True: once drawn, its texture stays as it is.
    bool b_holdsPicture = false;

    // Work on the finished picture, one after the other: bloom, a sky behind all, another picture in
    // its place. Each reads what came before it and draws into what is bound.
    struct Pass {
        const void* m_owner = nullptr;
        std::function<void(Camera& camera, const TexturePtr& picture)> m_draw;
        // All that its work depends on besides the picture. None: it may differ each time, so that this
        // camera's picture is drawn in every frame.
        std::function<void(Fingerprint& picture)> m_describe = nullptr;
        // False: it only adds something, and the picture that it gets is of no use but for its size.
        bool b_readsPicture = true;
        // None: whatever changes below may change all of the picture. Else it only adds to the pixels around what is
        // on these layers.
        struct Glow {
            int i_layers = 0;
            float f_reach = 0;  // pixels
        };
        std::function<Glow()> m_glow = nullptr;
    };
    void AddPass(Pass pass) { l_passes.push_back(std::move(pass)); }
    void RemovePasses(const void* owner);
    const std::vector<Pass>& Passes() const { return l_passes; }

    Vec2 PictureSize() const;               // pixels of what it draws into
    float PixelSize(float distance) const;  // world units that a pixel covers so far away
    // Pixels of the screen, origin at the bottom left, y upwards. A texture is taken to be shown all over it.
    Vec2 WorldToScreen(Vec3 place) const;
    Vec3 ScreenToWorld(Vec2 pixel, float distance = 0) const;  // distance along the view
    Vec2 WorldToViewport(Vec3 place) const;                    // 0..1
    Rect WorldView() const;                                    // what an upright orthographic camera sees

    // Column by column, world to clip space.
    using Matrix = std::array<float, 16>;
    Matrix ToClip() const;

    static const std::vector<Camera*>& All();  // those that are on, by depth
    static Camera* Main();                     // the object tagged "MainCamera", or the first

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
