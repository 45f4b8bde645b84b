#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/model/world/WorldMapKinds.h"

#include <map>
#include <string>
#include <vector>

class GeoEffect;

// A country's location on the globe. Its prosperity and effects depend on the player's buildings there.
class GeoPoint : public Component {
public:
    static inline Event<GeoPoint*, float> OnProsperityUpdated{"GeoPoint.OnProsperityUpdated"};

    std::string ID;        // country code
    float size = 1;        // factor for the field of view of the close view
    float mostGrowth = 1;  // maximum enlargement in wide windows, where the country then fills the height
    std::vector<Ref<GeoEffect>> effects;
    float prosperity = 0.5f;  // 0 to 1

    void setProsperity(float value);
    void allowEffects(const std::vector<GeoEffectType>& types, bool allow);
    void setEffectPower(GeoEffectType type, float power);
    void playEffects();  // plays the allowed effects
    void hideEffects();

    void OnCreate() override { init(); }
    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    void init();
    GeoEffect* Find(GeoEffectType type) const;  // nullptr if this point has no such effect
    void onGeoCamSwitchDistantView(bool b);

    std::map<GeoEffectType, Ref<GeoEffect>> _geoEffectType_GeoEffect_map;
    bool _effectOn = true;  // false while a country is shown
};
