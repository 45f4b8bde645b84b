#include "game/board/StageObstacles.h"

#include "engine/scene/Template.h"
#include "game/board/TileViewController.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/session/GameController.h"

namespace {

using Type = TileProperty::TILE_TYPE;

constexpr const char *ICE_PATH = "templates/board/iceBlock", *ROAD_BLOCK_PATH = "templates/board/roadBlock",
                     *POND_PATH = "templates/board/tileBlock";

int Count(const GameController& session, Type type) {
    const auto& stage = session.CurLevelConfigData;
    if (!stage) return 0;
    return static_cast<int>(
        std::ranges::count_if(stage->tileProperties, [type](const auto& cell) { return cell && cell->type == type; }));
}

// Seen by the board's camera, so that buildings in front cover it.
SceneObject* MakeOnBoard(const char* path, SceneObject& parent, int layer, bool isActive = true) {
    SceneObject* object = Template::MakeFrom(path, &parent, isActive);
    if (object) object->SetLayer(layer, /*withChildren=*/true);
    return object;
}

template <class Obstacles>
void DestroyAll(Obstacles& obstacles) {
    for (const auto& obstacle : obstacles) {
        if (obstacle) obstacle->Object().DestroyNow();
    }
    obstacles.clear();
}

}  // namespace

// --- particle effects

void StageObstacles::Bursts::Fill(const char* path, int count, SceneObject& home) {
    for (int i = 0; i < count; ++i) {
        SceneObject* object = Template::MakeFrom(path, &home);
        if (object) l_bursts.push_back(object->Get<ParticleSystem>());
    }
}

bool StageObstacles::Bursts::PlayAt(SceneObject* place) {
    const auto free = std::ranges::find_if(l_bursts, [](const auto& burst) { return burst && !burst->IsAlive(); });
    if (!place || !Ensure(free != l_bursts.end(), "board: all bursts of a stage are in use")) return false;
    (*free)->Object().SetPosition(place->Position());
    (*free)->Play();
    return true;
}

void StageObstacles::Bursts::Clear() { DestroyAll(l_bursts); }

// --- start and end of a stage

void StageObstacles::Prepare() {
    Clear();
    SceneObject& home = m_board.Object();
    const int frozen = Count(*m_board.Session(), Type::FREEZE), fixed = Count(*m_board.Session(), Type::UNMOVABLE);
    SceneObject& cells = m_board.go_cells ? *m_board.go_cells : home;
    for (int i = 0; i < 2 * frozen; ++i) {  // a merge needs a new block before the old one is released
        if (SceneObject* object = MakeOnBoard(ICE_PATH, home, cells.Layer(), false))
            iceBlockPool.push_back(object->Get<iceBlock>());
    }
    iceBlockBirth.Fill("templates/board/ps_icebirth", 2 * frozen, cells);
    iceBlockBroke.Fill("templates/board/ps_iceBroke", 2 * frozen, cells);
    roadBlockParticle.Fill("templates/board/ps_roadBlock", fixed, cells);
}

void StageObstacles::Clear() {
    for (const Ref<RoadBlock>& block : roadBlockObj) {
        TileView* held = block ? block->CachedBuilding.Get() : nullptr;
        if (held) held->spr_building->SetEnabled(true);
    }
    DestroyAll(roadBlockObj);
    DestroyAll(iceBlockPool);
    DestroyAll(tileBlockObj);
    for (Bursts* bursts : {&iceBlockBirth, &iceBlockBroke, &roadBlockParticle}) bursts->Clear();
}

void StageObstacles::AddPond(TileView& cell, int picture) {
    constexpr float TILE_ALPHA = 0.3f;
    cell.DisableTileColor();
    cell.spr_tile->SetEnabled(false);
    cell.SetTileAlpha(TILE_ALPHA);
    SceneObject* object = MakeOnBoard(POND_PATH, cell.Object(), cell.Object().Layer());
    if (!object) return;
    TileBlock* pond = object->Get<TileBlock>();
    pond->SetSprite(ResourceController::Instance->GetTileSprite(ThemeController::GetTheme(), picture));
    pond->UpdateColor(m_board.lights.color_sky);
    cell.obj_TileBlock = pond;
    tileBlockObj.push_back(pond);
}

void StageObstacles::AddObstacle(TileView& view) {
    const GameController* session = m_board.Session();
    if (!session || !session->IsLevelMode()) return;
    const auto cell = session->GetTileProperty(LevelConfigData::SIDE * view.x + view.y);
    if (!cell) return;
    if (cell->type == Type::FREEZE) AttachIce(view, cell->count, false);
    if (cell->type != Type::UNMOVABLE) return;

    SceneObject* object = MakeOnBoard(ROAD_BLOCK_PATH, view.Object(), view.Object().Layer());
    if (!object) return;
    RoadBlock* block = object->Get<RoadBlock>();
    block->CachedBuilding = &view;
    view.obj_RoadBlock = block;
    view.spr_building->SetEnabled(false);
    view.spr_light->SetSprite(ResourceController::Instance->GetBuildingLightSpriteLevelMode());
    roadBlockObj.push_back(block);
}

// --- opening animation

void StageObstacles::HideAll() {
    for (const Ref<iceBlock>& ice : iceBlockPool) {
        if (ice && ice->tileView) ice->Hide();
    }
    for (const Ref<RoadBlock>& block : roadBlockObj) {
        if (block && block->CachedBuilding) block->CachedBuilding->Object().SetActive(false);
    }
    for (const Ref<TileBlock>& pond : tileBlockObj) {
        if (pond) pond->Object().SetActive(false);
    }
}

Routine StageObstacles::Open() {
    constexpr double START_DELAY_SECONDS = 1.2, SETTLE_SECONDS = 0.5, SECOND_LAYER_SECONDS = 1.0;
    // The first type waits until the board has appeared.
    double wait = START_DELAY_SECONDS;
    if (Count(*m_board.Session(), Type::FREEZE) > 0) {
        co_await Seconds{wait};
        bool isThick = false;
        for (const Ref<iceBlock>& ice : iceBlockPool) {
            if (!ice || !ice->tileView) continue;
            const auto cell =
                m_board.Session()->GetTileProperty(LevelConfigData::SIDE * ice->tileView->x + ice->tileView->y);
            const int strength = cell ? cell->count : 1;
            isThick = isThick || strength > 1;
            ice->PlayTileAnimation(strength);
            iceBlockBirth.PlayAt(CellOf(*ice->tileView));
        }
        co_await Seconds{isThick ? SECOND_LAYER_SECONDS : SETTLE_SECONDS};
        wait = 0;
    }
    if (!roadBlockObj.empty()) {
        co_await Seconds{wait};
        for (const Ref<RoadBlock>& block : roadBlockObj) {
            if (!block || !block->CachedBuilding) continue;
            block->CachedBuilding->Object().SetActive(true);
            block->Show();
            roadBlockParticle.PlayAt(CellOf(*block->CachedBuilding));
        }
        co_await Seconds{SETTLE_SECONDS};
        wait = 0;
    }
    if (!tileBlockObj.empty()) {
        co_await Seconds{wait};
        for (const Ref<TileBlock>& pond : tileBlockObj) {
            if (!pond) continue;
            pond->Object().SetActive(true);
            pond->Show();
        }
        co_await Seconds{SETTLE_SECONDS};
    }
}

void StageObstacles::ShowAll() {
    for (const Ref<iceBlock>& ice : iceBlockPool) {
        if (ice && ice->tileView) ice->ShowAtOnce();
    }
    for (const Ref<RoadBlock>& block : roadBlockObj) {
        if (!block || !block->CachedBuilding) continue;
        block->CachedBuilding->Object().SetActive(true);
        block->ShowAtOnce();
    }
    for (const Ref<TileBlock>& pond : tileBlockObj) {
        if (!pond) continue;
        pond->Object().SetActive(true);
        pond->ShowAtOnce();
    }
}

Routine StageObstacles::HighlightAll() {
    constexpr double HIGHLIGHT_INTERVAL = 0.3;
    bool hasIce = false;
    for (const Ref<iceBlock>& ice : iceBlockPool) {
        if (ice && ice->tileView) hasIce |= iceBlockBirth.PlayAt(CellOf(*ice->tileView));
    }
    if (hasIce) {
        AudioSet::playSFX("appear_ice");
        co_await Seconds{HIGHLIGHT_INTERVAL};
    }
    for (const Ref<RoadBlock>& block : roadBlockObj) {
        if (block && block->CachedBuilding) roadBlockParticle.PlayAt(CellOf(*block->CachedBuilding));
    }
    if (!roadBlockObj.empty()) {
        AudioSet::playSFX("appear_block");
        co_await Seconds{HIGHLIGHT_INTERVAL};
    }
    if (!tileBlockObj.empty()) AudioSet::playSFX("appear_gap");
}

void StageObstacles::HideLevels() {
    for (const Ref<RoadBlock>& block : roadBlockObj) {
        TileView* held = block ? block->CachedBuilding.Get() : nullptr;
        if (held && held->go_level) held->go_level->SetActive(false);
    }
}

// --- ice during the game

iceBlock* StageObstacles::FindFreeIce() const {
    const auto free = std::ranges::find_if(iceBlockPool, [](const auto& ice) { return ice && !ice->tileView; });
    return Ensure(free != iceBlockPool.end(), "GetIceBlockFromPool is full!!!") ? free->Get() : nullptr;
}

SceneObject* StageObstacles::CellOf(const TileView& view) const { return m_board.GetTileViewObject(view.x, view.y); }

void StageObstacles::AttachIce(TileView& view, int strength, bool withEffect) {
    iceBlock* ice = FindFreeIce();
    if (!ice) return;
    SceneObject& object = ice->Object();
    object.SetParent(&view.spr_building->Object(), false);
    object.SetLocalPosition({0, 0.03f, 0});
    object.SetLocalScale(1);
    object.SetActive(true);
    ice->tileView = &view;
    view.spr_iceBlock = ice;
    ice->SetLevel(strength);
    view.UpdateLogicalDepth(view.i_logicalDepth);
    if (withEffect && iceBlockBirth.PlayAt(CellOf(view))) AudioSet::playSFX("appear_ice");
}

void StageObstacles::BreakIce(TileView& view, bool withEffect) {
    iceBlock* ice = view.spr_iceBlock.Get();
    view.spr_iceBlock = nullptr;
    if (!ice || ice->tileView != &view) return;
    ice->tileView = nullptr;
    ice->Hide();
    ice->Object().SetParent(&m_board.Object(), false);
    if (withEffect && iceBlockBroke.PlayAt(CellOf(view))) AudioSet::playSFX("break_ice");
}
