#include "game/world/globe/GeoPoint.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(GeoPoint);

void GeoPoint::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("ID", ID);
    binder.Field("size", size);
}
