#pragma once

#include "engine/scene/Component.h"
#include "game/model/world/WorldMapKinds.h"

#include <map>
#include <string>
#include <vector>

class GeoPoint;

// Manages the points of all countries and updates them from the player's buildings. Their order is the order of the
// world map's arrow buttons.
class GeoPointSystem : public Component {
public:
    static inline GeoPointSystem* Instance = nullptr;

    std::vector<Ref<GeoPoint>> geoPoints;

    void setProsperity(const std::string& geoPointID, float prosperity);  // 0 to 1
    void allowEffects(const std::string& geoPointID, const std::vector<GeoEffectType>& types, bool allow);
    void setEffectPower(const std::string& geoPointID, GeoEffectType type, float power);

    void AllowAllEffects();     // according to the player's buildings
    void DisAllowAllEffects();  // until they are allowed again

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void init();
    GeoPoint* Find(const std::string& geoPointID) const;

    std::map<std::string, Ref<GeoPoint>> _ID_geoPoint_map;
};
