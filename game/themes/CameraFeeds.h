#pragma once

#include "engine/draw/Camera.h"
#include "engine/widgets/Pictures.h"

#include <vector>

// Widgets show what a second camera sees. Their shaders read the full size of the screen as "_resolution".

// For colour correction (ColorCorrectionLookup_Plane beside each widget): in half the main camera's pixels, also
// after these have changed.
class UpdateCCMaterial : public Component {
public:
    Ref<Camera> cam;
    std::vector<Ref<TextureWidget>> mats;
    TexturePtr defaultTexture = Texture::White();
    bool b_attachToUICam = false;  // stands where the main camera stands

    void d_preview();  // the default texture instead of what the camera sees
    void d_debug();    // sizes into the log

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void MakeTarget(const Camera& main);
};

// For haze: as large as the screen was in the beginning.
class UpdateHazeMaterial : public Component {
public:
    Ref<Camera> cam;
    Ref<TextureWidget> mat;
    TexturePtr defaultTexture = Texture::White();

    void d_preview();  // the default texture where there is none

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
