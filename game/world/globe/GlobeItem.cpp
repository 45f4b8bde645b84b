#include "game/world/globe/GlobeItem.h"

#include "game/world/globe/GlobeEvents.h"

REGISTER_COMPONENT(GlobeItem);

void GlobeItem::OnEnable() { Listen(GlobeEvents::OnGeoCamSwitchDistantView, &GlobeItem::onGeoCamSwitchDistantView); }
