#pragma once

#include "engine/scene/Component.h"
#include "game/model/world/WorldMapKinds.h"

#include <map>
#include <string>
#include <vector>

class GeoPoint;

// Knows the countries' points and shows on them how far the player's buildings have come. The points' order
// is that of the world map's arrows.
class GeoPointSystem : public Component {
public:
    static inline GeoPointSystem* Instance = nullptr;

    std::vector<Ref<GeoPoint>> geoPoints;

    void setProsperity(const std::string& geoPointID, float prosperity);  // 0 to 1
    void allowEffects(const std::string& geoPointID, const std::vector<GeoEffectType>& types, bool allow);
    void setEffectPower(const std::string& geoPointID, GeoEffectType type, float power);

    void AllowAllEffects();     // as the player's buildings have it
    void DisAllowAllEffects();  // none until they are allowed again

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void init();
    GeoPoint* Find(const std::string& geoPointID) const;

    std::map<std::string, Ref<GeoPoint>> _ID_geoPoint_map;
};
