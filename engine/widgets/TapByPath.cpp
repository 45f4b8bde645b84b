// The driver's command "tap PATH". Like a person, it can only tap what isn't covered.

#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/InputCommands.h"
#include "engine/platform/Driver.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/UiCamera.h"

#ifdef BUILD_DEVELOPMENT

namespace {

const Camera& CameraSeeing(const SceneObject& object) {
    for (const UiCamera* seeing : Scenes::FindAll<UiCamera>()) {
        const Camera* camera = seeing->GetCamera();
        if (camera && seeing->IsActiveAndEnabled() && camera->Sees(object.Layer())) return *camera;
    }
    throw Driver::Error("no UiCamera sees " + object.Path());
}

const Collider& ColliderOf(const SceneObject& object) {
    if (!object.IsActiveInHierarchy()) throw Driver::Error(object.Path() + " is inactive");
    const Collider* own = object.Get<Collider>();
    const Collider* collider = own ? own : object.GetInChildren<Collider>();
    if (!collider) throw Driver::Error(object.Path() + " has no collider");
    if (!collider->IsActiveAndEnabled()) throw Driver::Error("the collider of " + object.Path() + " is disabled");
    return *collider;
}

Vec2 Locate(const std::string& path) {
    const SceneObject* object = Scenes::FindAnyObject(path);
    if (!object) throw Driver::Error("no object '" + path + "'");
    const Collider& collider = ColliderOf(*object);
    const Vec3 middle = collider.Object().PointToWorld(collider.Area().Centre());
    const Vec2 pixel = CameraSeeing(collider.Object()).WorldToScreen(middle);
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    if (pixel.x < 0 || pixel.y < 0 || pixel.x >= width || pixel.y >= height) {
        throw Driver::Error(path + " lies outside the screen");
    }
    const Collider* front = UiCamera::ColliderAt(pixel);
    if (!front) throw Driver::Error(path + " is clipped by its panel");
    if (front != &collider) throw Driver::Error(path + " is covered by " + front->Object().Path());
    if (!collider.IsPressable()) throw Driver::Error(path + " is disabled");
    return pixel;
}

[[maybe_unused]] const bool b_isRegistered = (InputCommands::locate = Locate, true);

}  // namespace

#endif
