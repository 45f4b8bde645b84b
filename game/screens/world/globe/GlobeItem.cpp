#include "game/screens/world/globe/GlobeItem.h"

#include "game/screens/world/globe/GlobeEvents.h"

REGISTER_COMPONENT(GlobeItem);

void GlobeItem::OnEnable() { Listen(GlobeEvents::OnGeoCamSwitchDistantView, &GlobeItem::onGeoCamSwitchDistantView); }
