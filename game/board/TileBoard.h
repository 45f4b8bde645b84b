#pragma once

#include "game/board/BoardLights.h"
#include "game/board/BoardView.h"
#include "game/board/TileViewGrid.h"
#include "game/board/TileViewPool.h"
#include "game/board/TileViewsById.h"
#include "game/rules/ChangeRecords.h"
#include "game/ui/TweenScale.h"

#include <array>
#include <optional>

class Camera;
struct EventStack;
class TileHoleView;
class TileRocketView;

// The common part of the player's board and the small boards of a match: shows a board of the rules and follows its
// events. Subclasses add sounds, effects and obstacles by overriding the functions that start with On.
//
// When an event handler returns, tileViews (by cell) and d_tileViews (by tile) match the board of the rules, even if
// animations are still running. Later steps run in sequences of this board or in the countdown of moves;
// StopAllSequences cancels all of them.
//
// A swipe has two steps: the tiles slide immediately; merged and new ones appear after 0.15 s.
//
// Drawing depth: the views of a cell get i_startingDepth + 54 - 2x - 16y, so that front cells cover those behind.
// During a slide the order depends on the direction (TileBoardDepth.cpp).
//
// Sources: TileBoard.cpp (cells, books, pools), ...Depth, ...Moves, ...Edits, ...Undo.
class TileBoard : public BoardView {
public:
    static constexpr int MAX_MATRIX = TileMap::MAX_SIDE;
    static constexpr float f_rotTime = 0.3f, f_movTime = 0.15f, f_swpTime = 0.3f, f_spawnTime = 0.21f;

    // --- cells
    int size_x = 0, size_y = 0;
    TileViewGrid tileViews, tileViews_base;                // by cell: its tile, and the empty cell below
    TileViewsById d_tileViews;                             // by tile, in order of creation
    SceneObject* trans_tile(int x, int y) const override;  // the position of a cell; null outside the board
    SceneObject* GetTileViewObject(int x, int y) const;    // of the empty cell
    Camera* FindCamera() const;                            // the camera that draws it to the screen, or null
    bool Covers(Vec2 pixel) const;                         // whether a pixel is on one of its cells
    std::string LogIDs() const;                            // the board as text, top row first

    // --- depth
    int i_startingDepth = 100;
    int BaseLogicalDepth(int x, int y) const override;
    int BaseLogicalDepth(MoveDirection dir, int x, int y) const;
    int CellDepth(int x, int y) const override;  // current depth of the objects on a cell, including movement
    void UpdateLogicalDepth_Static_All();
    void UpdateLogicalDepth_Moving_All(const MoveEvent& mov);
    void UpdateLogicalDepth_Moving(const MoveEvent& mov, TileView& view, bool forceIsMerge);

    // --- pools
    TileView* GetTileFromPool(int level);  // prepared for that level; null for an empty cell
    void ReturnTileToPool(TileView& view);
    void ReturnUnusedToPool();
    void ReturnAllToPool();
    void RemoveAllTiles();
    TileView* CreateTile(int x, int y, int level, const std::string& ID, int bID, int belong);

    // --- start and end of a game
    virtual void InitFromPlayer() = 0;  // shows the current board of the rules
    void UpdateMapSize();
    void SkipStartAnimation();  // shows the board without its opening animation
    void PlayGameOver();
    void ResetGameOver();
    void PlaySwap(SceneObject* from, float scale);  // the current board of the rules arrives from another player
    void UpdateShadowColor(Colour _c);
    virtual void StopAllSequences();  // cancels everything pending

    // --- events of the rules
    void HandleMoveEvent(const MoveEvent& ev);
    void HandleCreateEvent(const CreateEvent& _ev);
    void HandleRemoveEvent(const RemoveEvent& _ev);
    void HandleUpgradeEvent(const UpgradeEvent& _ev);
    void HandleRotateEvent(bool _AC);
    void HandleSwapEvent(const SwapEvent& _ev);
    void HandleReverseEvent(const EventStack& _stack);
    void Shuffle(bool inOrder);

    Ref<TileHoleView> holeView;  // the object behind the boards of two characters in matches
    Ref<TileRocketView> rocketView;

    bool b_gameover = false;
    bool b_swapping = false;  // about to fly in from another position; ignores changes until then
    BoardLights lights;       // time of day
    int Side() const override { return size_x; }
    const BoardLights& Lights() const override { return lights; }

    // --- parts of the scene
    Ref<SceneObject> go_parent, go_shadow;  // the board and its shadow
    Ref<Sprite2DWidget> tex_shadow;
    Ref<UITweenerAnimation> anim;  // of the whole board
    Ref<TweenTransform> twn_swap;  // the tweeners of the set "Swap"
    Ref<TweenScale> twn_swap_scale;
    Ref<SceneObject> go_cells;                  // its children are the positions of the cells
    std::vector<Ref<SceneObject>> trans_tiles;  // row by row
    TileViewPool pool_buildings, pool_stones, pool_diamonds, pool_bombs;
    Ref<TileView> template_tile_base;

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    // A view whose tile is gone while it is still sliding or fading. The pool may have reused it meanwhile.
    struct ReleasedView {
        TileView* m_view;
        int i_uses;
        ReleasedView(TileView& view) : m_view(&view), i_uses(view.i_uses) {}
        bool IsFree() const { return !m_view->b_inUse && m_view->i_uses == i_uses; }
    };
    // The data of a move until its merged and new tiles appear.
    struct MoveSlot {
        float f_secondsLeft = 0;  // remaining seconds; 0: unused
        bool b_new = false;       // a merge reached a new highest level
        std::vector<LevelEventInfo> lvlingInfos;
        std::vector<ReleasedView> removingViews, removingViewsBySkill;
        std::vector<ReleasedView> destroyingViews, destroyingViewsBySkill;  // the merged tiles
        std::vector<TileView*> newViews_merged, newViews_created, newViews_createdBySkill, newViews_created_immediate;
        MoveSlot();
        void Clear();
    };

    // --- the displayed board
    virtual const TileMap* Model() const = 0;  // null if there is none
    virtual const TileInstances* ModelTiles() const = 0;
    virtual std::string Theme() const = 0;
    virtual std::string Owner() const = 0;  // the player's id

    // --- reactions of subclasses
    virtual void OnTakenFromPool(TileView& /*view*/) = 0;
    virtual void OnCreated(TileView& /*view*/) {}  // it was assigned to a tile
    virtual void OnPlaced(TileView& /*view*/) {}   // a tile appeared outside a move
    virtual void OnMoveBegins() {}
    virtual bool RebuildsOnMismatch() const {
        return true;
    }  // whether to rebuild the board if a move contains an unknown tile
    virtual void OnMergeBegins(TileView& /*standing*/, int /*toLevel*/, TileView* /*merged*/) {}
    virtual void OnMergeUndone(TileView& /*standing*/) {}
    virtual void OnMoveUndone(TileView& /*view*/) {}
    virtual void OnRemovedBySkill(TileView& /*view*/) {}
    virtual void OnStoneReduced(SceneObject* /*place*/, int /*strength*/) {}
    virtual void OnMoveSettled(MoveSlot& /*slot*/, bool /*stoneReduced*/) {}
    virtual void OnReorderedBySize() {}
    virtual void OnDepthsChanged() {}          // the drawing depths have changed
    virtual void KeepFullRate(float seconds);  // keeps the full frame rate for that time

    void AddCell(int x, int y, const Sprite* picture);
    void RemoveCells();
    void FillPools(int buildings, int stones, int diamonds, int bombs);
    void InitPools();
    std::array<TileViewPool*, 4> Pools() { return {&pool_buildings, &pool_bombs, &pool_stones, &pool_diamonds}; }

    // --- mapping of tiles and views
    void AssignCell(TileView& view, int x, int y);    // assigns it to a cell without moving it
    void LeaveCell(TileView& view);                   // if the cell still has this view
    void Release(TileView& view);                     // returns it to its pool
    void ReturnAfter(TileView& view, float seconds);  // unless it is reused before
    void JumpTo(TileView& view, int x, int y);
    void SyncWithModel();              // removes views without a tile and adds missing ones
    bool IsConsumed(int level) const;  // whether matches consume the result of such a merge

    Tracked m_sequences;  // id of all pending sequences

private:
    // ...Moves
    MoveSlot& TakeSlot();
    bool MoveView(const MoveEvent& ev, const MoveEventInfo& info, MoveSlot& slot);
    void Slide(const MoveEventInfo& info, TileView& view);
    void Merge(const MoveEvent& ev, const MoveEventInfo& info, TileView& mover, TileView& standing, MoveSlot& slot);
    void AddNewTiles(const MoveEvent& ev, MoveSlot& slot);
    void ReleaseRemovedTiles(const MoveEvent& ev, MoveSlot& slot);
    void UpdateMoves();
    void Settle(MoveSlot& slot);
    bool ShowRemoved(MoveSlot& slot);
    void ShowMerged(MoveSlot& slot);

    // ...Edits, ...Undo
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
    int RestoredLevel(const std::string& id, int guess) const;
    void ShowLater(TileView& hidden);
    void MoveBackLater(TileView& away, const MoveEventInfo& info, bool isSwap);

    std::optional<MoveDirection> m_slideDirection;  // set during a slide
    std::array<MoveSlot, 5> _l_mov;
    size_t _pool_index = 0;
    MoveEvent _lastLogicalDepthMove;  // of an undo in progress
};
