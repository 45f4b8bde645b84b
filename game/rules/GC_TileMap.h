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

// The rules of the board: slides, merges, tools. Works on whatever board it is given, with that
// board's id map; the forms without a board work on the player's own.
//
// Changes are written down as records appended to the caller's lists. Raising events, animation time
// and the undo history are the caller's part.
//
// Holds after every operation: each tile's id leads to its cell, and nothing else is in the id map.
class GC_TileMap : public Abs_ {
public:
    TileMap self_tileMap;  // the own board
    float f_timer = 0;     // seconds of animation left: no swipe and no undo meanwhile
    TileInstances d_self_tileInstances;
    IBoardHost* m_host;  // never none; a view puts itself here and leaves with SetHost

    explicit GC_TileMap(RulesSession* session = nullptr);  // none: no stage, no score, nobody else
    GC_TileMap(const GC_TileMap&) = delete;
    GC_TileMap& operator=(const GC_TileMap&) = delete;

    void Init() override;  // an empty own board of the same size
    void Update() override;
    void Init(TileMap map, int ID);  // a restored board becomes the own one
    void SetHost(IBoardHost* host);  // none: the headless one

    // --- The swipe (GC_TileMapSlide.cpp). True when anything moved; the lists are emptied first.
    bool MoveTiles(MoveDirection direction, std::vector<MoveEventInfo>& moves, std::vector<int>& movedCol,
                   std::vector<int>& movedRow);
    bool MoveTiles(GhostPlayer* player, TileMap& tileMap, TileInstances& tileInstances, MoveDirection direction,
                   std::vector<MoveEventInfo>& moves, std::vector<int>& movedCol, std::vector<int>& movedRow);
    static bool IsMovable(const TileMap& tileMap, MoveDirection direction);
    bool IsGameOver(const TileMap& tileMap) const;
    static int MergeLevel(const Tile& tile, const Tile& tile_last);  // before the rule of stones
    static void HandleFreezeState(Tile& tile_last);
    void CalculateMergeTargetTimes(int buildLevel, bool tile_lastFreeze, Vec3 worldPos);

    // --- Sizes and players
    void SetSize(TileMap& tileMap, const std::string& cID);  // 5 for the character "c7", else 4
    void SetSize(int x, int y);                  // the own board; in a stage its cells become what the stage says
    TileMap* TileMapOf(const std::string& uID);  // the own one for the own id or none
    TileInstances* TileInstanceOf(const std::string& uID);
    void SyncSelf(const GhostIDSync& data);

    // --- Placing
    bool AddRandomEmptyTile(TileMap& tileMap, TileInstances& tileInstances, int level,
                            std::vector<CreateEventInfo>& creates);  // false: no free cell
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
    // specificLvl 0: one level up.
    static void UpgradeTile(TileMap& tileMap, TileInstances& tileInstances, int x, int y,
                            std::vector<UpgradeEventInfo>& upgrades, int specificLvl, UpgradeType type);
    void UpgradeTile(int x, int y, std::vector<UpgradeEventInfo>& upgrades, int specificLvl = 0,
                     UpgradeType type = UpgradeType::Normal);
    void SwapTiles(int fromX, int fromY, int toX, int toY, std::vector<MoveEventInfo>& moves);
    void ShuffleTiles(std::vector<MoveEventInfo>& moves);
    void ShuffleTilesInOrder(std::vector<MoveEventInfo>& moves);  // lowest first along a path
    std::vector<int> ShuffleInOrder() const;                      // that path, as cell numbers
    void RotateTiles(bool AC) { RotateTiles(self_tileMap, d_self_tileInstances, AC); }
    static void RotateTiles(TileMap& tileMap, TileInstances& tileInstances, bool AC);  // AC: anticlockwise

    // --- The steps that everything above is made of
    // Without a fixed id the board's counter gives one. A tile that stood there is gone.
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

    // --- Watching over the id map
    static bool IsIDMapRight(const TileMap& tileMap, const TileInstances& tileInstances);
    // Stops a development build when the map lies. Benchmarks switch it off.
    static void CheckIDMap(const TileMap& tileMap, const TileInstances& tileInstances);
    static inline bool b_checkIDMap = true;

private:
    void TakeStageCells();
    MoveEventInfo& mv_info();  // the next record of the ring
    CreateEventInfo& cre_info();
    void Merge(GhostPlayer* player, TileMap& tileMap, TileInstances& tileInstances, Tile& tile, Tile& tile_last,
               std::vector<MoveEventInfo>& moves);

    // Records are filled in here and then copied into the caller's list.
    std::array<CreateEventInfo, 64> _pool_cre_info;
    size_t _pool_cre_info_index = 0;
    std::array<MoveEventInfo, 1024> _pool_mv_info;
    size_t _pool_mv_info_index = 0;
    std::vector<Cell> _poss;             // the cell picked
    std::vector<Cell> _aret_emptyTiles;  // the cells to pick from
    HeadlessBoardHost m_headless;
    RulesSession* m_session;
};

}  // namespace GC
