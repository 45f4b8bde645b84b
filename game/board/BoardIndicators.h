#pragma once

#include "game/board/ItemDropIndicator.h"

class BoardView;

// Shows the player of a match what will land on their board: two seconds in advance the cell gets a frame in the
// sender's colour, and a bubble for each object.
class BoardIndicators {
public:
    explicit BoardIndicators(BoardView& board) : m_board(board) {}

    IndicatorPool pool_tags, pool_highlight;

    void Add(const PassStateSmall& pass);  // an object is on its way
    void UpdateIndicators();               // every frame
    void UpdateDepths();                   // the drawing order of the board has changed

    void OnCreate();
    void Bind(Binder& binder);  // adds its fields to those of the board

private:
    struct Indicator {
        int ID;
        int tile;     // the cell's number
        float timer;  // seconds until it lands
        int index;    // the sender's seat
        IndicatorType type;
        Ref<ItemDropIndicator> m_tag;  // set while visible
    };
    using Indicators = std::vector<Indicator>;

    void Arrange();
    void ShowFrame(const Indicator& newest);
    void SetDepth(ItemDropIndicator& marker) const;

    BoardView& m_board;
    int _i_indicatorID = 0;
    Indicators _l_indicators, _l_activeIndicators;  // in the order of notification; in the order of appearance
    std::vector<Ref<ItemDropIndicator>> _l_frames;  // one per cell with indicators
};
