/*
 * Decides which area of an object reacts to touches, whether its pictures are in place yet, and
 * which of two colliders lies in front. Enabled colliders are kept in one shared list. Area()
 * works in the object's own units; IsHit() brings a world position into them, and WorldBounds()
 * goes the other way. Depth comes from a drawable on the object or below it, found by walking the
 * scene tree, with the panel's order to fall back on.
 */
#include "engine/widgets/Collider.h"

#include "engine/data/Binder.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"

REGISTER_COMPONENT(Collider);

namespace {

std::vector<Collider*>& Colliders() {
    // Never destroyed, so that colliders disabled while the program exits still find the list.
    static auto* colliders = new std::vector<Collider*>();
    return *colliders;
}

Drawable* FindDrawable(const SceneObject& object) {
    for (const auto& component : object.Components()) {
        auto* drawable = dynamic_cast<Drawable*>(component.get());
        if (drawable && drawable->IsActiveAndEnabled()) return drawable;
    }
    return nullptr;
}

// The frontmost widget below the object.
Drawable* FindFrontmost(const SceneObject& object) {
    Drawable* front = FindDrawable(object);
    for (const SceneObject* child : object.Children()) {
        if (!child->IsActiveInHierarchy()) continue;
        Drawable* candidate = FindFrontmost(*child);
        // On a tie, the one found first stays, so the object's own drawable goes before those of
        // its children.
        if (candidate && (!front || candidate->IsInFrontOf(*front))) front = candidate;
    }
    return front;
}

// Not particles and trails, which may be anywhere, and not empty widgets.
Drawable* AsPicture(Component& component) {
    if (auto* picture = dynamic_cast<PictureWidget*>(&component)) return picture;
    if (auto* text = dynamic_cast<Label*>(&component)) return text;
    return dynamic_cast<SpriteRenderer*>(&component);
}

// Whether any picture or text of the object or below it passes the test; also inactive ones.
template <class Test>
bool HasPicture(const SceneObject& object, Test test) {
    for (const auto& component : object.Components()) {
        Drawable* picture = AsPicture(*component);
        if (picture && test(*picture)) return true;
    }
    return std::ranges::any_of(object.Children(),
                               [&test](const SceneObject* child) { return HasPicture(*child, test); });
}

}  // namespace

const std::vector<Collider*>& Collider::All() { return Colliders(); }

void Collider::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("centre", v2_centre);
    binder.Field("size", v2_size);
    binder.Field("margin", f_margin);
}

void Collider::OnEnable() { Colliders().push_back(this); }

void Collider::OnDisable() { std::erase(Colliders(), this); }

Rect Collider::Area() const {
    Rect area{v2_centre.x - v2_size.x / 2, v2_centre.y - v2_size.y / 2, v2_size.x, v2_size.y};
    // A size of zero means automatic: the area of a widget comes first, then the bounds of a
    // drawable, and v2_centre is ignored.
    if (v2_size == Vec2{}) {
        const auto* rect = Object().Get<WidgetRect>();
        auto* drawable = rect ? nullptr : Object().Get<Drawable>();
        area = rect ? rect->Area() : drawable ? drawable->LocalBounds() : Rect{};
    }
    // The margin is added on each side: a 4 by 2 area at (-2, -1) with a margin of 0.5 becomes 5
    // by 3 at (-2.5, -1.5).
    return {area.x - f_margin, area.y - f_margin, area.width + 2 * f_margin, area.height + 2 * f_margin};
}

Rect Collider::WorldBounds() const {
    const Rect area = Area();
    Vec2 low{1e30f, 1e30f}, high{-1e30f, -1e30f};
    // All four corners are needed, because any of them may be outermost when the object is
    // rotated.
    const Vec2 corners[] = {{area.x, area.y}, {area.x, area.Top()}, {area.Right(), area.y}, {area.Right(), area.Top()}};
    for (const Vec2 corner : corners) {
        const Vec2 place = Object().PointToWorld(corner);
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool Collider::IsHit(Vec3 worldPlace) const {
    if (!Area().Contains(Object().PointToLocal(worldPlace))) return false;
    const Panel* panel = Panel::Of(Object());
    return !panel || panel->Shows(worldPlace);
}

bool Collider::IsAppearing() const {
    bool hasPictures = false;
    const auto isHere = [&](Drawable& picture) {
        hasPictures = true;
        return HasArrived(picture);
    };
    // True if there are pictures but none has arrived. The search stops at the first that has;
    // without pictures, hasPictures stays false and nothing is appearing.
    return !HasPicture(Object(), isHere) && hasPictures;
}

// A picture of another object must cover the centre of the area, or lie beside it, like an icon beside a number.
// Falling objects are above it, and their shadows at the edge.
bool Collider::HasArrived(Drawable& picture) const {
    constexpr float MIN_ALPHA = 0.1f;
    if (!picture.IsActiveAndEnabled() || picture.FinalAlpha() < MIN_ALPHA) return false;
    if (&picture.Object() == &Object()) return true;  // moves with the collider
    const Rect bounds = picture.LocalBounds();
    const Vec2 place = Object().PointToLocal(picture.Object().PointToWorld(bounds.Centre()));
    const Rect area = Area();
    const Vec2 distance{std::abs(place.x - area.Centre().x), std::abs(place.y - area.Centre().y)};
    // Converts the picture's size roughly to this object's units, but never shrinks it.
    const float scale = std::max(1.0f, picture.Object().Scale().x / Object().Scale().x);
    const bool isAtHeight = distance.y * 2 <= bounds.height * scale;
    // A picture 30 wide and 40 high at scale 1 may be 20 off vertically. Horizontally 15 is
    // allowed, or 50 if the area is 200 wide.
    return isAtHeight && (distance.x * 2 <= bounds.width * scale || distance.x * 4 <= area.width);
}

// The drawable that determines the depth. A panel's own object is behind everything in the panel, for touches in the
// gaps between rows.
struct Collider::Front {
    const PanelState* m_panel = nullptr;
    Drawable* m_drawable = nullptr;
};

Collider::Front Collider::FindFront() const {
    const bool isPanel = Object().Get<Panel>() != nullptr;
    Drawable* own = FindDrawable(Object());
    // A panel without a drawable of its own gets null here, rather than the frontmost one of its
    // content.
    return {&PanelState::Of(Object()), own || isPanel ? own : FindFrontmost(Object())};
}

bool Collider::IsInFrontOf(const Collider& other) const {
    const Front mine = FindFront(), theirs = other.FindFront();
    if (mine.m_drawable && theirs.m_drawable) return mine.m_drawable->IsInFrontOf(*theirs.m_drawable);
    const auto key = [](const Front& front) {
        // Compared from left to right: {0, 5, 1} beats {0, 5, 0}, so at the same order and depth a
        // collider with a drawable is in front of one without. With equal keys, neither is in
        // front.
        return std::array<int, 3>{front.m_panel->SortingOrder(), front.m_panel->Depth(), front.m_drawable ? 1 : 0};
    };
    return key(mine) > key(theirs);
}
