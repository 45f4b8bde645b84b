#include "game/world/globe/GlobeItem.h"

#include "game/world/globe/GeoCamController.h"

REGISTER_COMPONENT(GlobeItem);

void GlobeItem::OnEnable() {
    GeoCamController::OnGeoCamSwitchDistantView.Add(this, &GlobeItem::onGeoCamSwitchDistantView);
}
void GlobeItem::OnDisable() { GeoCamController::OnGeoCamSwitchDistantView.Remove(this); }
