#pragma once

#include "engine/draw/Camera.h"
#include "engine/widgets/Pictures.h"

// Two divisors for slow machines, turned by developers while the game runs: the board alone is drawn into
// a smaller texture, or the whole picture at a lower resolution. The window stays as the player left it.
class RenderTargetController : public Component {
public:
    Ref<Camera> cam_game;    // draws the board
    Ref<Camera> cam_render;  // shows the texture; on only while there is one in use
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

    std::shared_ptr<RenderTexture> tex;  // kept when switched off
    bool b_isOn = false;
    Vec2 v2_orgScreen;  // of the window, in pixels
    float f_usedDownscale = 1;
};
