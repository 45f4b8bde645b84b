#pragma once

#include "game/board/TileBoard.h"

struct GhostPlayer;

// The small board of another player in a match: shows this client's copy of their board, in their country, and follows
// the events of GC_Ghost. It has no sounds or effects.
//
// It is rebuilt only if it differs from the copy. ViewController assigns the player.
class TileViewController_Ghost : public TileBoard {
public:
    std::string s_playerID;  // empty: not assigned
    std::string s_theme = "US";

    // Fills the pools before the match, a few tiles per frame. The rest is created when a player is assigned.
    void PreparePools();
    void FillPoolsNow();

    void Init();  // removes the player and clears the board
    void InitFromPlayer() override;
    void PlayStartAnimation();
    void Show(bool on);
    bool IsInSync() const;

    void d_fpools();  // for developers: fills and empties the pools
    void d_dpools();

    void OnCreate() override;
    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    static constexpr int BUILDING_POOL_SIZE = 40, STONE_POOL_SIZE = 40, DIAMOND_POOL_SIZE = 25, BOMB_POOL_SIZE = 25;

    const GhostPlayer* player() const;
    const TileMap* Model() const override;
    const TileInstances* ModelTiles() const override;
    std::string Theme() const override { return s_theme; }
    std::string Owner() const override { return s_playerID; }
    void OnTakenFromPool(TileView& view) override;
    void InitStaticTiles();
    Routine FillSlowly();

    void _onStart(std::string uID) { _onSync(uID); }
    void _onSync(std::string uID);
    void _onMove(std::string uID, const MoveEvent& move);
    void _onCreate(std::string uID, const CreateEvent& create);
    void _onRemove(std::string uID, const RemoveEvent& remove);
    void _onUpgrade(std::string uID, const UpgradeEvent& upgrade);
    void _onShuffle(std::string uID, const ShuffleEvent& shuffle);
    void _onReverse(std::string uID, const EventStack* step);
    void _onRetry(std::string uID);

    bool b_filledPools = false;
};
