#include "game/ui/WidgetUtils.h"

#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/ScrollView.h"

namespace Tarvik::Utils {

void SetParentAndResetLocalTransform(SceneObject& _parent, SceneObject& _child, bool _b_setRotation, bool _b_setScale) {
    _child.SetParent(&_parent, false);
    _child.SetLocalPosition({});
    if (_b_setRotation) _child.SetLocalRotation({});
    if (_b_setScale) _child.SetLocalScale(1);
}

void PlayPS(SceneObject& go) {
    for (ParticleSystem* particles : go.GetAllInChildren<ParticleSystem>()) particles->Play(false);
}

void ResetScroll(Panel& _panel) {
    SceneObject& object = _panel.Object();
    const Vec3 scrolled = _panel.ClipOffset();
    _panel.SetClipOffset({});
    object.SetLocalPosition(object.LocalPosition() + scrolled);
    if (Spring* spring = object.Get<Spring>()) spring->Destroy();
}

Routine ResetScrollNextFrame(Ref<Panel> _panel) {
    co_await NextFrame{};
    if (_panel) ResetScroll(*_panel);
}

void CenterWithinPanel(Vec3 _item, Vec3 _target, ScrollView& scrollView, bool _immediate) {
    const Panel* panel = scrollView.GetPanel();
    if (!panel) return;
    SceneObject& object = scrollView.Object();
    const Vec2 movable{scrollView.CanMoveHorizontally() ? 1.0f : 0.0f, scrollView.CanMoveVertically() ? 1.0f : 0.0f};
    const Vec2 offset = Vec2(object.PointToLocal(_item) - object.PointToLocal(_target)) * movable;

    const Vec4 clip = panel->FinalClipRegion();
    const Rect area{clip.x + offset.x - clip.z / 2, clip.y + offset.y - clip.w / 2, clip.z, clip.w};
    scrollView.InvalidateBounds();
    const Vec2 back = WidgetRect::ShiftToCover(scrollView.Bounds(), area, scrollView.v2_contentPivot) * movable;

    const Vec2 move = (back - offset) * Vec2(object.LocalScale());
    if (_immediate)
        scrollView.MoveRelative(move);
    else
        Spring::Begin(object, object.LocalPosition() + Vec3(move));
}

void CenterGridItemWithPanel(const Grid& _grid, int _index, ScrollView& _scrollView, bool _immediate) {
    if (const SceneObject* item = _grid.Item(_index)) _scrollView.CentreOn(item->Position(), _immediate);
}

void SetSpriteWidthByAspect(SpriteWidget& spr) {
    spr.SetAspectRule(AspectRule::Free);
    const Vec2 size = spr.NaturalSize();
    if (size.y > 0) spr.SetWidth(Maths::RoundToInt(size.x * static_cast<float>(spr.Height()) / size.y));
}

void SetSprite2DHeightByAspect(Sprite2DWidget& spr) {
    spr.SetAspectRule(AspectRule::Free);
    const Vec2 size = spr.WorldSize();
    if (size.x > 0) spr.SetHeight(Maths::RoundToInt(size.y * static_cast<float>(spr.Width()) / size.x));
}

}  // namespace Tarvik::Utils
