#pragma once

#include "game/board/BoardLights.h"
#include "game/board/BoardSelection.h"
#include "game/board/StageObstacles.h"
#include "game/board/TileViewGrid.h"
#include "game/board/TileViewPool.h"
#include "game/board/TileViewsById.h"
#include "game/core/rules/BoardEvents.h"
#include "game/core/rules/ChangeRecords.h"
#include "game/core/rules/IBoardHost.h"

#include <array>
#include <functional>

struct Progress;

// The player's own board as it is seen. It shows what the session's events tell and decides nothing.
//
// Books first, pictures after: when a handler returns, tileViews (by cell) and d_tileViews (by tile)
// agree with the rules' board, whatever still moves. What comes later runs in sequences with the id
// "tiles" or in the two countdowns of moves; StopAllSequences ends all of it.
//
// A swipe has three moments: at once tiles slide, at 0.15 s merged and new ones appear, at 1.15 s the
// board counts as resting. The session takes swipes every 0.5 s and never waits for the view.
//
// Depth: a cell's views get startingDepth + 54 - 2x - 16y, so that what stands in front covers what is
// behind; while tiles slide the order follows the direction (TileViewControllerDepth.cpp).
//
// Sources: TileViewController.cpp (life, cells, pools), ...Depth, ...Moves, ...Edits, ...Undo,
// ...Lifecycle (games begin and end). BoardSelection and BoardLights have their own state.
class TileViewController : public BoardView, public IBoardHost {
public:
    // --- what happens on the board, as it becomes visible
    static inline Event<SceneObject*, int> OnStoneReduce{"TileViewController.OnStoneReduce"};  // by so much
    static inline Event<SceneObject*> OnBombReduce{"TileViewController.OnBombReduce"};
    static inline Event<SceneObject*, int, bool>& OnMerge = BoardEvents::OnMerge;
    static inline Event<bool> OnAnyMerge{"TileViewController.OnAnyMerge"};  // whether one pays gems
    static inline Event<> OnReordered{"TileViewController.OnReordered"};    // all buildings have lined up by size
    static inline Event<SceneObject*> OnTileRemovedForSkill{"TileViewController.OnTileRemovedForSkill"};

    static constexpr int MAX_MATRIX = TileMap::MAX_SIDE;
    static constexpr float f_rotTime = 0.3f, f_movTime = 0.15f, f_swpTime = 0.3f, f_spawnTime = 0.21f;

    // --- cells
    int size_x = 0, size_y = 0;
    TileViewGrid tileViews, tileViews_base;                // on each cell: its tile, the empty cell below
    TileViewsById d_tileViews;                             // by tile, in the order in which they came
    SceneObject* trans_tile(int x, int y) const override;  // a cell's anchor; none off the board
    SceneObject* GetTileViewObject(int x, int y) const;    // the empty cell's
    std::string LogIDs() const;                            // the board as text, top row first

    // --- busy: one number for each animation that still runs
    std::vector<int> l_activeAnimations;
    int i_activeID = 0;
    void StopAllSequences();  // nothing is pending any more

    // --- depth
    int i_startingDepth = 100;
    int BaseLogicalDepth(int x, int y) const override;
    int BaseLogicalDepth(MoveDirection dir, int x, int y) const;
    void UpdateLogicalDepth_Static_All();
    void UpdateLogicalDepth_Moving_All(const MoveEvent& mov);
    void UpdateLogicalDepth_Moving(const MoveEvent& mov, TileView& view, bool forceIsMerge);

    // --- pools
    TileView* GetTileFromPool(int level);  // dressed for that level; none for an empty cell
    void ReturnTileToPool(TileView& view);
    void ReturnUnusedToPool();
    void ReturnAllToPool();
    void RemoveAllTiles();
    TileView* CreateTile(int x, int y, int level, const std::string& ID, int bID, int belong);

    // --- a game begins, goes on and ends
    bool b_mp = false, b_gameover = false;
    void Init(bool _mp);  // an empty board of the rules' size
    void InitFromProgress(const Progress& _progress);
    void InitFromPlayer();  // as the rules' board is now
    void InitFromPlayer(const std::vector<std::vector<Tile>>& tiles);
    void InitStaticTiles();
    void UpdateMapSize();
    void Active() { Show(true); }
    void DeActive() { Show(false); }
    void Leave(std::function<void()> onGone = {});  // fades with its screen
    void PlayStartAnimation(bool _mp);
    void PlayBlink5x5();
    void PlayGameOver();
    void ResetGameOver();

    // --- the session's events
    void HandleMoveEvent(const MoveEvent& ev);
    void HandleRotateEvent(bool _AC);
    void HandleCreateEvent(const CreateEvent& _ev);
    void HandleRemoveEvent(const RemoveEvent& _ev);
    void HandleUpgradeEvent(const UpgradeEvent& _ev);
    void HandleSwapEvent(const SwapEvent& _ev);
    void HandleShuffleEvent(const ShuffleEvent& _ev);
    void HandleShuffleInOrderEvent(const ShuffleEvent& _ev);
    void HandleDidNotMove(MoveDirection _dir);
    void HandleReverseEvent(const EventStack& _stack);

    BoardSelection selection{tileViews};  // a tool waits for its target
    BoardLights lights;                   // time of day

    // --- for its tiles
    int Side() const override { return size_x; }
    const BoardLights& Lights() const override { return lights; }
    const BoardSelection* Selection() const override { return &selection; }
    bool ShowsLevels() const override;

    bool b_showLevel = false;  // as numbers
    void ShowLevel(bool _b);
    void UpdateShadowColor(Colour _c);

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

    // --- the scene's parts
    Ref<SceneObject> go_parent, go_shadow;  // the board and what it throws on the ground
    Ref<Sprite2DWidget> tex_shadow;
    Ref<UITweenerAnimation> anim;               // "Start", "Start_MP", "ShakeT", "ShakeB", "ShakeL", "ShakeR"
    Ref<SceneObject> go_cells;                  // its children are the anchors
    std::vector<Ref<SceneObject>> trans_tiles;  // row by row
    TileViewPool pool_buildings, pool_stones, pool_diamonds, pool_bombs;
    Ref<TileView> template_tile_base;
    MaterialPtr mat_sp, mat_mp;  // none: plain sprites

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    // What one move has in hand until its merged and new tiles appear.
    struct MoveSlot {
        bool b_isWaiting = false;
        bool b_new = false;  // a merge reached a new highest level
        std::vector<LevelEventInfo> lvlingInfos;
        std::vector<TileView*> removingViews, removingViewsBySkill;
        std::vector<TileView*> destroyingViews, destroyingViewsBySkill;  // those that merged
        std::vector<TileView*> newViews_merged, newViews_created, newViews_createdBySkill, newViews_created_immediate;
        MoveSlot();
        void Clear();
    };
    struct MovCleanUp {
        int _i = 0;
        float _timer = -1;  // free at or below 0
        bool HasEnded();    // counts this frame
    };

    // ...Moves
    MoveSlot& TakeSlot(int& index);
    void TickBombs();
    bool MoveView(const MoveEvent& ev, const MoveEventInfo& info, MoveSlot& slot);
    void Slide(const MoveEventInfo& info, TileView& view);
    void Merge(const MoveEvent& ev, const MoveEventInfo& info, TileView& mover, TileView& standing, MoveSlot& slot);
    bool IsOverLevel(int level) const;
    void AddNewTiles(const MoveEvent& ev, MoveSlot& slot);
    void TakeRemovedTiles(const MoveEvent& ev, MoveSlot& slot);
    void __handle_mov_1_schedule(float delay, int slot);
    void __handle_mov_2_schedule(float delay, int activeID);
    void __handle_mov_1(int slot);
    void __handle_mov_2(int activeID);
    void UpdateMovCleanupSchedule();
    bool ShowLeaving(MoveSlot& slot);
    void ShowMerged(MoveSlot& slot, bool stoneReduced);

    void FillPools();
    void InitPools();

    // Books
    void Put(TileView& view, int x, int y);           // onto a cell, without moving it
    void LeaveCell(TileView& view);                   // if it still holds the view
    void GiveUp(TileView& view);                      // its pool may hand it out again
    void ReturnAfter(TileView& view, float seconds);  // unless another tile has it by then
    void JumpTo(TileView& view, int x, int y);
    void MatchRules();  // views without a tile leave, tiles without a view get one
    int BeginActivity();
    void EndActivity(int id);
    void StayBusy(float seconds);

    // ...Edits, ...Undo
    void Shuffle(bool inOrder);
    void RandomShuffle();
    void _HandleShuffleEvent();
    void SwapPlaces(TileView& a, TileView& b, const MoveEventInfo& info, bool isBack);
    void UndoCreates(const std::vector<CreateEventInfo>& creates);
    void UndoMove(const MoveEvent& mov);
    void UndoMerge(const MoveEvent& mov, const MoveEventInfo& info, TileView& merged);
    void UndoRemoves(const RemoveEvent& event);
    void UndoUpgrades(const UpgradeEvent& event);
    void UndoShuffle(const ShuffleEvent& event);
    void UndoSwaps(const SwapEvent& event);
    void ShowLater(TileView& hidden);
    void GoHomeLater(TileView& away, const MoveEventInfo& info, bool isSwap);

    // ...Lifecycle
    bool TakeSize(const TileMap& tileMap);
    void Rebuild();
    void AddCell(int x, int y, const Sprite* picture);
    void Show(bool on);

    void _SetLabelActive(bool _b);
    void HideLevels() { _SetLabelActive(false); }

    std::array<MoveSlot, 5> _l_mov;
    int _pool_index = 0;
    MoveEvent _lastLogicalDepthMove;  // of the undo that still runs
    using Countdowns = std::vector<MovCleanUp>;
    Countdowns l_mov_cleanup_pool = Countdowns(10), l_mov_cleanup_anim = Countdowns(10);
};
