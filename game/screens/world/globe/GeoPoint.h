#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/model/world/WorldMapKinds.h"

#include <map>
#include <string>
#include <vector>

class GeoEffect;

// A country's place on the globe. Its prosperity and effects follow the buildings of the player.
class GeoPoint : public Component {
public:
    static inline Event<GeoPoint*, float> OnProsperityUpdated{"GeoPoint.OnProsperityUpdated"};

    std::string ID;        // country code
    float size = 1;        // the close view's field of view in proportion
    float mostGrowth = 1;  // so much larger the country may be shown in a wide window: then its height fills that
    std::vector<Ref<GeoEffect>> effects;
    float prosperity = 0.5f;  // 0 to 1

    void setProsperity(float value);
    void allowEffects(const std::vector<GeoEffectType>& types, bool allow);
    void setEffectPower(GeoEffectType type, float power);
    void playEffects();  // the allowed ones
    void hideEffects();

    void OnCreate() override { init(); }
    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    void init();
    GeoEffect* Find(GeoEffectType type) const;  // none: the point doesn't carry it
    void onGeoCamSwitchDistantView(bool b);

    std::map<GeoEffectType, Ref<GeoEffect>> _geoEffectType_GeoEffect_map;
    bool _effectOn = true;  // the camera sees the globe from afar
};
