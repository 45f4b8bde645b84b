#include "game/board/TileViewController.h"

// For developers, by the driver's "call". The game uses none of it.

void TileViewController::d_debug() {
    StopAllSequences();
    RemoveAllTiles();
    for (TileViewPool* pool : {&pool_buildings, &pool_stones, &pool_diamonds, &pool_bombs}) pool->Clear();
    FillPools();
    InitPools();
}

void TileViewController::d_rotate() {
    constexpr float QUICK = 0.15f;
    Sequence().SetTarget(this).AppendInterval(1).AppendCallback([this] {
        for (const TileViewsById::Entry& entry : d_tileViews) {
            if (entry.m_view) entry.m_view->DoClockwise(QUICK, false);  // the grid stays as it is
        }
    });
}

void TileViewController::d_d() {
    Sequence().SetTarget(this).AppendInterval(2).AppendCallback([this] { PlayBlink5x5(); });
}
