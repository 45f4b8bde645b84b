#pragma once

#include "game/board/BoardIndicators.h"
#include "game/board/BoardSelection.h"
#include "game/board/StageObstacles.h"
#include "game/board/TileBoard.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/IBoardHost.h"

#include <functional>

struct Progress;

// The player's own board. It shows what the session's events tell and decides nothing.
//
// Besides what TileBoard does for all boards it speaks: sounds, events for effects, the numbers of levels, a tool
// that waits for its target, a stage's obstacles. A swipe has a third moment here: at 1.15 s the board counts as
// resting. The session takes swipes every 0.5 s and never waits for the view.
//
// Sources: TileViewController.cpp (life, events), ...Lifecycle (games begin and end).
class TileViewController : public TileBoard, public IBoardHost {
public:
    // --- what happens on the board, as it becomes visible
    static inline Event<SceneObject*, int> OnStoneReduce{"TileViewController.OnStoneReduce"};  // by so much
    static inline Event<SceneObject*> OnBombReduce{"TileViewController.OnBombReduce"};
    static inline Event<SceneObject*, int, bool>& OnMerge = BoardEvents::OnMerge;
    static inline Event<bool> OnAnyMerge{"TileViewController.OnAnyMerge"};  // whether one pays gems
    static inline Event<> OnReordered{"TileViewController.OnReordered"};    // all buildings have lined up by size
    static inline Event<SceneObject*> OnTileRemovedForSkill{"TileViewController.OnTileRemovedForSkill"};

    // --- busy: one number for each animation that still runs
    std::vector<int> l_activeAnimations;
    int i_activeID = 0;
    void StopAllSequences() override;

    // --- a game begins, goes on and ends
    bool b_mp = false;
    bool b_hasMat = false;  // it lies on what its scene gives it, not on a shadow
    void Init(bool _mp);    // an empty board of the rules' size
    void InitFromProgress(const Progress& _progress);
    void InitFromPlayer() override;
    void InitFromPlayer(const std::vector<std::vector<Tile>>& tiles);
    void InitStaticTiles();
    void Active() { Show(true); }
    void DeActive() { Show(false); }
    void Leave(std::function<void()> onGone = {});  // fades with its screen
    void PlayStartAnimation(bool _mp);
    void PlayBlink5x5();

    // --- the session's events
    void HandleMoveEvent(const MoveEvent& ev);
    void HandleCreateEvent(const CreateEvent& _ev);
    void HandleShuffleEvent(const ShuffleEvent&) { Shuffle(false); }
    void HandleShuffleInOrderEvent(const ShuffleEvent&) { Shuffle(true); }
    void HandleDidNotMove(MoveDirection _dir);
    bool LiesAt(Vec2 pixel) { return Covers(pixel); }
    using TileBoard::HandleReverseEvent;

    BoardSelection selection{tileViews};  // a tool waits for its target

    BoardIndicators indicators{*this};  // in a match, of what will land

    const BoardSelection* Selection() const override { return &selection; }
    bool ShowsLevels() const override;

    bool b_showLevel = false;  // as numbers
    void ShowLevel(bool _b);

    StageObstacles obstacles{*this};
    // The board of a stage is there, its obstacles are still to come. And now they all are.
    static inline Event<> OnStageOpening{"TileViewController.OnStageOpening"};
    static inline Event<> OnStageOpened{"TileViewController.OnStageOpened"};
    Routine PlayLevelTileAnimation();

    // --- for the rules
    Vec3 TilePosition(int x, int y) override;
    void SetShadow(int side) override;
    void RestartView() override;
    void PrepareStage() override { obstacles.Prepare(); }
    void DestroyLevelObjPool() override;
    void HandleReverseEvent(TileMap& tileMap, const EventStack& stack) override;

    // --- for developers, by the driver's "call"
    void d_debug();   // new pools, an empty board
    void d_rotate();  // a second later: the views turn, the books don't
    void d_d();       // two seconds later: PlayBlink5x5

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
    void OnTake(TileView& view) override { view.view_controller = this; }
    void OnCreated(TileView& view) override;  // shows its level as a number
    void OnPlaced(TileView& view) override { obstacles.Dress(view); }
    void OnMoveBegins() override;
    bool HasToMatch() const override { return b_mp; }
    void OnMergeBegins(TileView& standing, int toLevel, TileView* merged) override;
    void OnMergeUndone(TileView& standing) override;
    void OnMoveUndone(TileView& view) override { obstacles.BreakIce(view, false); }
    void OnTakenBySkill(TileView& view) override;
    void OnStoneLoses(SceneObject* place, int strength) override { OnStoneReduce(place, strength); }
    void OnMoveSettled(MoveSlot& slot, bool stoneReduced) override;
    void OnReorderedBySize() override { OnReordered(); }
    void OnOrdered() override { indicators.UpdateDepths(); }
    void StayBusy(float seconds) override;

    void _OnAddIndicator_Pass(const PassStateSmall& pass) { indicators.Add(pass); }
    void TickBombs();
    void FillPools();

    // ...Lifecycle
    bool TakeSize(const TileMap& tileMap);
    void Rebuild();
    void DressCell(int x, int y, const Sprite* picture);
    void Show(bool on);

    void _SetLabelActive(bool _b);
    void HideLevels() { _SetLabelActive(false); }
};
