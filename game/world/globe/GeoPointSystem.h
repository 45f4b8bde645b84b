#pragma once

#include "engine/scene/Component.h"

#include <vector>

class GeoPoint;

// Knows the countries' points. Their order is that of the world map's arrows.
class GeoPointSystem : public Component {
public:
    static inline GeoPointSystem* Instance = nullptr;

    std::vector<Ref<GeoPoint>> geoPoints;

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;
};
