/*
 * Walks a straight line in steps and returns the first place where the building's visible picture
 * lies on the screen and overlaps no active object of l_inFront. The picture is measured once in
 * world coordinates; its rectangle is then moved and scaled for each candidate, while the objects
 * in front are measured anew each time.
 */
#include "game/screens/UncoveredPlace.h"

#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Widget.h"
#include "game/board/TileView.h"

namespace {

Rect ToWorld(const SceneObject& object, const Rect& area) {
    // Converting two opposite corners is enough only while the object isn't rotated.
    const Vec2 low = object.PointToWorld({area.x, area.y, 0}),
               high = object.PointToWorld({area.Right(), area.Top(), 0});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Without the transparent edges of its picture.
Rect FindVisible(const SpriteRenderer& picture) {
    constexpr float WIDGET_UNITS = 100;  // per unit of the board
    if (!picture.GetSprite()) return {};
    const Rect part = picture.GetSprite()->VisiblePart();
    return ToWorld(picture.Object(), {part.x / WIDGET_UNITS, part.y / WIDGET_UNITS, part.width / WIDGET_UNITS,
                                      part.height / WIDGET_UNITS});
}

// Its own size, because its parts may still be on their way or growing. An object without a size counts with its
// children.
Rect FindArea(const SceneObject& object) {
    if (const auto* widget = object.Get<Widget>()) return ToWorld(object, widget->Area());
    Rect area;
    for (const SceneObject* child : object.Children()) {
        if (child->IsActiveSelf()) area = area.Union(FindArea(*child));
    }
    return area;
}

// The screen is two units high.
bool IsOnScreen(const Rect& area) {
    // With y from -1 to 1, half the width equals the aspect ratio: at 0.5, x runs from -0.5 to
    // 0.5.
    const float side = Screen::Aspect();
    return area.x >= -side && area.Right() <= side && area.y >= -1 && area.Top() <= 1;
}

}  // namespace

bool UncoveredPlace::IsFree(const Rect& area) const {
    return IsOnScreen(area) && std::ranges::none_of(l_inFront, [&area](const Ref<SceneObject>& object) {
               return object && object->IsActiveInHierarchy() && FindArea(*object).Overlaps(area);
           });
}

Vec3 UncoveredPlace::Find(const TileView& building, float size, Vec3 from, Vec3 to) const {
    constexpr int STEPS = 40;
    const Vec3 now = building.Object().Position();
    // A building at scale 0.5 that is wanted at size 1 has a growth of 2, so an edge 0.3 left of
    // its position lies 0.6 left of the candidate.
    const float growth = size / building.Object().LocalScale().x;
    const Rect seen = FindVisible(*building.spr_building).Union(FindVisible(*building.spr_tile));
    for (int i = 0; i < STEPS; ++i) {
        // The share runs from 0 to 39/40, so `to` itself isn't tested and is returned even if it
        // is covered.
        const Vec3 place = Maths::LerpUnclamped(from, to, static_cast<float>(i) / STEPS);
        const Rect area{place.x + (seen.x - now.x) * growth, place.y + (seen.y - now.y) * growth, seen.width * growth,
                        seen.height * growth};
        if (IsFree(area)) return place;
    }
    return to;
}
