#include "game/board/TileViewController.h"

// Ice, road blocks and gaps of the stages. There are no stages yet, so nothing stands on the board.

void TileViewController::UpdateTileProperty(TileView&, int, int) {}
void TileViewController::RecycleIceBlock(TileView&, bool) {}
void TileViewController::UpdateIceBlockStatus(TileView&, int, bool, bool) {}
void TileViewController::InitLeveTileslAnimation() {}
Routine TileViewController::PlayLevelTileAnimation() { co_return; }
void TileViewController::UpdateParticle() {}
void TileViewController::DeActiveBlockAndEmptyTile() {}
void TileViewController::DestroyLevelObjPool() {}
