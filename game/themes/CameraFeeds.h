#pragma once

#include "engine/draw/Camera.h"
#include "engine/widgets/Pictures.h"

#include <vector>

// Widgets that show the picture of a second camera. Their shaders get the screen size as "_resolution".

// For colour correction (with a ColorCorrectionLookup_Plane on each widget): half the resolution of the main camera,
// updated when that changes.
class UpdateCCMaterial : public Component {
public:
    Ref<Camera> cam;
    std::vector<Ref<TextureWidget>> mats;
    TexturePtr defaultTexture = Texture::White();
    bool b_attachToUICam = false;  // follows the main camera's position

    void d_preview();  // shows the default texture instead of the camera's picture
    void d_debug();    // logs the sizes

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void MakeTarget(const Camera& main);
};

// For haze: uses the initial size of the screen.
class UpdateHazeMaterial : public Component {
public:
    Ref<Camera> cam;
    Ref<TextureWidget> mat;
    TexturePtr defaultTexture = Texture::White();

    void d_preview();  // shows the default texture if there is none

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
