#include "game/board/BoardSelection.h"

#include "engine/data/Binder.h"
#include "game/board/InputController.h"
#include "game/session/GameController.h"
#include "game/ui/WidgetUtils.h"

using Power = GC::GC_Power::Type;

void BoardSelection::Bind(Binder& binder) {
    FIELD(template_tile_selector);
    FIELD(twn_color_selection);
    FIELD(twn_color_selected);
    FIELD(color_cannot_select);
    FIELD(color_remove);
    FIELD(color_upgrade);
    FIELD(color_other);
    FIELD(b_showingSelection, {.readOnly = true});
    binder.Method("CloseSelection", this, &BoardSelection::CloseSelection);
}

// --- cells

void BoardSelection::ResetSelectors(int side) {
    i_side = side;
    for (auto& column : tileViews_selector) {
        for (Ref<TileSelectorView>& selector : column) {
            if (selector) selector->Object().DestroyNow();
        }
    }
}

void BoardSelection::AddSelector(int x, int y, SceneObject& anchor, int depth) {
    if (!template_tile_selector) return;
    TileSelectorView& selector = Tarvik::Utils::InstantiateTo(anchor, *template_tile_selector, false);
    selector.Object().SetName(fmt::format("{}_{}", x, y));
    selector.SetCallback([x, y] {
        if (InputController::Instance) InputController::Instance->SelectedCell(x, y);
    });
    if (selector.tile) selector.tile->UpdateLogicalDepth(depth);
    tileViews_selector[static_cast<size_t>(x)][static_cast<size_t>(y)] = &selector;
}

// --- selecting

void BoardSelection::OpenSelection(const std::vector<Cell>& _excludes, Power _type) {
    b_showingSelection = true;
    i_showingSelectionType = _type;
    v2_selected_1 = v2_selected_2 = InputController::NO_CELL;
    l_showingSelectionExcludes = _excludes;
    ApplyToolColour();
    ShowSelectors();

    InputController* input = InputController::Instance;
    if (!Ensure(input, "TileViewController.OpenSelection InputController.Instance == null")) return;
    if (_type == Power::Swap)
        input->SelectTwoCells(true);
    else
        input->SelectCells(true);
}

// Selectable buildings pulse in the colour of the tool.
void BoardSelection::ApplyToolColour() {
    constexpr float PULSE_COLOUR_SHARE = 0.45f;
    const Colour colour = i_showingSelectionType == Power::Upgrade  ? color_upgrade
                          : i_showingSelectionType == Power::Remove ? color_remove
                                                                    : color_other;
    if (twn_color_selection) twn_color_selection->to = Maths::Lerp(Colour{1, 1, 1, 1}, colour, PULSE_COLOUR_SHARE);
}

void BoardSelection::ShowSelectors() {
    for (int x = 0; x < i_side; ++x) {
        for (int y = 0; y < i_side; ++y) {
            TileSelectorView* selector = tileViews_selector[static_cast<size_t>(x)][static_cast<size_t>(y)];
            if (!Ensure(selector, "TileViewController.OpenSelection tileViews_selector[{}, {}] == null", x, y)) {
                continue;
            }
            selector->Object().SetActive(CanSelect(x, y));
            selector->FitTo(m_tiles.Get(x, y));
        }
    }
}

void BoardSelection::CloseSelection() {
    for (const auto& column : tileViews_selector) {
        for (const Ref<TileSelectorView>& selector : column) {
            if (selector) selector->Object().SetActive(false);
        }
    }
    b_showingSelection = false;
    InputController* input = InputController::Instance;
    if (!input) return;
    if (i_showingSelectionType == Power::Swap)
        input->SelectTwoCells(false);
    else
        input->SelectCells(false);
}

void BoardSelection::Selected(int x, int y) {
    const InputController* input = InputController::Instance;
    if (i_showingSelectionType == Power::Swap && input) {
        v2_selected_1 = input->v2_selectedCell_1;
        v2_selected_2 = input->v2_selectedCell_2;
    } else {
        v2_selected_1 = {x, y};
    }
}

bool BoardSelection::IsChosen(Cell cell) const {
    return b_showingSelection && (cell == v2_selected_1 || cell == v2_selected_2);
}

bool BoardSelection::CanSelect(int x, int y) const {
    return std::ranges::find(l_showingSelectionExcludes, Cell{x, y}) == l_showingSelectionExcludes.end();
}

void BoardSelection::Update() {
    if (twn_color_selection) color_selection = twn_color_selection->value();
    if (twn_color_selected) color_selected = twn_color_selected->value();
    // In a match the board may change during the selection.
    const GameController* session = GameController::Instance;
    if (!b_showingSelection || !session || !session->IsMultiplayer()) return;
    const TileMap& board = session->gc_tileMap.self_tileMap;
    if (i_showingSelectionType == Power::Remove_Stone) board.GetNonStone(l_showingSelectionExcludes);
    if (i_showingSelectionType == Power::Upgrade) board.GetNonUpgradables(l_showingSelectionExcludes);
    if (i_showingSelectionType == Power::Remove) board.GetNonBuildings(l_showingSelectionExcludes);
    ShowSelectors();
    if (!CanSelect(v2_selected_1.x, v2_selected_1.y)) v2_selected_1 = InputController::NO_CELL;
}

// --- the cursor

// Calls the function for cells until it accepts one. Without a cursor it searches the whole board, starting at the side
// that the arrow points to; with one, line by line away from it, each from the cursor's position outwards.
template <class Found>
void BoardSelection::SearchCells(MoveDirection dir, Cell cursor, Found found) const {
    const bool isAlongY = dir == MoveDirection::UP || dir == MoveDirection::DOWN;
    const bool isForwards = dir == MoveDirection::UP || dir == MoveDirection::RIGHT;
    const int side = i_side;
    const auto offer = [&](int line, int place) {
        const bool isThere = place >= 0 && place < side;
        return isThere && (isAlongY ? found(place, line) : found(line, place));
    };
    if (cursor == InputController::NO_CELL) {
        const bool isPlaceRising = dir == MoveDirection::DOWN || dir == MoveDirection::RIGHT;
        for (int i = 0; i < side; ++i) {
            for (int k = 0; k < side; ++k) {
                if (offer(isForwards ? side - 1 - i : i, isPlaceRising ? k : side - 1 - k)) return;
            }
        }
        return;
    }
    const int step = isForwards ? 1 : -1;
    const int place = isAlongY ? cursor.x : cursor.y;
    const int firstSide = dir == MoveDirection::UP || dir == MoveDirection::LEFT ? -1 : 1;
    for (int line = (isAlongY ? cursor.y : cursor.x) + step; line >= 0 && line < side; line += step) {
        for (int k = 0; k < side; ++k) {
            if (offer(line, place + firstSide * k) || offer(line, place - firstSide * k)) return;
        }
    }
}

void BoardSelection::Selected_Movement(MoveDirection _dir) {
    InputController* input = InputController::Instance;
    if (!input) return;
    const bool isSwap = i_showingSelectionType == Power::Swap;
    const bool isSecond = isSwap && b_showingSelection_2;
    SearchCells(_dir, isSecond ? v2_selected_2 : v2_selected_1, [&](int x, int y) {
        if (!CanSelect(x, y)) return false;
        if (isSwap)
            input->SelectCellByKey(x, y, isSecond ? 2 : 1);
        else
            input->SelectedCell(x, y);
        return true;
    });
}
