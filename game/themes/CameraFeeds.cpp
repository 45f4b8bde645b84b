/*
 * Gives a second camera a texture to draw into and hands the same texture to the widgets that show
 * it. The colour variant compares sizes each frame and makes a new texture when the main camera's
 * size has changed; the haze variant makes its texture once, on creation. Both use SetPicture, so
 * a widget's texture and its "_resolution" are set together.
 */
#include "game/themes/CameraFeeds.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/UiCamera.h"

REGISTER_COMPONENT(UpdateCCMaterial);
REGISTER_COMPONENT(UpdateHazeMaterial);

namespace {

// Prefers the current UI camera and falls back to the main one. The result can be null, so callers
// check it.
const Camera* MainCamera() {
    const UiCamera* ui = UiCamera::Current();
    return ui ? ui->GetCamera() : Camera::Main();
}

std::shared_ptr<RenderTexture> MakePicture(const char* name, Vec2 size) {
    return std::make_shared<RenderTexture>(name, static_cast<int>(size.x), static_cast<int>(size.y),
                                           RenderTexture::Format{.b_hasDepth = true});
}

void SetPicture(TextureWidget& widget, const TexturePtr& picture, Vec2 screen) {
    static const std::string RESOLUTION_UNIFORM = "_resolution";
    widget.SetTexture(picture);
    widget.OwnMaterial().SetVector(RESOLUTION_UNIFORM, {screen.x, screen.y, 0, 0});
}

// Rounds down because a texture has whole pixels. 1125 x 2001 gives 562 x 1000; with 562.5 the
// comparison in OnFrame would fail each time and a new texture would be made every frame.
Vec2 Half(Vec2 size) { return {std::floor(size.x / 2), std::floor(size.y / 2)}; }

}  // namespace

void UpdateCCMaterial::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam);
    FIELD(mats);
    FIELD(b_attachToUICam);
    binder.Method("d_preview", this, &UpdateCCMaterial::d_preview);
    binder.Method("d_debug", this, &UpdateCCMaterial::d_debug);
}

void UpdateCCMaterial::OnCreate() {
    const Camera* main = MainCamera();
    if (!main || !cam) return;
    MakeTarget(*main);
    // The position is copied once, at creation.
    if (b_attachToUICam) Object().SetPosition(main->Object().Position());
}

void UpdateCCMaterial::OnFrame() {
    const Camera* main = MainCamera();
    if (!main || !cam) return;
    const auto& target = cam->Target();
    // A missing target counts as a change too, which covers a main camera that appeared only after
    // OnCreate.
    if (!target || target->Size() != Half(main->TargetSize())) MakeTarget(*main);
}

// All users release the previous texture.
void UpdateCCMaterial::MakeTarget(const Camera& main) {
    const auto picture = MakePicture("colours", Half(main.TargetSize()));
    cam->SetTarget(picture);
    for (const auto& widget : mats) {
        // The widgets get the full size as "_resolution", although the texture has half of it.
        if (widget) SetPicture(*widget, picture, main.TargetSize());
    }
}

void UpdateCCMaterial::d_preview() {
    const Camera* main = MainCamera();
    for (const auto& widget : mats) {
        if (main && widget) SetPicture(*widget, defaultTexture, main->TargetSize());
    }
}

void UpdateCCMaterial::d_debug() {
    if (!cam) return;
    const Vec2 seen = cam->TargetSize();
    Log::Error("{} {} {} {}", Screen::Height(), Screen::Width(), seen.y, seen.x);
}

void UpdateHazeMaterial::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam);
    FIELD(mat);
    binder.Method("d_preview", this, &UpdateHazeMaterial::d_preview);
}

void UpdateHazeMaterial::OnCreate() {
    if (!cam || !mat) return;
    const Vec2 screen{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    const auto picture = MakePicture("haze", screen);
    cam->SetTarget(picture);
    // SetPicture writes the uniform through OwnMaterial, so the new material has to be in place
    // before it.
    mat->SetSharedMaterial(std::make_shared<Material>("haze"));
    SetPicture(*mat, picture, screen);
}

void UpdateHazeMaterial::d_preview() {
    if (mat && !mat->GetTexture()) mat->SetTexture(defaultTexture);
}
