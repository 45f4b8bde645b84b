/*
 * Each late frame, copies the rotation of the lowest-depth camera that sees the object's layer, if
 * any.
 */
#include "engine/draw/Billboard.h"

#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Billboard);

void Billboard::OnLateFrame() {
    for (const Camera* camera : Camera::All()) {
        if (!camera->Sees(Object().Layer())) continue;
        return Object().SetRotation(camera->Object().Rotation());
    }
}
