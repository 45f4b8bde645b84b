/*
 * Moves the children of a grid or table one after another, and can also tween a grid's cell size.
 * For each child, CalculateItemInfos turns its resting place into a start and an end point and
 * decides whether it is in sight; OnUpdate then gives the visible children consecutive slots, from
 * which their staggered progress follows. Children out of sight take no slot and jump to the end
 * the run is heading for. The private methods use the cached grid or table unchecked, so GetGrid
 * or GetTable must have succeeded first.
 */
#include "game/ui/TweenGrid.h"

#include <algorithm>

#include "engine/data/Binder.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Widget.h"
#include "game/model/shell/Callback.h"

REGISTER_COMPONENT(TweenGrid);
REGISTER_COMPONENT(TweenTable);
REGISTER_COMPONENT(TweenGridDimension);

void TweenGrid::Bind(Binder& binder) {
    LayoutTweener::Bind(binder);
    FIELD(b_useAbsolute);
    FIELD(from_absolute);
    FIELD(from_scale);
    FIELD(to_scale);
    FIELD(b_useScaleCurve);
    FIELD(perCurve_scale);
    FIELD(b_compulsoryRange);
    FIELD(range_compulsory);
    FIELD(b_ignoreRange);
    FIELD(range_ignore);
    FIELD(b_reverse);
    FIELD(b_alwaysRefreshPositions);
}

void TweenGrid::SetInclude(bool b, int first, int last) {
    b_compulsoryRange = b;
    range_compulsory = {first, last};
}

void TweenGrid::SetExclude(bool b, int first, int last) {
    b_ignoreRange = b;
    range_ignore = {first, last};
}

Grid* TweenGrid::GetGrid() {
    if (!m_grid) m_grid = Object().Get<Grid>();
    return m_grid;
}

// The items are rebuilt before duration is read, so the result belongs to the current children.
// Without a grid it is 0.
float TweenGrid::GetTotalDuration() {
    if (!GetGrid()) return 0;
    if (IsAtEnd() || b_alwaysRefreshPositions) CalculateItemInfos(true);
    return duration;
}

// In a snapping grid a child's own position defines its place, and this tween moves the child. So
// the first place seen is remembered for as long as the child lives. Otherwise, with a rest x of
// 100 and an offset of -50, a later call would take 50 for the resting place and shift the child
// again.
std::vector<Vec3> TweenGrid::RestingPlaces(const std::vector<SceneObject*>& items) {
    std::vector<Vec3> places = m_grid->Positions(items);
    if (m_grid->m_arrangement != GridArrangement::CellSnap) return places;
    std::erase_if(l_restPositions, [](const auto& known) { return !known.first; });
    for (size_t i = 0; i < items.size(); ++i) {
        const auto known = std::find_if(l_restPositions.begin(), l_restPositions.end(),
                                        [&](const auto& entry) { return entry.first.Get() == items[i]; });
        if (known != l_restPositions.end())
            places[i] = known->second;
        else
            l_restPositions.emplace_back(items[i], places[i]);
    }
    return places;
}

void TweenGrid::CalculateItemInfos(bool restart) {
    const std::vector<SceneObject*> children = m_grid->Items();
    const std::vector<Vec3> places = RestingPlaces(children);
    const Vec2 cell{m_grid->f_cellWidth, m_grid->f_cellHeight};
    std::vector<Item> items;
    // Ignored children are added too, so that an index in l_items equals the child's index in the
    // grid, which IsIgnored relies on.
    for (size_t i = 0; i < children.size(); ++i) {
        // from and to are offsets from the resting place: at x = 200 with offsets -50 and 0, the
        // child runs from 150 to 200.
        Item item{children[i], places[i] + from, places[i] + to};
        if (b_useAbsolute) item.v3_from = {from_absolute.x, from_absolute.y, item.v3_to.z};
        const Vec3 centre = places[i] + Object().LocalPosition();
        // The sight test uses the cell at the resting place, not at the start point. A 100 by 80
        // cell centred on (200, 0) gives a box with its corner at (150, -40).
        const Rect box{centre.x - cell.x / 2, centre.y - cell.y / 2, cell.x, cell.y};
        const bool isCompulsory = b_compulsoryRange && range_compulsory.IsBetween(static_cast<int>(i));
        // The ignored range wins where both ranges contain a child.
        item.b_isVisible = !IsIgnored(i) && (isCompulsory || IsInSight(box, centre.z));
        items.push_back(item);
    }
    SetItems(std::move(items), restart);
}

float TweenGrid::Value(float factor, int slot, const Curve& curve) {
    const float progress = ProgressOf(factor, slot, curve);
    const bool isStill = f_perDuration == 0 && duration == 0;
    if (progress == 1 && !isStill && slot < static_cast<int>(per_OnFinished.size())) {
        // Runs a copy, because the action may change per_OnFinished and so destroy the function
        // being called.
        const std::function<void()> action = per_OnFinished[static_cast<size_t>(slot)];
        Tarvik::Utils::Callback(action);
    }
    return progress;
}

void TweenGrid::OnUpdate(float factor, bool) {
    if (!GetGrid()) return;
    if (IsAtEnd() || b_alwaysRefreshPositions) CalculateItemInfos(IsAtEnd());
    int slot = 0;
    for (size_t i = 0; i < l_items.size(); ++i) {
        // In reverse with five items, i = 0 handles index 4.
        const size_t index = b_reverse ? l_items.size() - 1 - i : i;
        if (IsIgnored(index) || !l_items[index].m_object) continue;
        // Read before UpdateItem, whose callbacks may replace the items. Counting only visible
        // children avoids pauses: if children 0 and 1 are out of sight, child 2 gets slot 0 and
        // starts first.
        const bool isVisible = l_items[index].b_isVisible;
        UpdateItem(index, factor, slot);
        if (isVisible) ++slot;
    }
    if (m_grid) m_grid->CancelReposition();  // it would show the children at their final places for one frame
}

void TweenGrid::UpdateItem(size_t index, float factor, int slot) {
    // A copy, since a reference could dangle once a callback in Value changes the list.
    const Item item = l_items[index];
    // The target of a hidden child: 1 when playing forwards, 0 when playing backwards. It applies
    // to the position; the scale below follows the normal factor.
    const float end = amountPerDelta() > 0 ? 1 : 0;
    const float progress = Value(item.b_isVisible ? factor : end, slot, perCurve);
    const float scale = Value(factor, slot, b_useScaleCurve ? perCurve_scale : perCurve);
    if (index >= l_items.size() || !l_items[index].m_object) return;  // removed by a callback
    item.m_object->SetLocalScale(from_scale * (1 - scale) + to_scale * scale);
    Place(index, progress, item.v3_from * (1 - progress) + item.v3_to * progress);
}

// --- TweenTable

Table* TweenTable::GetTable() {
    if (m_table) return m_table;
    m_table = Object().Get<Table>();
    // The table is used even after this error, which is logged at the lookup and not with each
    // update.
    if (m_table && m_table->i_columns != 1) Log::Error("Does not support column != 1");
    return m_table;
}

float TweenTable::GetTotalDuration() {
    if (!GetTable()) return 0;
    CalculateItemInfos(false, true);
    return duration;
}

void TweenTable::CalculateItemInfos(bool reposition, bool restart) {
    // The places are read from the children themselves, which the last update moved. Laying them
    // out first restores the resting places; without it the offsets would add up from update to
    // update.
    if (reposition) m_table->Reposition();
    std::vector<Item> items;
    for (SceneObject* child : m_table->Items()) {
        const Vec3 place = child->LocalPosition();
        const Vec3 offset = Object().LocalPosition() + place;
        // The bounds are relative to the child, so they are shifted by the child's place and the
        // table's own position before the sight test.
        Rect box = Widgets::BoundsBelow(*child, child, !m_table->b_hidesInactive);
        box.x += offset.x;
        box.y += offset.y;
        items.push_back({child, place + from, place + to, IsInSight(box, offset.z)});
    }
    SetItems(std::move(items), restart);
}

void TweenTable::OnUpdate(float factor, bool) {
    if (!GetTable()) return;
    CalculateItemInfos(true, IsAtEnd());
    const float end = amountPerDelta() > 0 ? 1 : 0;
    int slot = 0;
    for (size_t i = 0; i < l_items.size(); ++i) {
        const Item item = l_items[i];
        if (!item.m_object) continue;
        const float progress = ProgressOf(item.b_isVisible ? factor : end, slot, perCurve);
        if (item.b_isVisible) ++slot;
        Place(i, progress, item.v3_from * (1 - progress) + item.v3_to * progress);
    }
}

// --- TweenGridDimension

void TweenGridDimension::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    FIELD(b_reposition);
}

void TweenGridDimension::OnUpdate(float factor, bool) {
    if (!m_grid) m_grid = Object().Get<Grid>();
    if (!m_grid) return;
    // A width going from 100 to 200 is 125 at factor 0.25. Without b_reposition the children keep
    // their places until something else lays out the grid.
    m_grid->f_cellWidth = from.x * (1 - factor) + to.x * factor;
    m_grid->f_cellHeight = from.y * (1 - factor) + to.y * factor;
    if (b_reposition) m_grid->Reposition();
}
