#include "engine/widgets/Grid.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Widget.h"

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

void Table::Reposition() {
    Unmark();
    const std::vector<SceneObject*> items = Items();
    const size_t columns = i_columns > 0 ? static_cast<size_t>(i_columns) : std::max<size_t>(items.size(), 1);
    std::vector<Rect> bounds;
    std::vector<float> widths(columns, 0), heights((items.size() + columns - 1) / columns, 0);
    for (size_t i = 0; i < items.size(); ++i) {
        const Rect seen = Measure(*items[i]);
        bounds.push_back(seen);
        widths[i % columns] = std::max(widths[i % columns], seen.width + 2 * v2_padding.x);
        heights[i / columns] = std::max(heights[i / columns], seen.height + 2 * v2_padding.y);
    }
    Vec2 whole;
    for (const float width : widths) whole.x += width;
    for (const float height : heights) whole.y += height;

    const Vec2 topLeft{-whole.x * v2_pivot.x, whole.y * (1 - v2_pivot.y)};
    float y = m_direction == Direction::Down ? topLeft.y : topLeft.y - whole.y;
    for (size_t row = 0; row < heights.size(); ++row) {
        const float top = m_direction == Direction::Down ? y : y + heights[row];
        float x = topLeft.x;
        for (size_t i = row * columns; i < std::min((row + 1) * columns, items.size()); ++i) {
            items[i]->SetLocalPosition(
                {x + v2_padding.x - bounds[i].x, top - v2_padding.y - bounds[i].Top(), items[i]->LocalPosition().z});
            x += widths[i % columns];
        }
        y += m_direction == Direction::Down ? -heights[row] : heights[row];
    }
    OnReposition();
}
