#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Layout.h"

#include <array>
#include <string_view>
#include <vector>

enum class GridArrangement { Horizontal, Vertical, CellSnap };
constexpr std::array<std::string_view, 3> NamesOf(GridArrangement) { return {"horizontal", "vertical", "cellSnap"}; }

// Puts the children of its object into cells, line by line. Those that are switched off or dying take
// no place.
class Grid : public Component, public Layout::Marked {
public:
    GridArrangement m_arrangement = GridArrangement::Horizontal;
    float f_cellWidth = 200, f_cellHeight = 200;
    int i_mostInLine = 0;         // 0: no limit
    Vec2 v2_pivot{0, 1};          // {0, 1}: the first cell lies on the grid's own place
    bool b_hidesInactive = true;  // off: those switched off keep their place

    Event<> OnReposition;

    void Reposition() override;               // now
    void MarkForReposition() { Mark(); }      // in this frame's layout
    void CancelReposition() { Unmark(); }     // somebody else has placed the items
    std::vector<SceneObject*> Items() const;  // in layout order
    // Where the layout puts them; what animates a grid starts from there.
    std::vector<Vec3> Positions(const std::vector<SceneObject*>& items) const;
    SceneObject* Item(int index) const;          // none beyond the end
    int IndexOf(const SceneObject& item) const;  // -1: none of them

    void OnEnable() override { Mark(); }
    void OnFieldsChanged() override { Mark(); }
    void Bind(Binder& binder) override;

private:
    Vec3 Snapped(Vec3 place) const;
};

// Rows and columns as large as what they hold.
class Table : public Component, public Layout::Marked {
public:
    enum class Direction { Down, Up };

    int i_columns = 1;  // 0: one row for all
    Vec2 v2_padding;    // around each child
    Direction m_direction = Direction::Down;
    Vec2 v2_pivot{0, 1};
    bool b_hidesInactive = true;

    Event<> OnReposition;

    void Reposition() override;
    void MarkForReposition() { Mark(); }
    std::vector<SceneObject*> Items() const;

    void OnEnable() override { Mark(); }
    void OnFieldsChanged() override { Mark(); }
    void Bind(Binder& binder) override;
};
constexpr std::array<std::string_view, 2> NamesOf(Table::Direction) { return {"down", "up"}; }
