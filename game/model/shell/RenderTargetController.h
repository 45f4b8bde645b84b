#pragma once

#include "engine/draw/Camera.h"
#include "engine/widgets/Pictures.h"

// Two resolution divisors for slow devices, adjustable by developers at runtime: one draws only the board into a
// smaller texture, the other lowers the resolution of the whole picture. The window keeps its size.
class RenderTargetController : public Component {
public:
    Ref<Camera> cam_game;    // draws the board
    Ref<Camera> cam_render;  // shows the texture; active only while it is in use
    Ref<TextureWidget> uiTex;

    void EnableRenderTarget();
    void DisableRenderTarget();
    const std::shared_ptr<RenderTexture>& Target() const { return tex; }

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void UpdateTexture();
    void UpdateResolution();

    std::shared_ptr<RenderTexture> tex;  // kept while disabled
    bool b_isOn = false;
    Vec2 v2_orgScreen;  // original size of the window in pixels
    float f_usedDownscale = 1;
};
