#pragma once

#include "game/board/ItemDropIndicator.h"

class BoardView;

// Tells the player of a match what will land on his board: two seconds ahead its cell has a frame in the sender's
// colour, and above it a bubble for each thing.
class BoardIndicators {
public:
    explicit BoardIndicators(BoardView& board) : m_board(board) {}

    IndicatorPool pool_tags, pool_highlight;

    void Add(const PassStateSmall& pass);  // something is on its way
    void UpdateIndicators();               // each frame
    void UpdateDepths();                   // the board's order has changed

    void OnCreate();
    void Bind(Binder& binder);  // as fields of the board

private:
    struct Indicator {
        int ID;
        int tile;     // the cell's number
        float timer;  // seconds until it lands
        int index;    // the sender's seat
        IndicatorType type;
        Ref<ItemDropIndicator> m_tag;  // once it is seen
    };
    using Indicators = std::vector<Indicator>;

    void Arrange();
    void Frame(const Indicator& newest);
    void SetDepth(ItemDropIndicator& marker) const;

    BoardView& m_board;
    int _i_indicatorID = 0;
    Indicators _l_indicators, _l_activeIndicators;  // as they were told; as they came to be seen
    std::vector<Ref<ItemDropIndicator>> _l_frames;  // one for each cell that has any
};
