/*
 * Keeps the visible tiles in step with the board of the rules. OnCreate collects the anchors of
 * the cells, and the empty cells and tiles created later hang on them. CreateTile takes a view
 * from the pool of its type, prepares it for its level and enters it in tileViews by cell and in
 * d_tileViews by ID; a tile that goes must leave both or be overwritten there. Views are reused,
 * so a delayed return compares the use count before it acts.
 */
#include "game/board/TileBoard.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "game/board/TilePieces.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/ResourceController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/ui/WidgetUtils.h"

void TileBoard::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(i_startingDepth);
    binder.Field("cells", go_cells);
    FIELD(go_parent);
    FIELD(go_shadow);
    FIELD(tex_shadow);
    FIELD(anim);
    FIELD(twn_swap);
    FIELD(twn_swap_scale);
    FIELD(pool_buildings);
    FIELD(pool_stones);
    FIELD(pool_diamonds);
    FIELD(pool_bombs);
    FIELD(template_tile_base);
    FIELD(b_swapping);
    FIELD(holeView);
    FIELD(rocketView);
    lights.Bind(binder);
    binder.Method("LogIDs", this, &TileBoard::LogIDs);
}

void TileBoard::OnCreate() {
    if (go_cells) {
        for (SceneObject* anchor : go_cells->Children()) trans_tiles.push_back(anchor);
    }
    lights.OnCreate();
}

void TileBoard::OnFrame() {
    lights.Update(d_tileViews, b_gameover);
    if (rocketView) rocketView->SetColor(lights.color_building);
    UpdateMoves();
}

// --- cells

// Smaller boards use the first positions of the first rows.
SceneObject* TileBoard::trans_tile(int x, int y) const {
    const int count = static_cast<int>(trans_tiles.size());
    // The row length follows from the number of anchors: a full square of MAX_MATRIX, 16 for rows
    // of 4, otherwise rows of 5. With 25 anchors, cell (2, 1) has the index 2 + 5 * 1 = 7.
    const int row = count == MAX_MATRIX * MAX_MATRIX ? MAX_MATRIX : count == 16 ? 4 : 5;
    const int index = x + row * y;
    // Without the test of x against the row length, a cell past the end of a row would wrap into
    // the next one.
    const bool isThere = x >= 0 && y >= 0 && x < row && index < count;
    return isThere ? trans_tiles[static_cast<size_t>(index)].Get() : nullptr;
}

Camera* TileBoard::FindCamera() const {
    const SceneObject* cell = trans_tile(0, 0);
    const auto sees = [cell](const Camera* camera) { return cell && camera->Sees(cell->Layer()); };
    const auto found = std::ranges::find_if(Camera::All(), sees);
    return found == Camera::All().end() ? nullptr : *found;
}

// The distance from the first cell, in cells along both sides.
bool TileBoard::Covers(Vec2 pixel) const {
    const Camera* camera = FindCamera();
    // The neighbours (1, 0) and (0, 1) serve as units of measure, so both sides need at least two
    // cells.
    if (!camera || size_x < 2 || size_y < 2) return false;
    const auto place = [&](int x, int y) { return camera->WorldToScreen(trans_tile(x, y)->Position()); };
    const Vec2 way = pixel - place(0, 0), alongX = place(1, 0) - place(0, 0), alongY = place(0, 1) - place(0, 0);
    // Zero if both sides of the board fall on one line on the screen; the division below needs
    // another value.
    const float area = alongX.x * alongY.y - alongX.y * alongY.x;
    if (area == 0) return false;
    // Solves way = x * alongX + y * alongY, which also works for a tilted board. With alongX (100,
    // 0), alongY (0, 100) and way (250, 40), area is 10000 and the result is x = 2.5, y = 0.4.
    const float x = (way.x * alongY.y - way.y * alongY.x) / area, y = (alongX.x * way.y - alongX.y * way.x) / area;
    // The anchors count as cell centres, so the board reaches half a cell beyond the outer ones:
    // from -0.5 to 3.5 for a side of 4.
    const auto isOn = [](float cell, int side) { return cell >= -0.5f && cell <= static_cast<float>(side) - 0.5f; };
    return isOn(x, size_x) && isOn(y, size_y);
}

SceneObject* TileBoard::GetTileViewObject(int x, int y) const {
    const TileView* view = tileViews_base.Get(x, y);
    return view ? &view->Object() : nullptr;
}

std::string TileBoard::LogIDs() const {
    std::string text;
    for (int y = size_y - 1; y >= 0; --y) {
        for (int x = 0; x < size_x; ++x) {
            const TileView* view = tileViews.Get(x, y);
            text += view ? fmt::format("{}_{}", view->ID, view->i_lvl) : "n";
            text += x == size_x - 1 ? '\n' : ',';
        }
    }
    return text;
}

// --- empty cells, rebuilt for each game

void TileBoard::AddCell(int x, int y, const Sprite* picture) {
    SceneObject* anchor = trans_tile(x, y);
    if (!template_tile_base || !anchor) return;
    TileView& cell = Tarvik::Utils::InstantiateTo(*anchor, *template_tile_base, true);
    cell.Object().SetName(fmt::format("{}_{}", x, y));
    cell.spr_tile->SetSprite(picture);
    if (cell.spr_tile_white) cell.spr_tile_white->SetSprite(picture);
    OnTakenFromPool(cell);
    cell.x = x;
    cell.y = y;
    cell.EnableTileColor();
    cell.UpdateColor();
    tileViews_base.Set(x, y, &cell);
}

void TileBoard::RemoveCells() {
    // Goes over the largest possible board instead of size_x and size_y, so that cells left from a
    // larger board are found too.
    for (int x = 0; x < MAX_MATRIX; ++x) {
        for (int y = 0; y < MAX_MATRIX; ++y) {
            if (TileView* cell = tileViews_base.Get(x, y)) cell->Object().DestroyNow();
        }
    }
    tileViews_base.Clear();
}

// Boards of all sizes have the same width.
void TileBoard::UpdateMapSize() {
    const SceneObject* corner = trans_tile(0, 0);
    if (!corner || !corner->Parent()) return;
    // Scaling the parent of the anchors also scales the tiles on them. The widths are 4 * 1 = 4, 5
    // * 0.8 = 4 and 6 * 0.6633 = 3.98; other sizes keep the present scale.
    const float scale = size_x == 4 ? 1 : size_x == 5 ? 0.8f : size_x == 6 ? 0.6633f : corner->Parent()->LocalScale().x;
    corner->Parent()->SetLocalScale(scale);
}

void TileBoard::SkipStartAnimation() {
    if (!anim) return;
    anim->Finish("Start", true);
    anim->Finish("Start_MP", true);
}

// --- eliminated players

void TileBoard::PlayGameOver() {
    constexpr float GAME_OVER_SCALE = 0.8f;
    if (go_shadow) go_shadow->SetLocalScale(GAME_OVER_SCALE);
    if (go_parent) go_parent->SetLocalScale(GAME_OVER_SCALE);
    // Goes halfway from the present colour to opaque grey, so white becomes 0.75 and a second call
    // would make it 0.625.
    if (tex_shadow) tex_shadow->SetColour(Maths::Lerp(tex_shadow->GetColour(), {0.5f, 0.5f, 0.5f, 1}, 0.5f));
    b_gameover = true;
}

void TileBoard::ResetGameOver() {
    if (go_shadow) go_shadow->SetLocalScale(1);
    if (go_parent) go_parent->SetLocalScale(1);
    b_gameover = false;
}

void TileBoard::PlaySwap(SceneObject* from, float scale) {
    if (twn_swap) twn_swap->from = from;
    if (twn_swap_scale) twn_swap_scale->from = {scale, scale, scale};
    InitFromPlayer();
    if (anim && anim->Contains("Swap")) anim->Play("Swap");
}

void TileBoard::UpdateShadowColor(Colour _c) {
    if (tex_shadow) tex_shadow->SetColour(_c.WithAlpha(150 / 255.0f));
}

// --- mapping of tiles and views

void TileBoard::AssignCell(TileView& view, int x, int y) {
    // Doesn't clear the cell that the view had before; the caller has to empty or overwrite that
    // entry.
    view.x = x;
    view.y = y;
    tileViews.Set(x, y, &view);
}

void TileBoard::LeaveCell(TileView& view) {
    // Another tile may have taken the cell meanwhile, and its entry must stay.
    if (tileViews.Get(view.x, view.y) == &view) tileViews.Set(view.x, view.y, nullptr);
}

void TileBoard::Release(TileView& view) {
    // Only marks the view as free and notes the time. The object isn't moved or hidden here, so it
    // can finish its animation on the board.
    view.b_inUse = false;
    view.f_lastUsed = static_cast<float>(Clock::GameTime());
}

void TileBoard::ReturnAfter(TileView& view, float seconds) {
    Release(view);
    Sequence()
        .SetId(&m_sequences)
        .SetTarget(this)
        .AppendInterval(seconds)
        .AppendCallback([this, leaving = Ref(&view), uses = view.i_uses] {
            // Before the time is up, the view may have been destroyed or reused for another tile.
            // Only an unchanged use count and a cleared b_inUse show that this release still
            // applies; otherwise a tile in play would vanish.
            if (leaving && leaving->i_uses == uses && !leaving->b_inUse) ReturnTileToPool(*leaving);
        });
}

void TileBoard::JumpTo(TileView& view, int x, int y) {
    // A slide still running would move the view away from its new position.
    view.StopSliding();
    if (const SceneObject* anchor = trans_tile(x, y)) view.Object().SetPosition(anchor->Position());
    AssignCell(view, x, y);
}

// Corrects everything that an undo or shuffle couldn't match, based on the board of the rules.
void TileBoard::SyncWithModel() {
    const TileMap* board = Model();
    const TileInstances* tiles = ModelTiles();
    if (!board || !tiles) return;
    // Collected first, since removing entries while walking through d_tileViews would disturb the
    // loop.
    std::vector<TileView*> strangers;
    for (const TileViewsById::Entry& entry : d_tileViews) {
        if (entry.m_view && !tiles->Contains(entry.s_id)) strangers.push_back(entry.m_view);
    }
    for (TileView* view : strangers) {
        LeaveCell(*view);
        d_tileViews.Remove(view->ID);
        ReturnTileToPool(*view);
    }
    for (const std::vector<Tile>& column : board->ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.b_empty() || d_tileViews.Find(tile.ID)) continue;
            Log::Warning("board: tile '{}' had no view", tile.ID);
            CreateTile(tile.x, tile.y, tile.level, tile.ID, tile.bID, tile.belong);
        }
    }
}

void TileBoard::KeepFullRate(float /*seconds*/) { Clock::SetTargetFrameRate(DebugSettings::Instance().i_fps_active); }

void TileBoard::StopAllSequences() {
    // While b_swapping is set, create and remove events are ignored, so it must not outlast the
    // cancelled steps. The countdown of moves isn't a sequence, which is why its slots are cleared
    // separately.
    b_swapping = false;
    Timelines::Kill(&m_sequences);
    for (MoveSlot& slot : _l_mov) slot.Clear();
}

// --- pools

void TileBoard::FillPools(int buildings, int stones, int diamonds, int bombs) {
    pool_buildings.Fill(buildings);
    pool_stones.Fill(stones);
    pool_diamonds.Fill(diamonds);
    pool_bombs.Fill(bombs);
}

void TileBoard::InitPools() {
    for (TileViewPool* pool : Pools()) pool->Init();
}

TileView* TileBoard::GetTileFromPool(int level) {
    const TileType type = GameUtils::GetTileType(level);
    if (type == TileType::Empty) return nullptr;
    TileViewPool& pool = type == TileType::Building  ? pool_buildings
                         : type == TileType::Stone   ? pool_stones
                         : type == TileType::Diamond ? pool_diamonds
                                                     : pool_bombs;
    TileView* taken = pool.Get();
    if (!taken) return nullptr;
    TileView& view = *taken;
    view.s_theme = Theme();
    view.Init();
    if (type == TileType::Stone) view.SetStoneLevel(level);
    const int levels = GameSettings::Instance().i_levels;
    // If i_levels were 12, a building of level 14 would get the pictures of level 12 and an
    // additional 2.
    if (type == TileType::Building && level > levels) view.SetAdditional(level - levels);

    const auto dress = [](const Ref<SpriteRenderer>& part, const Sprite* picture) {
        if (part) part->SetSprite(picture);
    };
    if (const ResourceController* pictures = ResourceController::Instance) {
        const int shown = std::min(level, levels);  // above the top level only stars are added
        const Sprite* cell = pictures->GetTileSprite(view.s_theme, shown);
        dress(view.spr_tile, cell);
        if (type == TileType::Building) {
            const Sprite* building = pictures->GetBuildingSprite(view.s_theme, shown);
            dress(view.spr_tile_white, cell);
            dress(view.spr_building, building);
            dress(view.spr_building_white, building);
            dress(view.spr_light, pictures->GetBuildingLightSprite(view.s_theme, shown));
        }
    }
    // Subclasses find the theme and pictures set here, but ID, cell and i_lvl follow only in
    // CreateTile.
    OnTakenFromPool(view);
    return &view;
}

void TileBoard::ReturnTileToPool(TileView& view) {
    // The pool is chosen by i_lvl, so this must still be a level of the type that the view was
    // taken for.
    switch (GameUtils::GetTileType(view.i_lvl)) {
        case TileType::Building: return pool_buildings.Return(view);
        case TileType::Stone: return pool_stones.Return(view);
        case TileType::Diamond: return pool_diamonds.Return(view);
        case TileType::Bomb: return pool_bombs.Return(view);
        case TileType::Empty: return;
    }
}

void TileBoard::ReturnUnusedToPool() {
    for (TileViewPool* pool : Pools()) pool->ReturnUnusedToPool();
}

void TileBoard::ReturnAllToPool() {
    for (TileViewPool* pool : Pools()) pool->ReturnAllToPool();
}

void TileBoard::RemoveAllTiles() {
    tileViews.Clear();
    d_tileViews.Clear();
    ReturnAllToPool();
}

TileView* TileBoard::CreateTile(int x, int y, int level, const std::string& ID, int bID, int belong) {
    SceneObject* anchor = trans_tile(x, y);
    // The anchor is checked first, so that no view leaves a pool for a cell that doesn't exist. An
    // earlier view of the same cell or ID isn't returned to its pool here; that is up to the
    // caller.
    TileView* view = anchor ? GetTileFromPool(level) : nullptr;
    if (!Ensure(view, "board: no view for tile '{}' of level {} at {},{}", ID, level, x, y)) return nullptr;

    view->belong = belong;
    view->bID = bID;
    view->ID = ID;
    view->i_lvl = level;
    view->uID = Owner();
    SceneObject& object = view->Object();
    object.SetParent(anchor, false);
    // A reused view may still have the transform of its last use. Reset relative to the anchor, it
    // sits exactly on the cell and takes on the scale of the board.
    object.SetLocalPosition({});
    object.SetLocalRotation({});
    object.SetLocalScale(1);

    lights.Begin(*view);

    AssignCell(*view, x, y);
    d_tileViews.Set(ID, *view);
    view->UpdateSprite();
    OnCreated(*view);
    return view;
}
