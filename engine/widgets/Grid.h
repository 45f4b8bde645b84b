#pragma once

#include "engine/base/Enums.h"
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Layout.h"

#include <vector>

enum class GridArrangement { Horizontal, Vertical, CellSnap };
constexpr EnumNames<GridArrangement> NamesOf(GridArrangement) { return {"horizontal", "vertical", "cellSnap"}; }

// Arranges the children of its object in cells of equal size. Inactive and destroyed children are skipped.
class Grid : public Component, public Layout::Element {
public:
    GridArrangement m_arrangement = GridArrangement::Horizontal;
    float f_cellWidth = 200, f_cellHeight = 200;
    int i_maxPerLine = 0;         // 0: no limit
    Vec2 v2_pivot{0, 1};          // {0, 1}: the first cell is at the grid's position
    bool b_hidesInactive = true;  // false: inactive children keep their cell

    Event<> OnReposition;

    void Reposition() override;               // immediately
    void MarkForReposition() { Mark(); }      // during this frame's layout
    void CancelReposition() { Unmark(); }     // when other code has placed the items
    std::vector<SceneObject*> Items() const;  // in layout order
    int Count() const;
    // The position that the layout gives an item. Animations of a grid start there.
    std::vector<Vec3> Positions(const std::vector<SceneObject*>& items) const;
    SceneObject* Item(int index) const;          // null if out of range
    int IndexOf(const SceneObject& item) const;  // -1 if not found

    void OnEnable() override { Mark(); }
    void OnFieldsChanged() override { Mark(); }
    void Bind(Binder& binder) override;

private:
    Vec3 Snapped(Vec3 place) const;
};

// A table whose rows and columns adapt to their content.
class Table : public Component, public Layout::Element {
public:
    enum class Direction { Down, Up };

    int i_columns = 1;  // 0: a single row
    // Distributes the children so that the columns are about equally high. Otherwise, they form rows.
    bool b_fillsColumns = false;
    Vec2 v2_padding;  // around each child
    Direction m_direction = Direction::Down;
    Vec2 v2_pivot{0, 1};
    bool b_hidesInactive = true;
    bool b_measuresContent = true;  // false: only the items' own widgets count, not badges on them, nor their scale

    Event<> OnReposition;

    void Reposition() override;
    void MarkForReposition() { Mark(); }
    std::vector<SceneObject*> Items() const;

    void OnEnable() override { Mark(); }
    void OnFieldsChanged() override { Mark(); }
    void Bind(Binder& binder) override;

private:
    struct Cell {
        size_t i_column = 0;
        float f_begin = 0, f_end = 0;  // distances from the first row
    };
    std::vector<Cell> FillRows(const std::vector<Rect>& items, size_t columns) const;
    std::vector<Cell> FillColumns(const std::vector<Rect>& items, size_t columns) const;
    Rect Measure(const SceneObject& item) const;  // relative to the item's position
};
constexpr EnumNames<Table::Direction> NamesOf(Table::Direction) { return {"down", "up"}; }
