#include "game/world/globe/GlobeItem.h"

#include "game/world/globe/GlobeEvents.h"

REGISTER_COMPONENT(GlobeItem);

void GlobeItem::OnEnable() { GlobeEvents::OnGeoCamSwitchDistantView.Add(this, &GlobeItem::onGeoCamSwitchDistantView); }
void GlobeItem::OnDisable() { GlobeEvents::OnGeoCamSwitchDistantView.Remove(this); }
