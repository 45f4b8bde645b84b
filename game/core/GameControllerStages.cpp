/*
 * Holds the session's stage functions: restoring progress, clearing a level, looking up tile
 * properties, timing a stage and finding neighbours of a cell.
 */
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/core/GameController.h"

void GameController::LoadStageProgress() {
    if (std::optional<LevelModeProcess> stored = gc_save.LoadLevelModeProcess()) {
        levelModeProcess = std::move(*stored);
        return;
    }
    // Nothing was stored, so progress starts from defaults with level 1 unlocked.
    levelModeProcess = {};
    UnlockLevel(1);
}

void GameController::Play_Level() { Log::Error("stages: none is loaded"); }

void GameController::ClearLevelData(bool restart) {
    if (restart) CurLevelConfigData.reset();
    gc_tileMap.m_host->DestroyLevelObjPool();
    tileAnimationState = 0;
}

std::shared_ptr<TileProperty> GameController::GetTileProperty(int id) const {
    // Callers get null without a loaded level or for an ID outside the list, and must check for
    // it.
    const bool isThere = CurLevelConfigData && id >= 0 && id < int(CurLevelConfigData->tileProperties.size());
    return isThere ? CurLevelConfigData->tileProperties[static_cast<size_t>(id)] : nullptr;
}

void GameController::UpdateRemindDurationInStage() {
    // The time counts in animation state 1 alone. ClearLevelData sets 0, which stops it.
    if (!IsLevelMode() || tileAnimationState != 1 || IsLevelSuccess()) return;
    remainDurationInStage += Clock::FrameTime();
}

void GameController::FullResetWithLevelMode() { ToTitle(); }

bool GameController::IsMoveable(const TileMap& map, int x, int y) {
    constexpr std::array<Cell, 4> WAYS{{{0, 1}, {0, -1}, {-1, 0}, {1, 0}}};
    // One matching neighbour is enough. HasCell comes first, so that IsTileType isn't asked about
    // places off the map.
    return std::ranges::any_of(
        WAYS, [&](Cell way) { return map.HasCell(x + way.x, y + way.y) && IsTileType(map, x + way.x, y + way.y); });
}
