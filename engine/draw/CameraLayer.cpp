/*
 * Copies i_layer once, at creation, down the object tree; the recursion stops at a child with a
 * CameraLayer of its own, whose OnCreate() covers that subtree.
 */
#include "engine/draw/CameraLayer.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(CameraLayer);

namespace {

void AssignLayer(SceneObject& object, int layer) {
    object.SetLayer(layer);
    for (SceneObject* child : object.Children()) {
        if (!child->Get<CameraLayer>()) AssignLayer(*child, layer);
    }
}

}  // namespace

void CameraLayer::OnCreate() { AssignLayer(Object(), i_layer); }

void CameraLayer::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("layer", i_layer);
}
