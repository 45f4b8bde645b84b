#pragma once

#include "game/board/TileBoard.h"

struct GhostPlayer;

// The small board on which another participant of a match is seen: his mirrored board in his own country, changed
// as the events of GC_Ghost tell. It makes no sound and raises no effect.
//
// It is built from the mirror only where the two differ, and then at once. ViewController says whose board it is.
class TileViewController_Ghost : public TileBoard {
public:
    std::string s_playerID;  // empty: nobody's
    std::string s_theme = "US";

    // Its tiles, a few a frame, ahead of the match. What is missing when somebody sits down comes at once.
    void PreparePools();
    void FillPoolsNow();

    void Init();  // nobody's, empty
    void InitFromPlayer() override;
    void PlayStartAnimation();
    void Show(bool on);
    bool IsInSync() const;

    void d_fpools();  // for developers: fills, and empties
    void d_dpools();

    void OnCreate() override;
    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    static constexpr int BUILDINGS = 40, STONES = 40, DIAMONDS = 25, BOMBS = 25;

    const GhostPlayer* player() const;
    const TileMap* Model() const override;
    const TileInstances* ModelTiles() const override;
    std::string Theme() const override { return s_theme; }
    std::string Owner() const override { return s_playerID; }
    void OnTake(TileView& view) override;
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
