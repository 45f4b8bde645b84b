#include "game/rules/ChangeRecords.h"

#include "engine/data/Binder.h"
#include "game/rules/TileMap.h"

namespace {

// A move creates at most one record per cell. With this capacity the lists never grow.
template <class Record>
void ReserveCapacity(Record& moves, std::vector<int>& columns, std::vector<int>& rows) {
    moves.reserve(TileMap::MAX_CELLS);
    columns.reserve(TileMap::MAX_SIDE);
    rows.reserve(TileMap::MAX_SIDE);
}

constexpr size_t MAX_CHANGED_TILES = 16;  // maximum number of tiles that a move creates, changes or removes

}  // namespace

MoveEventInfo& MoveEventInfo::InitMove(const std::string& id, int x, int y, int newX, int newY) {
    ID = id;
    fromX = x, fromY = y, toX = newX, toY = newY;
    b_merged = false;
    toID.clear();
    b_swapped = false;
    return *this;
}

MoveEventInfo& MoveEventInfo::InitMerge(const std::string& fromID, const std::string& lastID, int x, int y, int newX,
                                        int newY, int newLevel, bool bFreeze) {
    InitMove(fromID, x, y, newX, newY);
    b_merged = true;
    toID = lastID;
    toLevel = newLevel;
    b_Freeze = bFreeze;
    fromLevel = lastLevel = 0;
    return *this;
}

MoveEventInfo& MoveEventInfo::InitSwap(const std::string& fromID, const std::string& otherID, int x, int y, int newX,
                                       int newY) {
    InitMove(fromID, x, y, newX, newY);
    b_merged = true;
    toID = otherID;
    b_swapped = true;
    return *this;
}

CreateEventInfo& CreateEventInfo::Init(const std::string& id, int atX, int atY, int newLevel, CreateType why,
                                       int owner) {
    ID = id;
    x = atX, y = atY;
    level = newLevel;
    type = why;
    bID = -1;
    belong = owner;
    return *this;
}

CreateEventInfo& CreateEventInfo::InitBomb(const std::string& id, int atX, int atY, int bombID, CreateType why) {
    Init(id, atX, atY, Tile::LEVEL_BOMB, why, -1);
    bID = bombID;
    return *this;
}

MoveArg::MoveArg() {
    ReserveCapacity(_moves, _movedCol, _movedRow);
    _creates.reserve(MAX_CHANGED_TILES);
    _levels.reserve(MAX_CHANGED_TILES);
    _removes.reserve(MAX_CHANGED_TILES);
}

MoveArg& MoveArg::Init() {
    _moves.clear();
    _movedCol.clear();
    _movedRow.clear();
    _creates.clear();
    _levels.clear();
    _removes.clear();
    return *this;
}

MoveEvent::MoveEvent() {
    ReserveCapacity(l_moves, l_movedCol, l_movedRow);
    l_creates.reserve(MAX_CHANGED_TILES);
    l_levels.reserve(MAX_CHANGED_TILES);
    l_removes.reserve(MAX_CHANGED_TILES);
}

void MoveEvent::CopyFrom(const MoveArg& arg) {
    l_moves = arg._moves;
    l_movedCol = arg._movedCol;
    l_movedRow = arg._movedRow;
    l_creates = arg._creates;
    l_levels = arg._levels;
    l_removes = arg._removes;
    b_inited = true;
    b_new = false;
}

MoveEvent& MoveEvent::Init(MoveDirection dir, const MoveArg& arg) {
    CopyFrom(arg);
    direction = dir;
    b_rotate = false;
    return *this;
}

MoveEvent& MoveEvent::InitRotate(bool clockwise, const MoveArg& arg) {
    CopyFrom(arg);
    b_rotateClockwise = clockwise;
    b_rotate = true;
    return *this;
}

// --- Field lists

void MoveEventInfo::Bind(Binder& binder) {
    FIELD(ID);
    FIELD(fromX);
    FIELD(fromY);
    FIELD(toX);
    FIELD(toY);
    FIELD(b_merged);
    FIELD(toID);
    FIELD(toLevel);
    FIELD(b_swapped);
    FIELD(b_Freeze);
    FIELD(fromLevel);
    FIELD(lastLevel);
}

void CreateEventInfo::Bind(Binder& binder) {
    FIELD(ID);
    FIELD(level);
    FIELD(x);
    FIELD(y);
    FIELD(type);
    FIELD(bID);
    FIELD(belong);
}

void RemoveEventInfo::Bind(Binder& binder) {
    FIELD(ID);
    FIELD(x);
    FIELD(y);
    FIELD(level);
    FIELD(type);
}

void UpgradeEventInfo::Bind(Binder& binder) {
    FIELD(ID);
    FIELD(x);
    FIELD(y);
    FIELD(toLevel);
    FIELD(type);
    FIELD(fromLevel);
}

void LevelEventInfo::Bind(Binder& binder) {
    FIELD(ID);
    FIELD(level);
    FIELD(toLevel);
}

void MoveEvent::Bind(Binder& binder) {
    FIELD(b_inited);
    FIELD(direction);
    FIELD(l_moves);
    FIELD(l_movedCol);
    FIELD(l_movedRow);
    FIELD(l_creates);
    FIELD(l_levels);
    FIELD(l_removes);
    FIELD(b_new);
    FIELD(b_rotate);
    FIELD(b_rotateClockwise);
}

void CreateEvent::Bind(Binder& binder) { FIELD(l_creates); }

void RemoveEvent::Bind(Binder& binder) { FIELD(l_removes); }

void UpgradeEvent::Bind(Binder& binder) { FIELD(l_upgrades); }

void SwapEvent::Bind(Binder& binder) { FIELD(l_swaps); }

void ShuffleEvent::Bind(Binder& binder) {
    FIELD(l_moves);
    FIELD(sync_from);
    FIELD(sync_to);
}

void LevelEvent::Bind(Binder& binder) { FIELD(l_levels); }
