#include "game/screens/world/globe/GeoPoint.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/screens/world/globe/GeoEffect.h"
#include "game/screens/world/globe/GlobeEvents.h"

REGISTER_COMPONENT(GeoPoint);

void GeoPoint::init() {
    for (const Ref<GeoEffect>& effect : effects) {
        if (effect) _geoEffectType_GeoEffect_map.emplace(effect->type, effect);
    }
}

void GeoPoint::OnEnable() { Listen(GlobeEvents::OnGeoCamSwitchDistantView, &GeoPoint::onGeoCamSwitchDistantView); }

void GeoPoint::onGeoCamSwitchDistantView(bool b) {
    if (b)
        playEffects();
    else
        hideEffects();
}

void GeoPoint::playEffects() {
    _effectOn = true;
    for (const Ref<GeoEffect>& effect : effects) {
        if (effect) effect->play();
    }
}

void GeoPoint::hideEffects() {
    _effectOn = false;
    for (const Ref<GeoEffect>& effect : effects) {
        if (effect) effect->stop();
    }
}

void GeoPoint::allowEffects(const std::vector<GeoEffectType>& types, bool allow) {
    for (const GeoEffectType type : types) {
        GeoEffect* effect = Find(type);
        if (!effect) continue;
        effect->SetAllowed(allow);
        if (!allow)
            effect->stop();
        else if (_effectOn)
            effect->play();
    }
}

void GeoPoint::setEffectPower(GeoEffectType type, float power) {
    if (GeoEffect* effect = Find(type)) effect->setPower(power);
}

void GeoPoint::setProsperity(float value) {
    if (!Ensure(value >= 0 && value <= 1, "! Prosperity must be between 0 & 1")) return;
    prosperity = value;
    OnProsperityUpdated(this, value);
}

GeoEffect* GeoPoint::Find(GeoEffectType type) const {
    const auto found = _geoEffectType_GeoEffect_map.find(type);
    return found == _geoEffectType_GeoEffect_map.end() ? nullptr : found->second.Get();
}

void GeoPoint::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(ID);
    FIELD(size);
    FIELD(mostGrowth);
    FIELD(effects);
    FIELD(prosperity);
}
