#pragma once

#include "game/records/GhostSync.h"
#include "game/rules/SessionTypes.h"
#include "game/rules/Tile.h"

#include <optional>
#include <string>
#include <vector>

// Changes on a board: one record per tile, one event per operation. Views animate them, undo reverses them, matches
// send them. The field names are also the keys in saved games.

enum class CreateType {
    Normal,  // by the rules or a tool
    Pass,    // from another player
    Skill,
};
enum class RemoveType {
    Normal,   // by a tool, an explosion or the rules of a match
    Consume,  // consumed by the rules of a match
    Skill,
    Pass,  // passed to another player
    Flask_B,
};
enum class UpgradeType { Normal, Flask_C };

// A slide, merge or swap. A merge has b_merged without b_swapped; the levels and b_Freeze are valid only then.
struct MoveEventInfo {
    std::string ID;  // the moving tile, which survives a merge
    int fromX = 0, fromY = 0, toX = 0, toY = 0;
    bool b_merged = false;  // also true for a swap
    std::string toID;       // merge: the tile that disappears; swap: the other tile
    int toLevel = 0;        // level after the merge
    bool b_swapped = false;
    bool b_Freeze = false;  // the target cell was frozen
    int fromLevel = 0;      // level of the moving tile; 0: unknown (old save)
    int lastLevel = 0;      // level of the target tile before the merge

    bool IsMerge() const { return b_merged && !b_swapped; }

    MoveEventInfo& InitMove(const std::string& id, int x, int y, int newX, int newY);
    MoveEventInfo& InitMerge(const std::string& fromID, const std::string& lastID, int x, int y, int newX, int newY,
                             int newLevel, bool bFreeze);
    MoveEventInfo& InitSwap(const std::string& fromID, const std::string& otherID, int x, int y, int newX, int newY);
    void Bind(Binder& binder);
};

struct CreateEventInfo {
    std::string ID;
    int level = 0;
    int x = 0, y = 0;
    CreateType type = CreateType::Normal;
    int bID = -1;  // bomb id; -1: not a bomb
    int belong = -1;

    CreateEventInfo& Init(const std::string& id, int atX, int atY, int newLevel, CreateType why, int owner);
    CreateEventInfo& InitBomb(const std::string& id, int atX, int atY, int bombID, CreateType why);
    void Bind(Binder& binder);
};

struct RemoveEventInfo {
    std::string ID;
    int x = 0, y = 0;
    int level = 0;  // level before removal
    RemoveType type = RemoveType::Normal;

    void Bind(Binder& binder);
};

struct UpgradeEventInfo {
    std::string ID;
    int x = 0, y = 0;
    int toLevel = 0;
    UpgradeType type = UpgradeType::Normal;
    int fromLevel = 0;  // 0: unknown (old save)

    void Bind(Binder& binder);
};

// A tile that changed its level in place.
struct LevelEventInfo {
    std::string ID;
    int level = 0;    // before
    int toLevel = 0;  // after

    void Bind(Binder& binder);
};

// Temporary lists of a move: filled by the rules, then copied to a MoveEvent.
struct MoveArg {
    std::vector<MoveEventInfo> _moves;
    std::vector<int> _movedCol, _movedRow;
    std::vector<CreateEventInfo> _creates;
    std::vector<LevelEventInfo> _levels;
    std::vector<RemoveEventInfo> _removes;

    MoveArg();
    MoveArg& Init();
};

// A slide or a quarter turn of the whole board.
struct MoveEvent {
    bool b_inited = false;  // false: skipped by undo
    MoveDirection direction = MoveDirection::UP;
    std::vector<MoveEventInfo> l_moves;  // in the order of execution
    std::vector<int> l_movedCol;         // columns with movement (UP, DOWN)
    std::vector<int> l_movedRow;         // rows with movement (LEFT, RIGHT)
    std::vector<CreateEventInfo> l_creates;
    std::vector<LevelEventInfo> l_levels;
    std::vector<RemoveEventInfo> l_removes;
    bool b_new = false;  // a merge reached a new highest level in this country
    bool b_rotate = false;
    bool b_rotateClockwise = false;

    MoveEvent();
    // Both copy the lists and reuse the existing memory.
    MoveEvent& Init(MoveDirection dir, const MoveArg& arg);
    MoveEvent& InitRotate(bool clockwise, const MoveArg& arg);
    void Bind(Binder& binder);

private:
    void CopyFrom(const MoveArg& arg);
};

struct CreateEvent {
    std::vector<CreateEventInfo> l_creates;
    void Bind(Binder& binder);
};
struct RemoveEvent {
    std::vector<RemoveEventInfo> l_removes;
    void Bind(Binder& binder);
};
struct UpgradeEvent {
    std::vector<UpgradeEventInfo> l_upgrades;
    void Bind(Binder& binder);
};
struct SwapEvent {
    std::vector<MoveEventInfo> l_swaps;
    void Bind(Binder& binder);
};
struct ShuffleEvent {
    std::vector<MoveEventInfo> l_moves;           // swaps
    std::optional<GhostSync> sync_from, sync_to;  // only for opponents' boards
    void Bind(Binder& binder);
};
struct LevelEvent {
    std::vector<LevelEventInfo> l_levels;
    void Bind(Binder& binder);
};
