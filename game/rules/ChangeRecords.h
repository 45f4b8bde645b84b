#pragma once

#include "game/records/GhostSync.h"
#include "game/rules/SessionTypes.h"
#include "game/rules/Tile.h"

#include <optional>
#include <string>
#include <vector>

// What changed on a board: one record a tile, one event an operation. Views animate from them, the
// undo history works them backwards, matches send them. Field names are also the keys of saved games.

enum class CreateType {
    Normal,  // by the rules or a tool
    Pass,    // from another player
    Skill,
};
enum class RemoveType {
    Normal,   // a tool, an explosion, the match's rules
    Consume,  // used up by the match's rules
    Skill,
    Pass,  // on to another player
    Flask_B,
};
enum class UpgradeType { Normal, Flask_C };

// A slide, a merge or a swap. Only a merge has b_merged without b_swapped, and only then do the
// levels and b_Freeze mean anything.
struct MoveEventInfo {
    std::string ID;  // the tile that moved; it survives a merge
    int fromX = 0, fromY = 0, toX = 0, toY = 0;
    bool b_merged = false;  // true for a swap too
    std::string toID;       // merge: the tile that disappears; swap: the other tile
    int toLevel = 0;        // what the merge made
    bool b_swapped = false;
    bool b_Freeze = false;  // the cell merged into was frozen before
    int fromLevel = 0;      // what the moving tile was; 0: not known (an old save)
    int lastLevel = 0;      // what the tile merged into was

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
    int bID = -1;  // anything but -1 is a bomb to keep track of
    int belong = -1;

    CreateEventInfo& Init(const std::string& id, int atX, int atY, int newLevel, CreateType why, int owner);
    CreateEventInfo& InitBomb(const std::string& id, int atX, int atY, int bombID, CreateType why);
    void Bind(Binder& binder);
};

struct RemoveEventInfo {
    std::string ID;
    int x = 0, y = 0;
    int level = 0;  // what it was
    RemoveType type = RemoveType::Normal;

    void Bind(Binder& binder);
};

struct UpgradeEventInfo {
    std::string ID;
    int x = 0, y = 0;
    int toLevel = 0;
    UpgradeType type = UpgradeType::Normal;
    int fromLevel = 0;  // 0: not known (an old save)

    void Bind(Binder& binder);
};

// A level that changed in place.
struct LevelEventInfo {
    std::string ID;
    int level = 0;    // before
    int toLevel = 0;  // after

    void Bind(Binder& binder);
};

// The scratch lists of one move: the rules fill them, a MoveEvent takes them over.
struct MoveArg {
    std::vector<MoveEventInfo> _moves;
    std::vector<int> _movedCol, _movedRow;
    std::vector<CreateEventInfo> _creates;
    std::vector<LevelEventInfo> _levels;
    std::vector<RemoveEventInfo> _removes;

    MoveArg();
    MoveArg& Init();
};

// One slide of a whole board, or one quarter turn.
struct MoveEvent {
    bool b_inited = false;  // otherwise an undo skips it
    MoveDirection direction = MoveDirection::UP;
    std::vector<MoveEventInfo> l_moves;  // in the order in which the rules made them
    std::vector<int> l_movedCol;         // columns in which something moved (UP, DOWN)
    std::vector<int> l_movedRow;         // rows likewise (LEFT, RIGHT)
    std::vector<CreateEventInfo> l_creates;
    std::vector<LevelEventInfo> l_levels;
    std::vector<RemoveEventInfo> l_removes;
    bool b_new = false;  // a merge reached a new highest level of the theme
    bool b_rotate = false;
    bool b_rotateClockwise = false;

    MoveEvent();
    // Both copy the lists, into memory that the record keeps.
    MoveEvent& Init(MoveDirection dir, const MoveArg& arg);
    MoveEvent& InitRotate(bool clockwise, const MoveArg& arg);
    void Bind(Binder& binder);

private:
    void Take(const MoveArg& arg);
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
