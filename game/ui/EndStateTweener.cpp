#include "game/ui/EndStateTweener.h"

#include "engine/data/Binder.h"

void EndStateTweener::Cache() {
    if (HasEndState()) OnInitActive_();
}

void EndStateTweener::OnCreate() {
    if (!b_inited) Cache();
}

void EndStateTweener::OnInitActive_() {
    b_inited = true;
    l_widgets.clear();
    for (Widget* widget : Object().GetAll<Widget>()) l_widgets.push_back(widget);
    if (!HasEndState()) return;
    SetActive_(tweenFactor() > 0, b_includeChildrenDisableAtZero || b_includeChildrenDisableAtOne);
}

void EndStateTweener::SetActive_(bool active, bool includeChildren) {
    b_active = active;
    for (const Ref<Widget>& widget : l_widgets) {
        if (widget) widget->SetEnabled(active);
    }
    if (!includeChildren) return;
    for (int i = 0; i < Object().ChildCount(); ++i) Object().Child(i)->SetActive(active);
}

void EndStateTweener::OnUpdateActive_() {
    if (!HasEndState()) return;
    if (!b_inited) OnInitActive_();
    if (tweenFactor() == 0 && b_disableAtZero) {
        SetActive_(false, b_includeChildrenDisableAtZero);
    } else if (tweenFactor() == 1 && b_disableAtOne) {
        SetActive_(false, b_includeChildrenDisableAtOne);
    } else if (!b_active) {
        SetActive_(true, b_includeChildrenDisableAtZero || b_includeChildrenDisableAtOne);
    }
}

Vec3 EndStateTweener::Place(bool worldSpace) const {
    if (worldSpace) return Object().Position();
    const WidgetRect* rect = Object().Get<WidgetRect>();
    return rect && rect->IsAnchored() ? Object().Get<EndStateTweener>()->v3_fromAnchors : Object().LocalPosition();
}

void EndStateTweener::SetPlace(Vec3 position, bool worldSpace) {
    if (worldSpace) return Object().SetPosition(position);
    if (!std::exchange(b_hasLookedForRect, true)) m_rect = Object().Get<WidgetRect>();
    if (!m_rect || !m_rect->IsAnchored()) return Object().SetLocalPosition(position);
    Vec3& distance = Object().Get<EndStateTweener>()->v3_fromAnchors;
    const Vec3 shift = position - distance;
    m_rect->MoveBy({shift.x, shift.y, 0});
    distance = position;
}

void EndStateTweener::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(b_disableAtZero);
    FIELD(b_includeChildrenDisableAtZero);
    FIELD(b_disableAtOne);
    FIELD(b_includeChildrenDisableAtOne);
}
