/*
 * Adds a pass to the camera on the same object that redraws its picture through the distortion
 * shader. OnEnable registers the pass under this component, and OnDisable removes it by the same
 * key; without a camera, nothing is registered.
 */
#include "game/themes/DistortionEffect.h"

#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(DistortionEffect);

void DistortionEffect::OnEnable() {
    Camera* camera = Object().Get<Camera>();
    if (!camera) return;
    // Both scales go into the fingerprint because the result depends on them.
    camera->AddPass({this, [this](Camera&, const TexturePtr& picture) { Draw(picture); },
                     [this](Fingerprint& picture) { picture.Add(Vec2{scale_x, scale_y}); }});
}

void DistortionEffect::OnDisable() {
    if (Camera* camera = Object().Get<Camera>()) camera->RemovePasses(this);
    s_material.reset();
}

void DistortionEffect::Draw(const TexturePtr& picture) {
    // Made at the first draw after enabling, since OnDisable drops it.
    if (!s_material) s_material = std::make_shared<Material>(s_shader);
    s_material->SetFloat("_Scale_X", scale_x);
    s_material->SetFloat("_Scale_Y", scale_y);
    s_material->SetVector("_Resolution", {picture->Size().x, picture->Size().y, 0, 0});
    Renderer::ReplacePicture(picture, s_material.get());
}

void DistortionEffect::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(scale_x);
    FIELD(scale_y);
}
