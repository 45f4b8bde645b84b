#include "game/screens/world/globe/GeoPointSystem.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/world/globe/GeoPoint.h"

REGISTER_COMPONENT(GeoPointSystem);

namespace {

constexpr float MAX_STARS = 5;

}  // namespace

void GeoPointSystem::OnCreate() {
    if (Instance) {
        Log::Info("More than 1 GeoPointSystem. Destroy");
        return Object().Destroy();
    }
    Instance = this;
    init();
}

void GeoPointSystem::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

void GeoPointSystem::init() {
    for (const Ref<GeoPoint>& point : geoPoints) {
        if (point) _ID_geoPoint_map[point->ID] = point;
    }
}

GeoPoint* GeoPointSystem::Find(const std::string& geoPointID) const {
    const auto found = _ID_geoPoint_map.find(geoPointID);
    return found == _ID_geoPoint_map.end() ? nullptr : found->second.Get();
}

void GeoPointSystem::setProsperity(const std::string& geoPointID, float prosperity) {
    if (!Ensure(prosperity >= 0 && prosperity <= 1, "! Prosperity must be between 0 & 1")) return;
    Log::Info("Set prosperity: {} , {}", geoPointID, prosperity);
    if (GeoPoint* point = Find(geoPointID)) point->setProsperity(prosperity);
}

void GeoPointSystem::allowEffects(const std::string& geoPointID, const std::vector<GeoEffectType>& types, bool allow) {
    Log::Info("Allow certain effects: {} , {}", geoPointID, allow ? "True" : "False");
    if (GeoPoint* point = Find(geoPointID)) point->allowEffects(types, allow);
}

void GeoPointSystem::setEffectPower(const std::string& geoPointID, GeoEffectType type, float power) {
    Log::Info("Set effect power: {} , {} , {}", geoPointID, NamesOf(type)[type], power);
    if (GeoPoint* point = Find(geoPointID)) point->setEffectPower(type, power);
}

void GeoPointSystem::AllowAllEffects() {
    auto& map = PlayerData::Instance().countryBuildingData;
    if (!map) return;
    for (const char* code : GameSettings::themes) {
        const CountryInfo* info = map->GetCountryInfo(code);
        if (!info || info->buildingInfo.empty()) continue;
        const int reached = info->PlayerOwnedBuilding() + info->PlayerOwnedStar();
        const std::vector<EffectPowerData> powers = info->GenPower_UnLock();

        std::vector<GeoEffectType> kinds;
        std::vector<float> firstPowers;  // if several buildings produce the same kind, the first one counts
        for (const EffectPowerData& one : powers) {
            if (std::find(kinds.begin(), kinds.end(), one.tp) != kinds.end()) continue;
            kinds.push_back(one.tp);
            firstPowers.push_back(one.power);
        }
        setProsperity(code, float(reached) / (float(info->TotalBuilding()) * (1 + MAX_STARS)));
        allowEffects(code, kinds, true);
        for (size_t i = 0; i < kinds.size(); ++i) setEffectPower(code, kinds[i], firstPowers[i]);
    }
}

// Covers all kinds, because a configuration may let any building produce any of them.
void GeoPointSystem::DisAllowAllEffects() {
    const std::vector<GeoEffectType> all{GeoEffectType::Diamond, GeoEffectType::Remove, GeoEffectType::Reconstruct,
                                         GeoEffectType::Upgrade, GeoEffectType::Rewind, GeoEffectType::Ticket};
    for (const char* code : GameSettings::themes) allowEffects(code, all, false);
}

void GeoPointSystem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(geoPoints);
    binder.Method("AllowAllEffects", this, &GeoPointSystem::AllowAllEffects);
    binder.Method("DisAllowAllEffects", this, &GeoPointSystem::DisAllowAllEffects);
    binder.Method("setProsperity", this, &GeoPointSystem::setProsperity);
}
