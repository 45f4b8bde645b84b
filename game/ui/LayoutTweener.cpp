#include "game/ui/LayoutTweener.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Panel.h"

void LayoutTweener::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    FIELD(f_perDelay);
    FIELD(f_perDuration);
    FIELD(b_disableAtZero);
    FIELD(b_disableAtOne);
    FIELD(perCurve);
}

void LayoutTweener::SetItems(std::vector<Item> items, bool restart) {
    int visible = 0;
    for (size_t i = 0; i < items.size(); ++i) {
        if (items[i].b_isVisible) ++visible;
        if (!restart && i < l_items.size()) items[i].b_hasStarted = l_items[i].b_hasStarted;
    }
    l_items = std::move(items);
    duration = l_items.empty() ? 0 : static_cast<float>(visible) * f_perDelay + f_perDuration;
}

float LayoutTweener::ProgressOf(float factor, int slot, const Curve& curve) const {
    if (f_perDuration == 0 && duration == 0) return 1;
    const float start = static_cast<float>(slot) * f_perDelay / duration;
    const float end = (static_cast<float>(slot) * f_perDelay + f_perDuration) / duration;
    if (end == start) return curve.At(start > factor ? 0 : 1);
    return curve.At(Maths::Clamp01((factor - start) / (end - start)));
}

void LayoutTweener::Place(size_t index, float progress, Vec3 position) {
    Item& item = l_items[index];
    if (item.b_isVisible && progress > 0 && progress < 1 && !std::exchange(item.b_hasStarted, true)) {
        OnItemStarted(static_cast<int>(index));
        if (index >= l_items.size() || !l_items[index].m_object) return;
    }
    SceneObject& object = *l_items[index].m_object;
    object.SetLocalPosition(position);
    object.SetActive(!(progress == 0 && b_disableAtZero) && !(progress == 1 && b_disableAtOne));
}

bool LayoutTweener::IsInSight(const Rect& box, float depth) {
    if (!m_panel) m_panel = Object().GetInParents<Panel>();
    if (!m_panel || (!m_panel->Clips() && !m_panel->HasClippingParent())) return true;
    const Vec4 clip = m_panel->FinalClipRegion();  // centre and size
    return depth == 0 && box.x <= clip.x + clip.z / 2 && box.x + box.width >= clip.x - clip.z / 2 &&
           box.y <= clip.y + clip.w / 2 && box.y + box.height >= clip.y - clip.w / 2;
}
