/*
 * Fills and empties single cells, wears down and restores their ice, and binds their fields.
 * Placing or removing a tile leaves the stage property alone, because that belongs to the cell and
 * not to the tile.
 */
#include "game/rules/Tile.h"

#include "engine/data/Binder.h"

// Leaves bID as it is; CreateBomb sets it afterwards.
void Tile::Create(const std::string& id, int newLevel, int owner) {
    ID = id;
    level = newLevel;
    belong = owner;
}

void Tile::CreateBomb(const std::string& id, int bombID, int owner) {
    Create(id, LEVEL_BOMB, owner);
    bID = bombID;
}

void Tile::Empty() {
    ID.clear();
    level = 0;
    bID = -1;
}

bool Tile::RewindFreeze() const {
    return tileProperty && tileProperty->rewindData.type == TileProperty::TILE_TYPE::FREEZE;
}

bool Tile::IsPlain() const { return !tileProperty || tileProperty->type == TileProperty::TILE_TYPE::TILE; }

void Tile::BreakIceBlock() {
    if (!tileProperty) return;
    // Two layers take two calls: 2 becomes 1 and the cell stays frozen, then 0 makes it normal.
    if (--tileProperty->count < 1) tileProperty->type = TileProperty::TILE_TYPE::TILE;
}

void Tile::FreezeRecover() {
    if (tileProperty) tileProperty->count = std::min(tileProperty->count + 1, 2);
}

void Tile::Bind(Binder& binder) {
    FIELD(ID);
    FIELD(x);
    FIELD(y);
    FIELD(level);
    FIELD(bID);
    FIELD(belong);
    FIELD(Locking);
    FIELD(tileProperty);
}

void TileProperty::Bind(Binder& binder) {
    FIELD(id);
    FIELD(level);
    FIELD(type);
    FIELD(count);
    FIELD(rewindData);
}

void TileProperty::RewindData::Bind(Binder& binder) {
    FIELD(type);
    FIELD(count);
}
