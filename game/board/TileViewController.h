#pragma once

#include "game/board/BoardIndicators.h"
#include "game/board/BoardSelection.h"
#include "game/board/StageObstacles.h"
#include "game/board/TileBoard.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/IBoardHost.h"

#include <functional>

struct Progress;

// The player's own board. Shows the events of the session.
//
// Adds sounds, events for effects, level numbers, target selection and stage obstacles to TileBoard. The board counts
// as resting 1.15 s after a swipe. The session accepts a swipe every 0.5 s and never waits for the view.
//
// Sources: TileViewController.cpp (life cycle, events), ...Lifecycle (start and end of games).
class TileViewController : public TileBoard, public IBoardHost {
public:
    // --- events, raised when they become visible
    static inline Event<SceneObject*, int> OnStoneReduce{"TileViewController.OnStoneReduce"};  // with the amount
    static inline Event<SceneObject*> OnBombReduce{"TileViewController.OnBombReduce"};
    static inline Event<SceneObject*, int, bool>& OnMerge = BoardEvents::OnMerge;
    static inline Event<bool> OnAnyMerge{"TileViewController.OnAnyMerge"};  // whether any merge earns gems
    static inline Event<> OnReordered{"TileViewController.OnReordered"};    // all buildings were sorted by size
    static inline Event<SceneObject*> OnTileRemovedForSkill{"TileViewController.OnTileRemovedForSkill"};

    // --- running animations, each with a number
    std::vector<int> l_activeAnimations;
    int i_activeID = 0;
    void StopAllSequences() override;

    // --- start, resume and end of a game
    bool b_mp = false;
    bool b_hasMat = false;  // lies on an object of the scene instead of a shadow
    void Init(bool _mp);    // shows an empty board of the current size
    void InitFromProgress(const Progress& _progress);
    void InitFromPlayer() override;
    void InitFromPlayer(const std::vector<std::vector<Tile>>& tiles);
    void InitStaticTiles();
    void Active() { Show(true); }
    void DeActive() { Show(false); }
    void Leave(std::function<void()> onGone = {});  // fades out together with its screen
    void ClearTown(std::function<void()> onEmpty);  // the buildings vanish; the next game starts on the same ground
    bool b_isCleared = false;
    void PlayStartAnimation(bool _mp);
    void PlayBlink5x5();

    // --- events of the session
    void HandleMoveEvent(const MoveEvent& ev);
    void HandleCreateEvent(const CreateEvent& _ev);
    void HandleShuffleEvent(const ShuffleEvent&) { Shuffle(false); }
    void HandleShuffleInOrderEvent(const ShuffleEvent&) { Shuffle(true); }
    void HandleDidNotMove(MoveDirection _dir);
    bool HandleAskForBoard(Vec2 pixel) { return Covers(pixel); }

    BoardSelection selection{tileViews};  // target selection for tools

    BoardIndicators indicators{*this};  // in matches, for objects that will land

    const BoardSelection* Selection() const override { return &selection; }
    bool ShowsLevels() const override;

    bool b_showLevel = false;  // shows level numbers
    void ShowLevel(bool _b);

    StageObstacles obstacles{*this};
    // The board of a stage has appeared; its obstacles follow. The second event: all are visible.
    static inline Event<> OnStageOpening{"TileViewController.OnStageOpening"};
    static inline Event<> OnStageOpened{"TileViewController.OnStageOpened"};
    Routine PlayLevelTileAnimation();
    // The player has just seen this board on the stage's card: all of it is there at once. Call it after the start.
    void ShowKnownStage();

    // --- interface of the rules
    Vec3 TilePosition(int x, int y) override;
    void SetShadow(int side) override;
    void RestartView() override;
    void PrepareStage() override { obstacles.Prepare(); }
    void DestroyLevelObjPool() override;
    void HandleReverseEvent(const EventStack& stack) override { TileBoard::HandleReverseEvent(stack); }

    // --- debug commands for the driver's "call"
    void d_debug();   // new pools and an empty board
    void d_rotate();  // rotates the views after a second, without changing the mapping
    void d_d();       // calls PlayBlink5x5 after two seconds

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    const TileMap* Model() const override;
    const TileInstances* ModelTiles() const override;
    std::string Theme() const override;
    std::string Owner() const override;
    void OnTakenFromPool(TileView& view) override { view.view_controller = this; }
    void OnCreated(TileView& view) override;  // shows its level number
    void OnPlaced(TileView& view) override;
    void OnMoveBegins() override;
    bool RebuildsOnMismatch() const override { return b_mp; }
    void OnMergeBegins(TileView& standing, int toLevel, TileView* merged) override;
    void OnMergeUndone(TileView& standing) override;
    void OnMoveUndone(TileView& view) override { obstacles.BreakIce(view, false); }
    void OnRemovedBySkill(TileView& view) override;
    void OnStoneReduced(SceneObject* place, int strength) override { OnStoneReduce(place, strength); }
    void OnMoveSettled(MoveSlot& slot, bool stoneReduced) override;
    void OnReorderedBySize() override { OnReordered(); }
    void OnDepthsChanged() override { indicators.UpdateDepths(); }
    void KeepFullRate(float seconds) override;

    void _OnAddIndicator_Pass(const PassStateSmall& pass) { indicators.Add(pass); }
    void TickBombs();
    void FillPools();

    // ...Lifecycle
    bool SetSize(const TileMap& tileMap);
    void Rebuild();
    void CreateCell(int x, int y, const Sprite* picture);
    void Show(bool on);
    Routine HighlightObstacles();
    void EndStageOpening();

    void _SetLabelActive(bool _b);
    void HideLevels() { _SetLabelActive(false); }
};
