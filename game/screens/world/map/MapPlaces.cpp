/*
 * Keeps the buildings on their spot of the land while the map is enlarged. OnCreate records the
 * original positions, and each later layout starts from these, so that rounding doesn't add up.
 */
#include "game/screens/world/map/MapPlaces.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/GeoCamController.h"

REGISTER_COMPONENT(MapPlaces);

void MapPlaces::OnCreate() {
    for (SceneObject* country : Object().Children())
        for (SceneObject* building : country->Children()) l_places.emplace_back(building, building->LocalPosition());
}

Vec3 MapPlaces::PlaceOf(const SceneObject& building) const {
    const auto found = std::ranges::find_if(l_places, [&](const auto& one) { return one.first.Get() == &building; });
    return found == l_places.end() ? Vec3{} : found->second;
}

void MapPlaces::OnLateFrame() {
    const float growth = GeoCamController::Instance ? GeoCamController::Instance->MapGrowth() : 1;
    // The stored growth starts at 0, so the first frame lays out even at a growth of 1.
    if (std::exchange(f_growth, growth) == growth) return;
    const float size = f_size * (1 + (growth - 1) * f_ownGrowth);
    Object().SetLocalScale(size);
    // With growth 2, f_size 1 and f_ownGrowth 0.5, size is 1.5: a place at 30 becomes 40, which
    // the parent's scale turns into 60.
    for (const auto& [building, place] : l_places) {
        // They move with the land, by `growth`, but their parent is scaled by `size`.
        if (building) building->SetLocalPosition(place * (growth / size));
    }
}

void MapPlaces::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("size", f_size);
    binder.Field("ownGrowth", f_ownGrowth);
}
