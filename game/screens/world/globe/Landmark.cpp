#include "game/screens/world/globe/Landmark.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/world/globe/GeoPoint.h"
#include "game/screens/world/globe/GlobeMaths.h"
#include "game/screens/world/globe/GlobeSight.h"

REGISTER_COMPONENT(Landmark);

namespace {

constexpr int EQUATOR_ORDER = 30;  // depth at the equator; southern countries are in front

// The level of the highest unlocked building; 0: none.
int HighestLevel(const std::string& country) {
    const auto& map = PlayerData::Instance().countryBuildingData;
    if (!map) return 0;
    const auto found = map->countryBuildingDic.find(country);
    if (found == map->countryBuildingDic.end()) return 0;
    int finest = 0;
    for (const auto& info : found->second.buildingInfo) {
        if (!info.IsBuildLock()) finest = std::max(finest, info.buildLevel);
    }
    return finest;
}

// Scale of the pop-up animation, which overshoots briefly.
float PopScale(float t) {
    const float rest = t - 1;
    return 1 + rest * rest * (2.7f * rest + 1.7f);
}

}  // namespace

void Landmark::OnEnable() {
    f_size = Object().LocalScale().x;
    Listen(GeoPoint::OnProsperityUpdated, &Landmark::OnProsperityUpdated);
    if (const GeoPoint* point = Object().GetInParents<GeoPoint>()) ShowHighestBuilding(point->ID);
}

void Landmark::OnDisable() {
    Object().SetLocalScale(f_size);
    f_popProgress = 1;
}

void Landmark::OnProsperityUpdated(GeoPoint* point, float /*prosperity*/) {
    if (point && point == Object().GetInParents<GeoPoint>()) ShowHighestBuilding(point->ID);
}

void Landmark::ShowHighestBuilding(const std::string& country) {
    if (!building) return;
    const int finest = HighestLevel(country);
    const std::string name = finest > 0 ? fmt::format("world/{}_{:02}", country, finest) : "";
    if (building->SpriteName() != name && finest > 0 && b_isKnown) f_popProgress = 0;
    building->SetSpriteName(name);
    b_isKnown = true;  // buildings present at the start don't pop up
}

void Landmark::OnLateFrame() {
    const Camera* camera = GlobeSight::FindCamera();
    if (!building || !camera || building->SpriteName().empty()) return;
    Stand(*camera);
    if (f_popProgress >= 1) return;
    f_popProgress = f_popSeconds > 0 ? std::min(f_popProgress + Clock::FrameTime() / f_popSeconds, 1.0f) : 1;
    Object().SetLocalScale(f_size * std::max(PopScale(f_popProgress), 0.001f));
}

void Landmark::Stand(const Camera& camera) {
    const Vec3 place = Object().Position();
    const Quat seeing = camera.Object().Rotation();
    const float seen = GlobeMaths::Visibility(place, camera.Object().Position());
    building->SetAlpha(seen * GlobeMaths::DistantViewOpacity(camera.f_fieldOfView));
    if (building->Alpha() <= 0) return;
    const float aside = Maths::Dot(place, seeing * Vec3{1, 0, 0});
    Object().SetRotation(seeing * Quat::FromAxis({0, 0, 1}, -f_maxLean * aside));
    building->SetOrder(EQUATOR_ORDER - Maths::RoundToInt(double(place.y) * 9));
}

void Landmark::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(building);
    binder.Field("mostLean", f_maxLean);
    binder.Field("popSeconds", f_popSeconds);
}
