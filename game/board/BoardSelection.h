#pragma once

#include "game/board/TileSelectorView.h"
#include "game/board/TileViewGrid.h"
#include "game/rules/SessionTypes.h"
#include "game/session/GC_Power.h"
#include "game/ui/TweenColor.h"

#include <array>

// Selecting a target for a tool: by tapping cells, or by moving a cursor with the arrow keys. InputController stores
// the selection; GameComponent confirms it and ends the selection.
class BoardSelection {
public:
    explicit BoardSelection(const TileViewGrid& tiles) : m_tiles(tiles) {}

    Colour color_selection, color_selected;  // selectable cells, selected cells
    Colour color_cannot_select{0.5f, 0.53f, 0.6f, 1};
    Colour color_remove, color_upgrade, color_other;  // colours of the tools
    bool b_showingSelection = false;
    bool b_showingSelection_2 = false;  // the keys move the second cell of a swap
    GC::GC_Power::Type i_showingSelectionType = GC::GC_Power::Type::Remove;
    std::vector<Cell> l_showingSelectionExcludes;
    Cell v2_selected_1{-1, -1}, v2_selected_2{-1, -1};

    void OpenSelection(const std::vector<Cell>& _excludes, GC::GC_Power::Type _type);
    void CloseSelection();
    void Selected(int x, int y);
    void Selected_Movement(MoveDirection _dir);
    bool IsChosen(Cell cell) const;
    bool CanSelect(int x, int y) const;

    // The tappable areas, rebuilt for each game: first clears them for a board of that size, then adds them cell by
    // cell.
    void ResetSelectors(int side);
    void AddSelector(int x, int y, SceneObject& anchor, int depth);

    void Update();
    void Bind(Binder& binder);  // adds its fields to those of the board

private:
    void ApplyToolColour();
    void ShowSelectors();
    template <class Found>
    void SearchCells(MoveDirection dir, Cell cursor, Found found) const;

    const TileViewGrid& m_tiles;
    int i_side = 0;
    std::array<std::array<Ref<TileSelectorView>, TileMap::MAX_SIDE>, TileMap::MAX_SIDE> tileViews_selector;
    Ref<TileSelectorView> template_tile_selector;
    Ref<TweenColor> twn_color_selection, twn_color_selected;
};
