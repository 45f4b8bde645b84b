/*
 * Reads two divisors from DebugSettings in every frame and applies them when something has
 * changed. One sends the board's camera to a smaller texture, the other sets a lower screen
 * resolution. The members b_isOn, tex, v2_orgScreen and f_usedDownscale record what was applied
 * last, and each update compares against them.
 */
#include "game/model/shell/RenderTargetController.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "game/rules/tuning/DebugSettings.h"

REGISTER_COMPONENT(RenderTargetController);

namespace {
// Used both for checking the texture's size and for creating it. If the two rounded differently,
// the size would never fit and the texture would be recreated in each frame.
int Divided(float pixels, float divisor) { return Maths::ToInt(static_cast<double>(pixels / divisor)); }
}  // namespace

void RenderTargetController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam_game);
    FIELD(cam_render);
    FIELD(uiTex);
    // The two divisors are stored in DebugSettings rather than here, so binding this component
    // works on that shared object.
    binder.Field("i_textureDownscale", DebugSettings::Instance().i_textureDownscale);
    binder.Field("f_resDownscale", DebugSettings::Instance().f_resDownscale);
}

void RenderTargetController::OnFirstFrame() {
    // Replaces a bound value, so the resolution always starts undivided. The texture's divisor
    // keeps its bound value.
    DebugSettings::Instance().f_resDownscale = 1;
    v2_orgScreen = Screen::WindowSize();
}

void RenderTargetController::OnDestroy() { Screen::SetResolution(0, 0); }

void RenderTargetController::OnFrame() {
    UpdateTexture();
    UpdateResolution();
}

void RenderTargetController::UpdateTexture() {
    const float divisor = DebugSettings::Instance().i_textureDownscale;
    if (divisor == 1) {
        if (b_isOn) DisableRenderTarget();
        return;
    }
    if (!tex && divisor < 1) return;
    // After a change of the window's size, the texture must be recreated, otherwise the board would be distorted.
    const bool fits = tex && tex->Width() == Divided(static_cast<float>(Screen::Width()), divisor) &&
                      tex->Height() == Divided(static_cast<float>(Screen::Height()), divisor);
    if (!b_isOn || !fits) EnableRenderTarget();
}

void RenderTargetController::UpdateResolution() {
    const float divisor = DebugSettings::Instance().f_resDownscale;
    const Vec2 window = Screen::WindowSize();
    // Either a new window size or a new divisor changes the result, so both are compared before
    // the resolution is set again.
    if (window == v2_orgScreen && divisor == f_usedDownscale) return;
    v2_orgScreen = window;
    f_usedDownscale = divisor;
    if (divisor == 1)
        Screen::SetResolution(0, 0);
    else
        Screen::SetResolution(Divided(window.x, divisor), Divided(window.y, divisor));
}

void RenderTargetController::EnableRenderTarget() {
    const float divisor = DebugSettings::Instance().i_textureDownscale;
    const int width = Divided(static_cast<float>(Screen::Width()), divisor);
    const int height = Divided(static_cast<float>(Screen::Height()), divisor);
    // A screen size of 0, for example, leaves no room for a texture. The previous state stays, and
    // UpdateTexture() tries again in the next frame.
    if (width < 1 || height < 1) return;
    tex = std::make_shared<RenderTexture>("board", width, height,
                                          RenderTexture::Format{.i_samples = 2, .b_is16Bit = true});
    if (cam_game) cam_game->SetTarget(tex);
    if (cam_render) cam_render->SetEnabled(true);
    // Each call creates a new texture object, so the widget must be given it too; otherwise it
    // would go on showing the previous one.
    if (uiTex) uiTex->SetTexture(tex);
    b_isOn = true;
}

void RenderTargetController::DisableRenderTarget() {
    // Detaches the camera from the texture. The tex member isn't cleared, so Target() still
    // returns the last texture.
    if (cam_game) cam_game->SetTarget(nullptr);
    if (cam_render) cam_render->SetEnabled(false);
    b_isOn = false;
}
