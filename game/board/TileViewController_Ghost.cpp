/*
 * Mirrors another player's board from the events of GC_Ghost. Each event carries a player id and
 * is dropped unless it equals s_playerID; moves, creations, removals, upgrades and reversals then
 * go to the inherited handlers. Model and ModelTiles give the base class the copied board. A sync
 * compares the views with that copy and goes through InitFromPlayer only if they differ, whereas a
 * retry clears and rebuilds unconditionally. The pools grow over several frames, or at once
 * through FillPoolsNow.
 */
#include "game/board/TileViewController_Ghost.h"

#include "engine/data/Binder.h"
#include "game/board/TilePieces.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/shell/ResourceController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(TileViewController_Ghost);

void TileViewController_Ghost::Bind(Binder& binder) {
    TileBoard::Bind(binder);
    FIELD(s_playerID, {.readOnly = true});
    binder.Method("IsInSync", this, &TileViewController_Ghost::IsInSync);
    binder.Method("d_fpools", this, &TileViewController_Ghost::d_fpools);
    binder.Method("d_dpools", this, &TileViewController_Ghost::d_dpools);
}

// --- life cycle

void TileViewController_Ghost::OnCreate() {
    TileBoard::OnCreate();
    InitPools();
}

void TileViewController_Ghost::OnEnable() {
    BoardView::OnEnable();
    Listen(GC::GC_Ghost::OnStart, &TileViewController_Ghost::_onStart);
    Listen(GC::GC_Ghost::OnSync, &TileViewController_Ghost::_onSync);
    Listen(GC::GC_Ghost::OnMove, &TileViewController_Ghost::_onMove);
    Listen(GC::GC_Ghost::OnCreate, &TileViewController_Ghost::_onCreate);
    Listen(GC::GC_Ghost::OnRemove, &TileViewController_Ghost::_onRemove);
    Listen(GC::GC_Ghost::OnUpgrade, &TileViewController_Ghost::_onUpgrade);
    Listen(GC::GC_Ghost::OnShuffle, &TileViewController_Ghost::_onShuffle);
    Listen(GC::GC_Ghost::OnReverse, &TileViewController_Ghost::_onReverse);
    Listen(GC::GC_Ghost::OnRetry, &TileViewController_Ghost::_onRetry);
}

// --- pools

void TileViewController_Ghost::PreparePools() {
    if (!b_filledPools) StartRoutine(FillSlowly(), "FillSlowly");
}

Routine TileViewController_Ghost::FillSlowly() {
    // Raises the pools in turns, one pool per frame: first each to 1 view, then each to 2, and so
    // on. Above 25 only buildings and stones go on, and a skipped pool costs no frame. Two limits
    // are enough only while the stone size equals the building size (40) and the bomb size equals
    // the diamond size (25).
    for (int count = 1; count <= BUILDING_POOL_SIZE; ++count) {
        for (TileViewPool* pool : Pools()) {
            const bool isLarge = pool == &pool_buildings || pool == &pool_stones;
            if (count > (isLarge ? BUILDING_POOL_SIZE : DIAMOND_POOL_SIZE)) continue;
            pool->Fill(count);
            co_await NextFrame{};
        }
    }
    FillPoolsNow();
}

void TileViewController_Ghost::FillPoolsNow() {
    // The flag makes further calls do nothing until d_dpools resets it. FillSlowly also ends here,
    // so both ways of filling leave the same state.
    if (b_filledPools) return;
    b_filledPools = true;
    // Ends a gradual filling that is still under way, since the next call fills the pools
    // completely.
    StopRoutine("FillSlowly");
    d_fpools();
}

void TileViewController_Ghost::d_fpools() {
    FillPools(BUILDING_POOL_SIZE, STONE_POOL_SIZE, DIAMOND_POOL_SIZE, BOMB_POOL_SIZE);
}

void TileViewController_Ghost::d_dpools() {
    // Animations and tiles go first, because Clear destroys the views that they use. Resetting the
    // flag lets PreparePools or FillPoolsNow fill the pools again.
    StopAllSequences();
    RemoveAllTiles();
    for (TileViewPool* pool : Pools()) pool->Clear();
    b_filledPools = false;
}

void TileViewController_Ghost::OnTakenFromPool(TileView& view) {
    // The view reaches the lights and the selection through its board, and TileView::UpdateColor
    // does nothing without one. It has to be set each time a view is taken.
    view.view_controller = this;
    if (view.go_level) view.go_level->SetActive(false);
}

// --- the displayed board

const GhostPlayer* TileViewController_Ghost::player() const {
    const GameController* session = Session();
    // Looked up at each call instead of being stored, so no pointer is kept to a copy that may be
    // replaced. The result is null without a session or an assigned player, and callers have to
    // check it.
    return session && !s_playerID.empty() ? session->gc_ghost->GetPlayer(s_playerID) : nullptr;
}

const TileMap* TileViewController_Ghost::Model() const {
    const GhostPlayer* shown = player();
    return shown ? &shown->tileMap : nullptr;
}

const TileInstances* TileViewController_Ghost::ModelTiles() const {
    const GhostPlayer* shown = player();
    return shown ? &shown->d_tileInstances : nullptr;
}

bool TileViewController_Ghost::IsInSync() const {
    const TileMap* board = Model();
    // The sizes are compared first, since the loop below only visits the cells of the copy.
    if (!board || board->size_x != size_x || board->size_y != size_y) return false;
    for (const std::vector<Tile>& column : board->ll_tiles) {
        for (const Tile& tile : column) {
            const TileView* view = tileViews.Get(tile.x, tile.y);
            // An empty cell must have no view, and an occupied one needs a view with the same
            // level and id. Two equal buildings that have changed places therefore count as a
            // difference, because their ids differ.
            const bool isSame = tile.b_empty() ? !view : view && view->i_lvl == tile.level && view->ID == tile.ID;
            if (!isSame) return false;
        }
    }
    return true;
}

// --- the owner

void TileViewController_Ghost::Init() {
    // Leaves s_playerID as it is, which is why _onRetry can call InitFromPlayer straight
    // afterwards.
    StopAllSequences();
    InitStaticTiles();
    UpdateLogicalDepth_Static_All();
    ResetGameOver();
    if (holeView) holeView->Object().SetActive(false);
    if (anim) anim->Finish("Swap", true);
}

void TileViewController_Ghost::InitStaticTiles() {
    // Creates size_x by size_y cells with the picture of s_theme, so these fields must be set
    // before the call.
    RemoveAllTiles();
    RemoveCells();
    const ResourceController* pictures = ResourceController::Instance;
    const Sprite* picture = pictures ? pictures->GetTileBaseSprite(s_theme) : nullptr;
    for (int x = 0; x < size_x; ++x) {
        for (int y = 0; y < size_y; ++y) AddCell(x, y, picture);
    }
    UpdateMapSize();
}

void TileViewController_Ghost::InitFromPlayer() {
    const TileMap* board = Model();
    if (!Ensure(board, "board: no mirror of '{}'", s_playerID)) return;
    // Only square boards of 4 or 5 cells a side pass. This is checked before anything is changed,
    // so a refused board leaves the present views in place.
    const bool canShow = board->size_x == board->size_y && (board->size_x == 4 || board->size_x == 5);
    if (!Ensure(canShow, "board: a board of {} by {} can't be shown", board->size_x, board->size_y)) return;
    const PlayerState* owner = Session()->gc_multiplayer->GetPlayerByID(s_playerID);
    // Without a state of the player, the board keeps the theme it has.
    const std::string theme = owner ? owner->s_theme : s_theme;
    StopAllSequences();
    // Keeps the empty cells that stay the same.
    const bool hasCells = theme == s_theme && size_x == board->size_x && tileViews_base.Get(0, 0);
    // These assignments belong between hasCells, which compares the old size and theme with the
    // new ones, and InitStaticTiles, which builds from the new ones. Going from 4 by 4 to 5 by 5,
    // for example, rebuilds the cells.
    size_x = size_y = board->size_x;
    s_theme = theme;
    if (hasCells)
        RemoveAllTiles();
    else
        InitStaticTiles();
    for (const std::vector<Tile>& column : board->ll_tiles) {
        for (const Tile& tile : column) {
            if (!tile.b_empty()) CreateTile(tile.x, tile.y, tile.level, tile.ID, tile.bID, -1);
        }
    }
    UpdateLogicalDepth_Static_All();
}

void TileViewController_Ghost::Show(bool on) {
    if (go_parent) go_parent->SetActive(on);
    if (go_shadow) go_shadow->SetActive(on);
}

void TileViewController_Ghost::PlayStartAnimation() {
    if (anim) {
        anim->Play("Start");
        anim->Play("Start_MP");
    }
    KeepFullRate(1);
}

// --- events of the copied board

void TileViewController_Ghost::_onSync(std::string uID) {
    // A sync during an exchange is ignored, because a rebuild would stop the running sequences.
    // The comparison comes last, as it walks over the whole board.
    if (uID == s_playerID && !b_swapping && !IsInSync()) InitFromPlayer();
}

void TileViewController_Ghost::_onMove(std::string uID, const MoveEvent& move) {
    if (uID == s_playerID) HandleMoveEvent(move);
}

void TileViewController_Ghost::_onCreate(std::string uID, const CreateEvent& create) {
    if (uID == s_playerID) HandleCreateEvent(create);
}

void TileViewController_Ghost::_onRemove(std::string uID, const RemoveEvent& remove) {
    if (uID == s_playerID) HandleRemoveEvent(remove);
}

void TileViewController_Ghost::_onUpgrade(std::string uID, const UpgradeEvent& upgrade) {
    if (uID == s_playerID) HandleUpgradeEvent(upgrade);
}

void TileViewController_Ghost::_onShuffle(std::string uID, const ShuffleEvent& /*shuffle*/) {
    if (uID == s_playerID) Shuffle(false);
}

void TileViewController_Ghost::_onReverse(std::string uID, const EventStack* step) {
    if (uID == s_playerID && step) HandleReverseEvent(*step);
}

void TileViewController_Ghost::_onRetry(std::string uID) {
    if (uID != s_playerID) return;
    // Init has already made new cells here, so InitFromPlayer keeps them if the size and the theme
    // are unchanged, and only creates the tiles.
    Init();
    InitFromPlayer();
}
