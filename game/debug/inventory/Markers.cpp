/*
 * Registers the marker and test components and gives the binder their fields by name. They hold
 * data only; DrawMarkers in InventoryPanels.cpp finds the collider and label markers and draws
 * them.
 */
#include "game/debug/inventory/Markers.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(GizmoCollider);
// Has no fields of its own, so the inherited Bind is enough.
REGISTER_COMPONENT(GizmoLabel);
REGISTER_COMPONENT(GizmoLabelColorFormat);
REGISTER_COMPONENT(SpritePrefab);
REGISTER_COMPONENT(DemoBehaviour);
REGISTER_COMPONENT(DependencyTool);
REGISTER_COMPONENT(GradientTest);

void GizmoCollider::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(color);
}
void GizmoLabelColorFormat::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(s_format);
    FIELD(color);
    FIELD(anchor);
}
void SpritePrefab::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(m_Sprite);
}
void DemoBehaviour::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(wishlist);
    FIELD(points);
}
void GradientTest::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(grad);
}
