/*
 * Chooses the side of the paying buttons from the areas that were touched. Avoid starts from the
 * right side, tests it with Covers and moves everything to the left if a button overlaps.
 */
#include "game/screens/world/map/PriceSide.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(PriceSide);

void PriceSide::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("prices", l_prices);
    binder.Field("others", l_others);
    FIELD(plate);
    FIELD(rest);
    binder.Field("way", f_shift);
}

void PriceSide::Avoid(const std::vector<Rect>& touched) {
    // Covers has to measure the right side, whatever the previous call chose.
    Place(false);
    if (Covers(touched)) Place(true);
}

void PriceSide::Place(bool left) {
    // The moves below are relative to the current positions, so repeating one for the same side
    // would mirror the buttons back and shift the others twice.
    if (std::exchange(b_isOnLeft, left) == left) return;
    for (const Ref<Collider>& price : l_prices) {
        const Vec3 place = price->Object().LocalPosition();
        price->Object().SetLocalPosition({-place.x, place.y, place.z});
    }
    for (const Ref<SceneObject>& other : l_others)
        other->SetLocalPosition(other->LocalPosition() + Vec3{left ? f_shift : -f_shift, 0});
}

// Compares the final positions of the buttons, because the dialog may still be growing.
bool PriceSide::Covers(const std::vector<Rect>& touched) const {
    for (const Ref<Collider>& price : l_prices) {
        const Rect area = price->Area();
        // Takes the corner's position within the animated plate and applies it to the plate's
        // final place.
        const auto atRest = [&](Vec3 corner) {
            return rest->PointToWorld(plate->PointToLocal(price->Object().PointToWorld(corner)));
        };
        const Vec3 low = atRest({area.x, area.y}), high = atRest({area.Right(), area.Top()});
        for (const Rect& one : touched) {
            // Areas that merely share an edge don't count as overlapping.
            if (one.x < high.x && one.Right() > low.x && one.y < high.y && one.Top() > low.y) return true;
        }
    }
    return false;
}
