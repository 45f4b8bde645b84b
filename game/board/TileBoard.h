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

// What the player's own board and the small ones of a match do alike: they show a board of the rules, change
// as its events tell, and decide nothing. What a board says besides, by sounds, effects and obstacles, its
// own class adds in the places below that begin with On.
//
// Books first, pictures after: when a handler returns, tileViews (by cell) and d_tileViews (by tile)
// agree with the rules' board, whatever still moves. What comes later runs in sequences of this board or in
// the countdown of moves; StopAllSequences ends all of it.
//
// A swipe has two moments: at once tiles slide, at 0.15 s merged and new ones appear.
//
// Depth: a cell's views get startingDepth + 54 - 2x - 16y, so that what stands in front covers what is
// behind; while tiles slide the order follows the direction (TileBoardDepth.cpp).
//
// Sources: TileBoard.cpp (cells, books, pools), ...Depth, ...Moves, ...Edits, ...Undo.
class TileBoard : public BoardView {
public:
    static constexpr int MAX_MATRIX = TileMap::MAX_SIDE;
    static constexpr float f_rotTime = 0.3f, f_movTime = 0.15f, f_swpTime = 0.3f, f_spawnTime = 0.21f;

    // --- cells
    int size_x = 0, size_y = 0;
    TileViewGrid tileViews, tileViews_base;                // on each cell: its tile, the empty cell below
    TileViewsById d_tileViews;                             // by tile, in the order in which they came
    SceneObject* trans_tile(int x, int y) const override;  // a cell's anchor; none off the board
    SceneObject* GetTileViewObject(int x, int y) const;    // the empty cell's
    Camera* SeenBy() const;                                // what draws it to the screen, or none
    bool Covers(Vec2 pixel) const;                         // one of its cells lies there
    std::string LogIDs() const;                            // the board as text, top row first

    // --- depth
    int i_startingDepth = 100;
    int BaseLogicalDepth(int x, int y) const override;
    int BaseLogicalDepth(MoveDirection dir, int x, int y) const;
    int CellDepth(int x, int y) const override;  // of what lies on a cell now, at rest or while tiles slide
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

    // --- a game begins and ends
    virtual void InitFromPlayer() = 0;  // as the rules' board is now
    void UpdateMapSize();
    void SkipStartAnimation();  // as one that has stood for a while
    void PlayGameOver();
    void ResetGameOver();
    void PlaySwap(SceneObject* from, float scale);  // what the rules' board holds now flies in from another board
    void UpdateShadowColor(Colour _c);
    virtual void StopAllSequences();  // nothing is pending any more

    // --- what happened on the rules' board
    void HandleMoveEvent(const MoveEvent& ev);
    void HandleCreateEvent(const CreateEvent& _ev);
    void HandleRemoveEvent(const RemoveEvent& _ev);
    void HandleUpgradeEvent(const UpgradeEvent& _ev);
    void HandleRotateEvent(bool _AC);
    void HandleSwapEvent(const SwapEvent& _ev);
    void HandleReverseEvent(const EventStack& _stack);
    void Shuffle(bool inOrder);

    Ref<TileHoleView> holeView;  // behind the boards of two characters of a match
    Ref<TileRocketView> rocketView;

    bool b_gameover = false;
    bool b_swapping = false;  // it will fly in from another place in a moment: until then it shows no changes
    BoardLights lights;       // time of day
    int Side() const override { return size_x; }
    const BoardLights& Lights() const override { return lights; }

    // --- the scene's parts
    Ref<SceneObject> go_parent, go_shadow;  // the board and what it lies on
    Ref<Sprite2DWidget> tex_shadow;
    Ref<UITweenerAnimation> anim;  // the whole board's
    Ref<TweenTransform> twn_swap;  // both of its set "Swap"
    Ref<TweenScale> twn_swap_scale;
    Ref<SceneObject> go_cells;                  // its children are the anchors
    std::vector<Ref<SceneObject>> trans_tiles;  // row by row
    TileViewPool pool_buildings, pool_stones, pool_diamonds, pool_bombs;
    Ref<TileView> template_tile_base;

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    // A view that its tile has left, while it still slides or fades. Its pool may have lent it again by then.
    struct GivenUp {
        TileView* m_view;
        int i_uses;
        GivenUp(TileView& view) : m_view(&view), i_uses(view.i_uses) {}
        bool IsFree() const { return !m_view->b_inUse && m_view->i_uses == i_uses; }
    };
    // What one move has in hand until its merged and new tiles appear.
    struct MoveSlot {
        float f_left = 0;    // seconds; 0: nothing waits
        bool b_new = false;  // a merge reached a new highest level
        std::vector<LevelEventInfo> lvlingInfos;
        std::vector<GivenUp> removingViews, removingViewsBySkill;
        std::vector<GivenUp> destroyingViews, destroyingViewsBySkill;  // those that merged
        std::vector<TileView*> newViews_merged, newViews_created, newViews_createdBySkill, newViews_created_immediate;
        MoveSlot();
        void Clear();
    };

    // --- the board that is shown
    virtual const TileMap* Model() const = 0;  // or none
    virtual const TileInstances* ModelTiles() const = 0;
    virtual std::string Theme() const = 0;
    virtual std::string Owner() const = 0;  // the player's id

    // --- what else the board does then
    virtual void OnTake(TileView& /*view*/) = 0;   // a view came out of its pool
    virtual void OnCreated(TileView& /*view*/) {}  // it is a tile's now
    virtual void OnPlaced(TileView& /*view*/) {}   // not in a move: a tile appeared
    virtual void OnMoveBegins() {}
    virtual bool HasToMatch() const { return true; }  // an unknown tile in a move: the board is built anew
    virtual void OnMergeBegins(TileView& /*standing*/, int /*toLevel*/, TileView* /*merged*/) {}
    virtual void OnMergeUndone(TileView& /*standing*/) {}
    virtual void OnMoveUndone(TileView& /*view*/) {}
    virtual void OnTakenBySkill(TileView& /*view*/) {}
    virtual void OnStoneLoses(SceneObject* /*place*/, int /*strength*/) {}
    virtual void OnMoveSettled(MoveSlot& /*slot*/, bool /*stoneReduced*/) {}
    virtual void OnReorderedBySize() {}
    virtual void OnOrdered() {}            // depths have changed
    virtual void StayBusy(float seconds);  // moves smoothly for so long

    void AddCell(int x, int y, const Sprite* picture);
    void RemoveCells();
    void FillPools(int buildings, int stones, int diamonds, int bombs);
    void InitPools();
    std::array<TileViewPool*, 4> Pools() { return {&pool_buildings, &pool_bombs, &pool_stones, &pool_diamonds}; }

    // --- books
    void Put(TileView& view, int x, int y);           // onto a cell, without moving it
    void LeaveCell(TileView& view);                   // if it still holds the view
    void GiveUp(TileView& view);                      // its pool may hand it out again
    void ReturnAfter(TileView& view, float seconds);  // unless another tile has it by then
    void JumpTo(TileView& view, int x, int y);
    void MatchRules();                 // views without a tile leave, tiles without a view get one
    bool IsConsumed(int level) const;  // what a merge makes: matches use it up at once

    Tracked m_sequences;  // the id of all that is pending

private:
    // ...Moves
    MoveSlot& TakeSlot();
    bool MoveView(const MoveEvent& ev, const MoveEventInfo& info, MoveSlot& slot);
    void Slide(const MoveEventInfo& info, TileView& view);
    void Merge(const MoveEvent& ev, const MoveEventInfo& info, TileView& mover, TileView& standing, MoveSlot& slot);
    void AddNewTiles(const MoveEvent& ev, MoveSlot& slot);
    void TakeRemovedTiles(const MoveEvent& ev, MoveSlot& slot);
    void UpdateMoves();
    void Settle(MoveSlot& slot);
    bool ShowLeaving(MoveSlot& slot);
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
    void GoHomeLater(TileView& away, const MoveEventInfo& info, bool isSwap);

    std::optional<MoveDirection> m_order;  // while tiles slide
    std::array<MoveSlot, 5> _l_mov;
    size_t _pool_index = 0;
    MoveEvent _lastLogicalDepthMove;  // of the undo that still runs
};
