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
    bool b_attachToUICam = false;  // stands where the main camera stands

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

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
