#pragma once

#include "game/rules/Abs_.h"
#include "game/rules/ChangeRecords.h"
#include "game/rules/IBoardHost.h"
#include "game/rules/TileMap.h"

#include <array>

struct GhostPlayer;
struct GhostIDSync;
class RulesSession;

namespace GC {

// The rules of the board: slides, merges, tools. Most functions work on any board with its id map; those without a
// board parameter use the player's board.
//
// Changes are appended to the caller's lists as records. The caller raises events and handles animation time and undo.
//
// Invariant after every operation: the id map contains exactly the tiles on the board, with their cells.
class GC_TileMap : public Abs_ {
public:
    TileMap self_tileMap;  // the player's board
    float f_timer = 0;     // remaining seconds of animation; swipes and undo are blocked meanwhile
    TileInstances d_self_tileInstances;
    IBoardHost* m_host;  // never null; set by the view with SetHost

    explicit GC_TileMap(RulesSession* session = nullptr);  // null: no stage, no score, a single player
    GC_TileMap(const GC_TileMap&) = delete;
    GC_TileMap& operator=(const GC_TileMap&) = delete;

    void Init() override;  // clears the player's board, keeping its size
    void Update() override;
    void Init(TileMap map, int ID);  // uses a restored board
    void SetHost(IBoardHost* host);  // null: the headless host

    // --- Slides (GC_TileMapSlide.cpp). Return true if anything moved; the lists are cleared first.
    bool MoveTiles(MoveDirection direction, std::vector<MoveEventInfo>& moves, std::vector<int>& movedCol,
                   std::vector<int>& movedRow);
    bool MoveTiles(GhostPlayer* player, TileMap& tileMap, TileInstances& tileInstances, MoveDirection direction,
                   std::vector<MoveEventInfo>& moves, std::vector<int>& movedCol, std::vector<int>& movedRow);
    static bool IsMovable(const TileMap& tileMap, MoveDirection direction);
    bool IsGameOver(const TileMap& tileMap) const;
    static int MergeLevel(const Tile& tile, const Tile& tile_last);  // without the rule for stones
    static void HandleFreezeState(Tile& tile_last);
    void CalculateMergeTargetTimes(int buildLevel, bool tile_lastFreeze, Vec3 worldPos);

    // --- Sizes and players
    void SetSize(TileMap& tileMap, const std::string& cID);  // 5 for the character "c7", otherwise 4
    void SetSize(int x, int y);                  // the player's board; applies the cells of the current stage
    TileMap* TileMapOf(const std::string& uID);  // the player's own board for their id or an empty one
    TileInstances* TileInstanceOf(const std::string& uID);
    void SyncSelf(const GhostIDSync& data);

    // --- Adding tiles
    // Returns false if there is no free cell.
    bool AddRandomEmptyTile(TileMap& tileMap, TileInstances& tileInstances, int level,
                            std::vector<CreateEventInfo>& creates);
    bool AddRandomEmptyTile(int level, std::vector<CreateEventInfo>& creates);
    void AddTile(TileMap& tileMap, TileInstances& tileInstances, int x, int y, int level,
                 std::vector<CreateEventInfo>& creates, CreateType type = CreateType::Normal, int belong = -1);
    void AddBomb(TileMap& tileMap, TileInstances& tileInstances, int x, int y, int level,
                 std::vector<CreateEventInfo>& creates, int bID, CreateType type = CreateType::Normal);
    void AddSpecialTile(TileMap& tileMap, TileInstances& tileInstances, int level, Cell position,
                        std::vector<CreateEventInfo>& creates);
    void AddTileWithLevelMode(const TileProperty& tileProperty, Cell position, std::vector<CreateEventInfo>& creates);

    // --- Tools
    static void RemoveTiles(TileMap& tileMap, TileInstances& tileInstances, const std::vector<Cell>& cells,
                            std::vector<RemoveEventInfo>& removes, RemoveType type);
    void RemoveTiles(const std::vector<Cell>& cells, std::vector<RemoveEventInfo>& removes);
    // specificLvl 0: one level higher.
    static void UpgradeTile(TileMap& tileMap, TileInstances& tileInstances, int x, int y,
                            std::vector<UpgradeEventInfo>& upgrades, int specificLvl, UpgradeType type);
    void UpgradeTile(int x, int y, std::vector<UpgradeEventInfo>& upgrades, int specificLvl = 0,
                     UpgradeType type = UpgradeType::Normal);
    void SwapTiles(int fromX, int fromY, int toX, int toY, std::vector<MoveEventInfo>& moves);
    void ShuffleTiles(std::vector<MoveEventInfo>& moves);
    void ShuffleTilesInOrder(std::vector<MoveEventInfo>& moves);  // sorted by level along a path
    std::vector<int> ShuffleInOrder() const;                      // the path as cell numbers
    void RotateTiles(bool AC) { RotateTiles(self_tileMap, d_self_tileInstances, AC); }
    static void RotateTiles(TileMap& tileMap, TileInstances& tileInstances, bool AC);  // AC: counter-clockwise

    // --- Basic operations
    // Creates a tile, replacing an existing one. Without a given id the board's counter is used.
    static std::string AddTileInstance(TileMap& tileMap, TileInstances& tileInstances, Cell position, int level,
                                       const std::string& fixedID = {}, int belong = -1);
    static std::string AddBombInstance(TileMap& tileMap, TileInstances& tileInstances, Cell position, int bID,
                                       const std::string& fixedID = {});
    static void RemoveTileInstance(TileMap& tileMap, TileInstances& tileInstances, const std::string& ID);
    static Tile& ChangeTileInstance(TileMap& tileMap, TileInstances& tileInstances, Tile& tile, int toX, int toY);
    static Tile& ChangeTileInstance(TileMap& tileMap, TileInstances& tileInstances, Tile& tile, int toX, int toY,
                                    int level);
    static void SwapTileInstance(TileMap& tileMap, TileInstances& tileInstances, Tile& tileA, Tile& tileB);
    void SwapTileInstance(Tile& tileA, Tile& tileB);

    // --- Checking the id map
    static bool IsIDMapRight(const TileMap& tileMap, const TileInstances& tileInstances);
    // Aborts a development build if the id map is wrong. Benchmarks disable the check.
    static void CheckIDMap(const TileMap& tileMap, const TileInstances& tileInstances);
    static inline bool b_checkIDMap = true;

private:
    void ApplyStageObstacles();
    MoveEventInfo& mv_info();  // next record in the ring buffer
    CreateEventInfo& NextCreateInfo();
    void Merge(GhostPlayer* player, TileMap& tileMap, TileInstances& tileInstances, Tile& tile, Tile& tile_last,
               std::vector<MoveEventInfo>& moves);

    // Reused records, copied to the caller's lists.
    std::array<CreateEventInfo, 64> _pool_cre_info;
    size_t _pool_cre_info_index = 0;
    std::array<MoveEventInfo, 1024> _pool_mv_info;
    size_t _pool_mv_info_index = 0;
    std::vector<Cell> _poss;             // the chosen cell
    std::vector<Cell> _aret_emptyTiles;  // the candidates
    HeadlessBoardHost m_headless;
    RulesSession* m_session;
};

}  // namespace GC
