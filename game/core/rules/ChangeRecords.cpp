/*
 * Fills the records that describe one move on the board: tiles moved, merged, swapped, created,
 * changed or removed. MoveArg collects them, and MoveEvent copies them together with the direction
 * or rotation. Records and lists are meant to be refilled, so the Init functions reset them in
 * place and keep the reserved memory.
 */
#include "game/core/rules/ChangeRecords.h"

#include "game/core/rules/TileMap.h"

namespace {

// A move writes at most one record a cell: with this room its lists never grow.
template <class Record>
void ReserveFor(Record& moves, std::vector<int>& columns, std::vector<int>& rows) {
    moves.reserve(TileMap::MAX_CELLS);
    columns.reserve(TileMap::MAX_SIDE);
    rows.reserve(TileMap::MAX_SIDE);
}

// Just a starting capacity: a move with more entries makes the lists grow.
constexpr size_t ROOM = 16;   // tiles that a move creates, changes or removes

}  // namespace

MoveEventInfo& MoveEventInfo::InitMove(const std::string& id, int x, int y, int newX, int newY) {
    ID = id;
    fromX = x, fromY = y, toX = newX, toY = newY;
    // Clears what an earlier merge or swap left in a reused record. The levels and b_Freeze are
    // not reset, so they mean something only after InitMerge.
    b_merged = false;
    toID.clear();
    b_swapped = false;
    return *this;
}

MoveEventInfo& MoveEventInfo::InitMerge(const std::string& fromID, const std::string& lastID, int x,
                                        int y, int newX, int newY, int newLevel, bool bFreeze) {
    // Has to come first, because it clears b_merged and toID, which are set next.
    InitMove(fromID, x, y, newX, newY);
    b_merged = true;
    toID = lastID;
    toLevel = newLevel;
    b_Freeze = bFreeze;
    fromLevel = lastLevel = 0;
    return *this;
}

MoveEventInfo& MoveEventInfo::InitSwap(const std::string& fromID, const std::string& otherID, int x,
                                       int y, int newX, int newY) {
    InitMove(fromID, x, y, newX, newY);
    // A swap counts as merged too, so readers have to check b_swapped to tell the two apart.
    b_merged = true;
    toID = otherID;
    b_swapped = true;
    return *this;
}

CreateEventInfo& CreateEventInfo::Init(const std::string& id, int atX, int atY, int newLevel,
                                       CreateType why, int owner) {
    ID = id;
    x = atX, y = atY;
    level = newLevel;
    type = why;
    // -1 stands for no bomb. InitBomb calls Init first and then overwrites it with the bomb's ID.
    bID = -1;
    belong = owner;
    return *this;
}

CreateEventInfo& CreateEventInfo::InitBomb(const std::string& id, int atX, int atY, int bombID,
                                           CreateType why) {
    Init(id, atX, atY, Tile::LEVEL_BOMB, why, -1);
    bID = bombID;
    return *this;
}

MoveArg::MoveArg() {
    ReserveFor(_moves, _movedCol, _movedRow);
    _creates.reserve(ROOM);
    _levels.reserve(ROOM);
    _removes.reserve(ROOM);
}

MoveArg& MoveArg::Init() {
    // clear() keeps the capacity, so the room reserved in the constructor serves each later move.
    _moves.clear();
    _movedCol.clear();
    _movedRow.clear();
    _creates.clear();
    _levels.clear();
    _removes.clear();
    return *this;
}

MoveEvent::MoveEvent() {
    ReserveFor(l_moves, l_movedCol, l_movedRow);
    l_creates.reserve(ROOM);
    l_levels.reserve(ROOM);
    l_removes.reserve(ROOM);
}

void MoveEvent::Take(const MoveArg& arg) {
    // Copies, so the MoveArg can be cleared and filled for the next move without changing this
    // event.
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
    Take(arg);
    direction = dir;
    // Tells which of the two fields applies. Init leaves b_rotateClockwise as it was, and
    // InitRotate leaves direction, so read b_rotate first.
    b_rotate = false;
    return *this;
}

MoveEvent& MoveEvent::InitRotate(bool clockwise, const MoveArg& arg) {
    Take(arg);
    b_rotateClockwise = clockwise;
    b_rotate = true;
    return *this;
}
