/*
 * Holds the sixteen patterns and paints one of them onto a grid of cells. A cell's row is its
 * number divided by 4 and its column the remainder: 7 is row 1, column 3.
 */
#include "game/older/screens/EliminationPatterns.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(PatternSelector);

// Get takes a position in this list, so reordering it changes which pattern a number means.
const std::vector<EliminationPattern> EliminationPatterns::patterns{
    {{0, 1, 2, 3}},   {{3, 7, 11, 15}},   {{12, 13, 14, 15}}, {{0, 4, 8, 12}},   // the outer lines
    {{2, 3, 6, 7}},   {{10, 11, 14, 15}}, {{0, 1, 4, 5}},     {{8, 9, 12, 13}},  // the corners
    {{0, 3, 12, 15}}, {{2, 7, 8, 13}},    {{0, 5, 10, 15}},   {{3, 6, 9, 12}},
    {{1, 4, 11, 14}}, {{1, 6, 11, 12}},   {{2, 5, 10, 13}},   {{3, 4, 9, 14}},
};

void PatternSelector::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sprs);
    FIELD(btn);
}

void PatternSelector::SetPattern(const EliminationPattern& pattern) {
    constexpr Colour CHOSEN{0, 244 / 255.0f, 1, 1};
    // All cells are cleared first, or those of the previous pattern would stay coloured.
    for (const auto& cell : sprs) cell->SetColour({});
    for (const int cell : pattern.tiles) sprs.at(static_cast<size_t>(cell))->SetColour(CHOSEN);
}
