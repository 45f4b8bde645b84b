#include "engine/widgets/UiCamera.h"

#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/TouchDispatch.h"

// Runs before all other components, because they may react to touches in the same frame.
REGISTER_COMPONENT_ORDERED(UiCamera, -10000);

namespace {

std::vector<UiCamera*>& Cameras() {
    static auto* cameras = new std::vector<UiCamera*>();
    return *cameras;
}

float DepthOf(const UiCamera& camera) { return camera.GetCamera() ? camera.GetCamera()->Depth() : 0; }

// Other colliders, such as the dark background of a dialog, cover what is behind them from the start.
bool IsButtonAppearing(const Collider& collider) {
    return collider.Object().Get<TouchListener>() && collider.IsAppearing();
}

// Projects the pixel to the plane of the object.
Vec3 Unproject(const Camera& camera, Vec2 pixel, const SceneObject& object) {
    if (!camera.b_isPerspective) return camera.ScreenToWorld(pixel);
    const Vec3 ahead = camera.Object().Rotation() * Vec3{0, 0, 1};
    return camera.ScreenToWorld(pixel, Maths::Dot(object.Position() - camera.Object().Position(), ahead));
}

}  // namespace

Camera* UiCamera::GetCamera() const { return Object().Get<Camera>(); }

void UiCamera::OnEnable() { Cameras().push_back(this); }

void UiCamera::OnDisable() {
    std::erase(Cameras(), this);
    if (Cameras().empty()) TouchDispatch::ReleaseAll();
}

UiCamera* UiCamera::Current() {
    UiCamera* front = nullptr;
    for (UiCamera* camera : Cameras()) {
        if (!front || DepthOf(*camera) > DepthOf(*front)) front = camera;
    }
    return front;
}

Collider* UiCamera::ColliderAt(Vec2 pixel) {
    Collider* front = nullptr;
    float frontDepth = 0;
    for (const UiCamera* seeing : Cameras()) {
        const Camera* camera = seeing->GetCamera();
        if (!camera || !camera->IsActiveAndEnabled()) continue;
        for (Collider* collider : Collider::All()) {
            if (collider == front || !camera->Sees(collider->Object().Layer())) continue;
            if (!collider->IsHit(Unproject(*camera, pixel, collider->Object())) || IsButtonAppearing(*collider))
                continue;
            const bool isNearer = !front || camera->Depth() > frontDepth ||
                                  (camera->Depth() == frontDepth && collider->IsInFrontOf(*front));
            if (!isNearer) continue;
            front = collider;
            frontDepth = camera->Depth();
        }
    }
    return front;
}

UiTouch* UiCamera::CurrentTouch() { return TouchDispatch::CurrentTouch(); }

UiTouch* UiCamera::TouchPressing(const SceneObject& object) { return TouchDispatch::TouchPressing(object); }

const std::vector<UiTouch>& UiCamera::Touches() { return TouchDispatch::Touches(); }

UiPress UiCamera::CurrentPress() { return TouchDispatch::CurrentPress(); }

SceneObject* UiCamera::Focused() { return TouchDispatch::Focused(); }

void UiCamera::SetFocused(SceneObject* object) { TouchDispatch::SetFocused(object); }

void UiCamera::OnFrame() {
    if (Current() == this) TouchDispatch::Run();
}
