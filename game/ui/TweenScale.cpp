/*
 * Animates an object's local scale between two values and, on request, has the surrounding table
 * laid out again as the size changes.
 */
#include "game/ui/TweenScale.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Grid.h"

REGISTER_COMPONENT(TweenScale);

TweenScale* TweenScale::Begin(SceneObject& object, float duration, Vec3 scale) {
    auto* tweener = UITweener::Begin<TweenScale>(object, duration);
    if (!tweener) return nullptr;
    tweener->from = tweener->value();
    tweener->to = scale;
    tweener->FinishIfInstant(duration);
    return tweener;
}

void TweenScale::OnUpdate(float factor, bool /*isFinished*/) {
    OnUpdateActive_();
    SetValue(Maths::LerpUnclamped(from, to, factor));
    if (!updateTable) return;
    if (!m_table) m_table = Object().GetInParents<Table>();
    // With no Table among the parents this turns the option off, so later updates don't repeat the
    // search.
    updateTable = m_table;
    if (m_table) m_table->MarkForReposition();
}

void TweenScale::Bind(Binder& binder) {
    EndStateTweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    FIELD(updateTable);
}
