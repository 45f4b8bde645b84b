/*
 * Places objects relative to a camera's view. Anchors are listed while enabled and laid out
 * through UpdateNow(), which turns a side plus a fraction into a world position, converts it for
 * the parent and then adds the offset.
 */
#include "engine/widgets/Anchor.h"

#include "engine/base/Enums.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LayoutList.h"
#include "engine/widgets/UiCamera.h"

REGISTER_COMPONENT(Anchor);

namespace {
[[maybe_unused]] const bool b_areAnchorsLaidOut = (Layout::OnAnchors.Add(LayoutList<Anchor>::UpdateAll), true);
}

void Anchor::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("camera", m_camera);
    binder.Field("side", m_side);
    binder.Field("fraction", v2_fraction);
    binder.Field("offset", v2_offset);
}

void Anchor::OnEnable() {
    LayoutList<Anchor>::Add(*this);
    UpdateNow();
}

void Anchor::OnDisable() { LayoutList<Anchor>::Remove(*this); }

void Anchor::UpdateNow() {
    const Camera* camera = m_camera.Get();
    if (!camera && UiCamera::Current()) camera = UiCamera::Current()->GetCamera();
    if (!camera) return;
    // In the order of ScreenSide; a new side needs an entry at the same place.
    constexpr EnumTable<ScreenSide, Vec2> SIDE_FRACTIONS{Vec2{0, 0},    Vec2{0, 0.5f}, Vec2{0, 1},
                                                         Vec2{0.5f, 1}, Vec2{1, 1},    Vec2{1, 0.5f},
                                                         Vec2{1, 0},    Vec2{0.5f, 0}, Vec2{0.5f, 0.5f}};
    const Vec2 at = SIDE_FRACTIONS[m_side] + v2_fraction;
    const Rect view = camera->VisibleArea();
    // With a view that starts at x = -8 and is 16 wide, the right side and a fraction of -0.1 give
    // 0.9 and so x = 6.4.
    Vec3 place{view.x + view.width * at.x, view.y + view.height * at.y, Object().Position().z};
    const SceneObject* parent = Object().Parent();
    const Vec3 seen = (parent ? parent->PointToLocal(place) : place) + Vec3(v2_offset);
    // Ignore rounding errors, so that resting objects don't move.
    const Vec3 now = Object().LocalPosition();
    constexpr float MIN_DISTANCE = 0.001f;
    if (std::abs(seen.x - now.x) < MIN_DISTANCE && std::abs(seen.y - now.y) < MIN_DISTANCE) return;
    // Depth stays as it was, since only x and y follow the view.
    Object().SetLocalPosition({seen.x, seen.y, now.z});
}
