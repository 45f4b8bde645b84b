/*
 * Runs the stage mode of a session: it finds a stage's configuration, builds the board from it and
 * keeps the player's results. LoadLevelData must succeed before Play_Level, which resets the
 * session, places the tiles, hands the goals to KeshLevelAimsController and counts the play. From
 * then on that controller decides whether the stage is won, while FinishLevel and
 * UpdateLevelProcess write to the record of LevelId. The methods share CurLevelConfigData, which
 * ClearLevelData(true) empties.
 */
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/model/player/PlayerData.h"
#include "game/rules/LevelDataReader.h"
#include "game/session/GameController.h"
#include "game/session/KeshLevelAimsController.h"

// --- loading

namespace {

// Prefers a valid stage from the downloaded configuration.
std::optional<LevelConfigData> FindLevel(int levelId) {
    // Passes an empty result through unchanged, so Ensure reports only stages that were read but
    // can't be played, not those that are absent.
    const auto playable = [levelId](std::optional<LevelConfigData> data) -> std::optional<LevelConfigData> {
        if (!data || Ensure(data->IsPlayable(), "stages: {} can't be played as it is written", levelId)) return data;
        return std::nullopt;
    };
    // A served stage that can't be read or played doesn't end the search: it falls through to
    // LevelDataReader::Load.
    if (const auto* served = RulesSession::cloudLevelsConfig.Retrieve(levelId)) {
        if (auto data = playable(LevelDataReader::ParseLevelData(served->data))) return data;
    }
    return playable(LevelDataReader::Load(levelId));
}

}  // namespace

bool GameController::LoadLevelData(int levelId) {
    // Both members are replaced even on failure, so after false the previous stage is gone too.
    LevelId = levelId;
    CurLevelConfigData = FindLevel(levelId);
    if (!Ensure(CurLevelConfigData, "stages: stage {} not found", levelId)) return false;
    // Without frozen cells, this goal would start as open and stay so until a merge or an undo
    // counted the ice again.
    if (CurLevelConfigData->CountFrozen() == 0) CurLevelConfigData->target.clearFreezeCount = false;
    return true;
}

std::string GameController::LevelMapId() const { return CurLevelConfigData ? CurLevelConfigData->mapid : ""; }

// The result points into CurLevelConfigData, so it must not be kept beyond the next load or
// clearing of a stage.
const LevelRestrict* GameController::Restricts() const {
    return CurLevelConfigData && CurLevelConfigData->restricts ? &*CurLevelConfigData->restricts : nullptr;
}

// An id is the index of a cell, x * SIDE + y as in CreateLevelData. The result is null without a
// stage and for ids outside the list.
std::shared_ptr<TileProperty> GameController::GetTileProperty(int id) const {
    const bool isThere = CurLevelConfigData && id >= 0 && id < int(CurLevelConfigData->tileProperties.size());
    return isThere ? CurLevelConfigData->tileProperties[static_cast<size_t>(id)] : nullptr;
}

bool GameController::IsMoveable(const TileMap& map, int x, int y) {
    constexpr std::array<Cell, 4> NEIGHBOUR_OFFSETS{{{0, 1}, {0, -1}, {-1, 0}, {1, 0}}};
    return std::ranges::any_of(NEIGHBOUR_OFFSETS, [&](Cell way) {
        // HasCell comes first because a cell at the border has neighbours outside the map.
        return map.HasCell(x + way.x, y + way.y) && IsTileType(map, x + way.x, y + way.y);
    });
}

// --- start

void GameController::Play_Level() {
    if (!Ensure(CurLevelConfigData, "stages: none is loaded")) return;
    Init();
    b_tutorial = false;
    remainDurationInStage = 0;
    gc_tileMap.m_host->PrepareStage();
    ChangeState(GameState::Playing);
    // The board needs its size before CreateLevelData puts tiles on it.
    gc_tileMap.SetSize(CurLevelConfigData->mapSize, CurLevelConfigData->mapSize);

    // Collects the new tiles while the board is filled; OnCreate gets them only after the play is
    // saved and OnGameStart_New has run.
    CreateEvent event;
    CreateLevelData(event.l_creates);
    UpdateLevelProcess(LEVEL_PROCESS_TYPE::PLAY_COUNT, 1);
    gc_save.SaveLevelData();  // a change of country creates a new session, which loads it
    OnGameStart_New();
    OnCreate(event);
}

void GameController::CreateLevelData(std::vector<CreateEventInfo>& creates) {
    constexpr int SIDE = LevelConfigData::SIDE;
    const auto& cells = CurLevelConfigData->tileProperties;
    // Cells are stored column by column: k = SIDE + 1 is the cell {1, 1}.
    for (int k = 0; k < SIDE * SIDE; ++k) {
        const TileProperty* cell = cells[static_cast<size_t>(k)].get();
        // The level of a pond isn't a tile, but selects its picture.
        const bool hasTile = cell && cell->level != 0 && cell->type != TileProperty::TILE_TYPE::UNFILLED;
        if (hasTile) gc_tileMap.AddTileWithLevelMode(*cell, {k / SIDE, k % SIDE}, creates);
    }
    // Overwrites the goals, counters and timer that the controller still holds from the stage
    // before.
    if (KeshLevelAimsController* aims = KeshLevelAimsController::Instance) aims->SetLevelData(*CurLevelConfigData);
}

// With restart set, the loaded stage is dropped and Play_Level needs a new LoadLevelData; without
// it, the same stage can be started again.
void GameController::ClearLevelData(bool restart) {
    if (restart) CurLevelConfigData.reset();
    gc_tileMap.m_host->DestroyLevelObjPool();
    tileAnimationState = 0;
    TileAnimationProcessing = false;
}

bool GameController::IsLevelSuccess() const {
    return IsLevelMode() && KeshLevelAimsController::Instance && KeshLevelAimsController::Instance->isSucceed();
}

// In stage mode, this holds during tile animations and also from the end of the stage until the
// state leaves Playing.
bool GameController::MaskAllUIEvent() const {
    return IsLevelMode() && (TileAnimationProcessing || (m_state == GameState::Playing && IsLevelSuccess()));
}

void GameController::UpdateRemindDurationInStage() {
    if (!IsLevelMode() || tileAnimationState != 1 || IsLevelSuccess()) return;
    remainDurationInStage += Clock::FrameTime();
}

// --- end

void GameController::FinishLevel() {
    // The finished mark and the next stage are both set before SaveLevelData, so they are saved
    // together.
    if (LevelDataRecord* record = CurrentRecord()) record->finish = true;
    UnlockLevel(LevelId + 1);
    gc_save.SaveLevelData();
    ForceSave();  // with the gems of the last merge
}

void GameController::QuitLevelMode() {
    PublishLog();
    OnQuit();
    ChangeState(GameState::Init);
}

void GameController::QuitStageMap() {
    PublishLog();
    b_tutorial = false;
    // The stage is dropped and the mode is back to Normal before Init runs.
    ClearLevelData(true);
    SetGameMode(GameMode::Normal);
    ChangeState(GameState::Stage);
    Init();
}

void GameController::FullResetWithLevelMode() { ToTitle(); }

// --- progress

void GameController::LoadStageProgress() {
    if (std::optional<LevelModeProcess> stored = gc_save.LoadLevelModeProcess()) {
        levelModeProcess = std::move(*stored);
        return;
    }
    // Without stored progress the player starts with stage 1 as the only record.
    levelModeProcess = {};
    UnlockLevel(1);
}

LevelDataRecord* GameController::CurrentRecord() {
    LevelDataRecord* record = levelModeProcess.Find(LevelId);
    Ensure(record, "stages: {} has no record", LevelId);
    return record;
}

void GameController::UpdateLevelProcess(LEVEL_PROCESS_TYPE type, int val) {
    LevelDataRecord* record = CurrentRecord();
    if (!record) return;
    switch (type) {
        // Keeps the best value: with 500 stored, 300 changes nothing. PLAY_COUNT ignores val and
        // adds one.
        case LEVEL_PROCESS_TYPE::HIGH_SCORE: record->highestScore = std::max(record->highestScore, val); break;
        case LEVEL_PROCESS_TYPE::STAR: record->star = std::max(record->star, val); break;
        case LEVEL_PROCESS_TYPE::PLAY_COUNT: ++record->playCount; break;
    }
}

int GameController::GetLevelData(LEVEL_PROCESS_TYPE type) {
    const LevelDataRecord* record = CurrentRecord();
    // -1 tells a missing record from a stored 0.
    if (!record) return -1;
    switch (type) {
        case LEVEL_PROCESS_TYPE::HIGH_SCORE: return record->highestScore;
        case LEVEL_PROCESS_TYPE::STAR: return record->star;
        default: return record->playCount;
    }
}
