#include "engine/widgets/Grid.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Widget.h"

#include <numeric>

REGISTER_COMPONENT(Grid);
REGISTER_COMPONENT(Table);

namespace {

bool IsItem(const SceneObject& child, bool withoutInactive) {
    return !child.IsDestroyed() && (child.IsActiveSelf() || !withoutInactive);
}

std::vector<SceneObject*> LivingChildren(const SceneObject& object, bool withoutInactive) {
    std::vector<SceneObject*> items;
    for (SceneObject* child : object.Children()) {
        if (IsItem(*child, withoutInactive)) items.push_back(child);
    }
    return items;
}

}  // namespace

// --- cells of equal size

void Grid::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("arrangement", m_arrangement);
    binder.Field("cellWidth", f_cellWidth);
    binder.Field("cellHeight", f_cellHeight);
    binder.Field("mostInLine", i_maxPerLine);
    binder.Field("pivot", v2_pivot);
    binder.Field("hidesInactive", b_hidesInactive);
    binder.Method("Reposition", this, &Grid::Reposition);
}

std::vector<SceneObject*> Grid::Items() const { return LivingChildren(Object(), b_hidesInactive); }

int Grid::Count() const {
    const auto isItem = [this](const SceneObject* child) { return IsItem(*child, b_hidesInactive); };
    return static_cast<int>(std::ranges::count_if(Object().Children(), isItem));
}

SceneObject* Grid::Item(int index) const {
    const std::vector<SceneObject*> items = Items();
    return index >= 0 && index < static_cast<int>(items.size()) ? items[static_cast<size_t>(index)] : nullptr;
}

int Grid::IndexOf(const SceneObject& item) const {
    const std::vector<SceneObject*> items = Items();
    const auto found = std::find(items.begin(), items.end(), &item);
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

Vec3 Grid::Snapped(Vec3 place) const {
    const auto nearest = [](float value, float cell) { return cell > 0 ? std::nearbyint(value / cell) * cell : value; };
    return {nearest(place.x, f_cellWidth), nearest(place.y, f_cellHeight), place.z};
}

std::vector<Vec3> Grid::Positions(const std::vector<SceneObject*>& items) const {
    std::vector<Vec3> places;
    if (m_arrangement == GridArrangement::CellSnap) {
        for (const SceneObject* item : items) places.push_back(Snapped(item->LocalPosition()));
        return places;
    }
    int x = 0, y = 0, mostX = 0, mostY = 0;
    const bool isHorizontal = m_arrangement == GridArrangement::Horizontal;
    for (const SceneObject* item : items) {
        const auto column = static_cast<float>(isHorizontal ? x : y);
        const auto row = static_cast<float>(isHorizontal ? y : x);
        places.emplace_back(f_cellWidth * column, -f_cellHeight * row, item->LocalPosition().z);
        mostX = std::max(mostX, x);
        mostY = std::max(mostY, y);
        if (++x < i_maxPerLine || i_maxPerLine <= 0) continue;
        x = 0;
        ++y;
    }
    const auto columns = static_cast<float>(isHorizontal ? mostX : mostY);
    const auto rows = static_cast<float>(isHorizontal ? mostY : mostX);
    const Vec3 shift{f_cellWidth * columns * v2_pivot.x, -f_cellHeight * rows * (1 - v2_pivot.y)};
    for (Vec3& place : places) place = place - shift;
    return places;
}

void Grid::Reposition() {
    Unmark();
    const std::vector<SceneObject*> items = Items();
    const std::vector<Vec3> places = Positions(items);
    for (size_t i = 0; i < items.size(); ++i) items[i]->SetLocalPosition(places[i]);
    OnReposition();
}

// --- cells that adapt to their content

void Table::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("columns", i_columns);
    binder.Field("fillsColumns", b_fillsColumns);
    binder.Field("padding", v2_padding);
    binder.Field("direction", m_direction);
    binder.Field("pivot", v2_pivot);
    binder.Field("hidesInactive", b_hidesInactive);
    binder.Field("measuresContent", b_measuresContent);
    binder.Method("Reposition", this, &Table::Reposition);
}

std::vector<SceneObject*> Table::Items() const { return LivingChildren(Object(), b_hidesInactive); }

Rect Table::Measure(const SceneObject& item) const {
    const auto* widget = b_measuresContent ? nullptr : item.Get<Widget>();
    if (widget) return widget->Area();
    Rect seen = Widgets::BoundsBelow(item, &Object(), !b_hidesInactive);
    if (seen.width <= 0 && seen.height <= 0) return seen;
    seen.x -= item.LocalPosition().x;
    seen.y -= item.LocalPosition().y;
    return seen;
}

std::vector<Table::Cell> Table::FillRows(const std::vector<Rect>& items, size_t columns) const {
    std::vector<Cell> cells;
    float begin = 0;
    for (size_t first = 0; first < items.size(); first += columns) {
        const size_t count = std::min(columns, items.size() - first);
        float end = begin;
        for (size_t i = 0; i < count; ++i) end = std::max(end, begin + items[first + i].height + 2 * v2_padding.y);
        for (size_t i = 0; i < count; ++i) cells.push_back({i, begin, end});
        begin = end;
    }
    return cells;
}

std::vector<Table::Cell> Table::FillColumns(const std::vector<Rect>& items, size_t columns) const {
    std::vector<size_t> highestFirst(items.size());
    std::iota(highestFirst.begin(), highestFirst.end(), size_t{0});
    std::ranges::stable_sort(highestFirst, std::greater(), [&](size_t item) { return items[item].height; });
    std::vector<Cell> cells(items.size());
    std::vector<float> ends(columns, 0);
    for (const size_t item : highestFirst) {
        const auto shortest = std::ranges::min_element(ends);
        *shortest += items[item].height + 2 * v2_padding.y;
        cells[item].i_column = static_cast<size_t>(shortest - ends.begin());
    }
    if (!cells.empty()) {  // the first child stays in the first column
        const size_t first = cells[0].i_column;
        for (Cell& cell : cells) cell.i_column = (cell.i_column + columns - first) % columns;
    }
    std::ranges::fill(ends, 0.0f);
    for (size_t i = 0; i < items.size(); ++i) {
        float& end = ends[cells[i].i_column];
        cells[i].f_begin = end;
        cells[i].f_end = end += items[i].height + 2 * v2_padding.y;
    }
    return cells;
}

void Table::Reposition() {
    Unmark();
    const std::vector<SceneObject*> items = Items();
    std::vector<Rect> bounds;
    for (const SceneObject* item : items) bounds.push_back(Measure(*item));
    const size_t columns = i_columns > 0 ? static_cast<size_t>(i_columns) : std::max<size_t>(items.size(), 1);
    const std::vector<Cell> cells = b_fillsColumns ? FillColumns(bounds, columns) : FillRows(bounds, columns);

    std::vector<float> lefts(columns + 1, 0);  // first the widths
    float height = 0;
    for (size_t i = 0; i < items.size(); ++i) {
        float& width = lefts[cells[i].i_column + 1];
        width = std::max(width, bounds[i].width + 2 * v2_padding.x);
        height = std::max(height, cells[i].f_end);
    }
    std::partial_sum(lefts.begin(), lefts.end(), lefts.begin());

    const Vec2 topLeft{-lefts.back() * v2_pivot.x, height * (1 - v2_pivot.y)};
    for (size_t i = 0; i < items.size(); ++i) {
        const Cell& cell = cells[i];
        const float top = topLeft.y - (m_direction == Direction::Down ? cell.f_begin : height - cell.f_end);
        items[i]->SetLocalPosition({topLeft.x + lefts[cell.i_column] + v2_padding.x - bounds[i].x,
                                    top - v2_padding.y - bounds[i].Top(), items[i]->LocalPosition().z});
    }
    OnReposition();
}
