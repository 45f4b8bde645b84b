#include "game/world/globe/GeoPoint.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(GeoPoint);

void GeoPoint::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(ID);
    FIELD(size);
}
