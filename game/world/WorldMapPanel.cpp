#include "game/world/WorldMapPanel.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(WorldMapPanel);

void WorldMapPanel::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_isShowing);
}
