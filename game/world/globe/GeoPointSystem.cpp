#include "game/world/globe/GeoPointSystem.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/world/globe/GeoPoint.h"

REGISTER_COMPONENT(GeoPointSystem);

void GeoPointSystem::OnCreate() {
    if (Instance) {
        Log::Info("More than 1 GeoPointSystem. Destroy");
        return Object().Destroy();
    }
    Instance = this;
}

void GeoPointSystem::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

void GeoPointSystem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(geoPoints);
}
