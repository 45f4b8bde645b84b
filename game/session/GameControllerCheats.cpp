// Debug commands that bring the game into interesting states, using its normal operations, and save them. Called by
// name from the driver and the debug pages.

#include "game/session/GameController.h"

#ifdef BUILD_DEVELOPMENT

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/model/world/CountryBuildingData.h"
#include "game/records/Chars.h"

namespace {

// One below the last stage that debug_unlock_Any can open, because debug_unlock1tox adds one: a
// request for 500 is cut to 208 and opens stages 1 to 209, as far as LevelMaxCount allows.
constexpr int MAX_UNLOCKED_LEVELS = 208;  // debug_unlock_Any

// Columns from the left, each from the bottom; 0 is an empty cell.
constexpr int TOWN_LEVELS[4][4] = {{1, 5, 2, 4}, {0, 0, 3, 7}, {6, 2, 1, 3}, {1, 15, 2, 4}};
// TOWN_LEVEL has to equal the highest number in TOWN_LEVELS, here the 15 in the last column. d_15
// stores it as it stands and doesn't look for the maximum, so change both together.
constexpr int TOWN_SCORE = 83950, TOWN_LEVEL = 15;

// Copies the text stored under a preference key into a file in the preferences folder. The callers
// check that the key exists first.
void WriteFile(const std::string& key, const std::string& name) {
    const std::error_code error = Files::Replace(Preferences::Folder() / name, Preferences::Text(key));
    Ensure(!error, "cheats: '{}' can't be written: {}", name, error.message());
}

}  // namespace

// --- the player's inventory

void GameController::UnlockAllChars() {
    PlayerData& player = PlayerData::Instance();
    for (const char* id : Chars::ids) {
        // Chars that are already unlocked are skipped, so the command can be repeated. The data is
        // written once, after the loop.
        if (player.IsCharLocked(id)) player.UnlockChar(id);
    }
    PlayerData::SaveAndWrite();
}

// Opens all stages, then unlocks the first buildings of each country and calls CheatTiming on
// them.
void GameController::CheatTime() {
    constexpr int UNLOCKED_BUILDINGS = 4;  // per country
    UnLockAllLevels();
    CountryBuildDataBuilder::RemapCheatDic();
    for (const char* country : GameSettings::themes) {
        CountryInfo* info = PlayerData::Instance().countryBuildingData->GetCountryInfo(country);
        // The test of info is part of the loop condition, so a country without data is passed
        // over. A country with 2 buildings stops at 2 instead of 4.
        for (size_t i = 0; info && i < std::min(info->buildingInfo.size(), size_t(UNLOCKED_BUILDINGS)); ++i) {
            info->buildingInfo[i].SetIsBuildLock(false);
            info->buildingInfo[i].CheatTiming();
        }
    }
    PlayerData::SaveAndWrite();
}

// --- stages

void GameController::d_unlockStages(int last) {
    // Stage ids start at 1 and the range is cut at LevelMaxCount, so callers may pass too large a
    // number. With 0 or less no stage changes, but the level data is still saved.
    for (int id = 1; id <= std::min(last, LevelModeProcess::LevelMaxCount); ++id) {
        UnlockLevel(id);
        // A stage may have no record even after UnlockLevel. Where there is one, the stage counts
        // as finished too, including the last one of the range.
        if (LevelDataRecord* record = levelModeProcess.Find(id)) record->finish = true;
    }
    gc_save.SaveLevelData();
}

void GameController::UnLockAllLevels() { d_unlockStages(LevelModeProcess::LevelMaxCount); }
// Goes one stage further than x: 9 opens stages 1 to 10. The limit is applied before adding 1, so
// that a huge x can't overflow; d_unlockStages then cuts off the one that may be too many.
void GameController::debug_unlock1tox(int x) { d_unlockStages(std::min(x, LevelModeProcess::LevelMaxCount) + 1); }
void GameController::debug_unlock_Any(int levels) { debug_unlock1tox(std::min(levels, MAX_UNLOCKED_LEVELS)); }
void GameController::UnLock9Levels() { d_unlockStages(9); }

// --- the current game

bool GameController::d_hasBoard(const char* command) const {
    // A game that waits for a continue still has its board, so it counts as being played. The
    // state alone isn't enough: the tiles must exist as well, because the commands access them
    // directly.
    const bool isOn =
        m_state == GameState::Playing || m_state == GameState::Paused || m_state == GameState::AskForContinue;
    if (isOn && !gc_tileMap.self_tileMap.ll_tiles.empty()) return true;
    Log::Info("cheats: {} needs a game that is being played", command);
    return false;
}

// Shows a board that was edited directly, by raising the events of a resumed game instead of those
// of a move.
void GameController::d_showBoard() {
    // The undo entries describe changes to the board before the edit and no longer fit it.
    gc_stack.Init();
    if (m_mode == GameMode::Survival) return OnGameStart_Rejoin();
    // The progress is taken from the edited board first, because listeners receive it in the next
    // call.
    gc_save.UpdateProgress();
    OnGameStart_LoadFromProgress(gc_save.progress);
    gc_tileMap.m_host->RestartView();
}

void GameController::d_setLevels(int lowest, int highest) {
    if (!d_hasBoard("a level for all tiles")) return;
    const TileInstances& tiles = gc_tileMap.d_self_tileInstances;
    for (const std::string& id : tiles.IDs()) {
        // The ids and their cells come from the tile instances, but the level is changed in the
        // tile map. The upper bound is passed as exclusive: levels 1 to 3 are requested as 1 and
        // 4.
        gc_tileMap.self_tileMap.GetTile(*tiles.Find(id)).level = Random::Effects().Int(lowest, highest + 1);
    }
    d_showBoard();
    SaveAndResume();
}

// Replaces the whole board with the one in TOWN_LEVELS, together with a score and a highest level
// to go with it. Stages are refused.
void GameController::d_15() {
    if (!d_hasBoard("d_15")) return;
    if (IsLevelMode()) return Log::Info("cheats: d_15 is for games outside stages");
    TileMap& board = gc_tileMap.self_tileMap;
    TileInstances& tiles = gc_tileMap.d_self_tileInstances;
    for (const std::string& id : tiles.IDs()) GC::GC_TileMap::RemoveTileInstance(board, tiles, id);
    for (int x = 0; x < 4; ++x) {
        for (int y = 0; y < 4; ++y) {
            // The first index is the column and the second the row from the bottom. Column 1 is
            // {0, 0, 3, 7}, so it gets level 3 at (1, 2) and level 7 at (1, 3), and its two lower
            // cells stay empty.
            if (TOWN_LEVELS[x][y] > 0) GC::GC_TileMap::AddTileInstance(board, tiles, {x, y}, TOWN_LEVELS[x][y]);
        }
    }
    // The tiles were placed without any merges, so the score is set by hand. This has to come
    // before d_showBoard, which updates the progress and passes it to listeners.
    gc_score.score = TOWN_SCORE;
    gc_score.i_highestLvl = TOWN_LEVEL;
    PlayerData::Instance().RaiseHighScore(TOWN_SCORE);
    d_showBoard();
    SaveAndResume();
}

// Resets the saved progress but not the running game: the board stays, and the next SaveNow
// outside a stage stores it again.
void GameController::d_clear() {
    gc_save.ResetProgress();
    PlayerData::SaveAndWrite();
}

void GameController::d_shuffle() {
    constexpr double SHUFFLE_DELAY = 2;
    CallLater("d_shuffle", SHUFFLE_DELAY, [this] {
        // The check is made when the delay is over, not when the command is called, because the
        // game can end in between.
        if (d_hasBoard("d_shuffle")) Shuffle();
    });
}

void GameController::d_gameover() {
    // d_hasBoard also accepts a game that already waits for a continue, so that state is excluded
    // here; otherwise the question would be raised twice. The steps below are those of
    // HandleBlockedMove for a stuck board.
    if (!d_hasBoard("d_gameover") || m_state == GameState::AskForContinue) return;
    SaveNow();
    ChangeState(GameState::AskForContinue);
    OnAskForContinue();
}

// --- matches

void GameController::d_FinishAll() { Match().d_Finish(false); }
void GameController::d_FinishAI() { Match().d_Finish(true); }

void GameController::d_gh() {
    if (Preferences::Has("ghost_data")) WriteFile("ghost_data", "ghost_data.txt");
    // The numbering has to be without gaps, as the loop ends at the first missing key: with 0, 1
    // and 3 stored, only 0 and 1 are written.
    for (int n = 0; Preferences::Has(fmt::format("ghost_data_{}", n)); ++n) {
        WriteFile(fmt::format("ghost_data_{}", n), fmt::format("ghost_data_{}.txt", n));
    }
}

// --- registration

void GameController::BindCheats(Binder& binder) {
    // The string is the name by which a command is called, so it has to stay the same when its
    // method is renamed.
    binder.Method("UnlockAllChars", this, &GameController::UnlockAllChars);
    binder.Method("d_clear", this, &GameController::d_clear);
    binder.Method("UnLockAllLevels", this, &GameController::UnLockAllLevels);
    binder.Method("debug_unlock1tox", this, &GameController::debug_unlock1tox);
    binder.Method("debug_unlock_Any", this, &GameController::debug_unlock_Any);
    binder.Method("UnLock9Levels", this, &GameController::UnLock9Levels);
    binder.Method("UnLock1_4Levels", this, &GameController::UnLock1_4Levels);
    binder.Method("UnLock1_9Levels", this, &GameController::UnLock1_9Levels);
    binder.Method("debug_unlock1_29", this, &GameController::debug_unlock1_29);
    binder.Method("debug_unlock1_39", this, &GameController::debug_unlock1_39);
    binder.Method("debug_unlock1_49", this, &GameController::debug_unlock1_49);
    binder.Method("debug_unlock1_59", this, &GameController::debug_unlock1_59);
    binder.Method("debug_unlock1_69", this, &GameController::debug_unlock1_69);
    binder.Method("debug_unlock1_79", this, &GameController::debug_unlock1_79);
    binder.Method("debug_unlock1_89", this, &GameController::debug_unlock1_89);
    binder.Method("debug_unlock1_99", this, &GameController::debug_unlock1_99);
    binder.Method("debug_unlock1_119", this, &GameController::debug_unlock1_119);
    binder.Method("debug_unlock1_209", this, &GameController::debug_unlock1_209);
    binder.Method("debug_unlock1_360", this, &GameController::debug_unlock1_360);
    binder.Method("d_shuffle", this, &GameController::d_shuffle);
    binder.Method("d_rewind", this, &GameController::d_rewind);
    binder.Method("d_gameover", this, &GameController::d_gameover);
    binder.Method("CheatTime", this, &GameController::CheatTime);
    binder.Method("d_12", this, &GameController::d_12);
    binder.Method("d_16", this, &GameController::d_16);
    binder.Method("d_50", this, &GameController::d_50);
    binder.Method("d_5_5_trail", this, &GameController::d_5_5_trail);
    binder.Method("d_15", this, &GameController::d_15);
    binder.Method("d_gh", this, &GameController::d_gh);
    binder.Method("d_FinishAll", this, &GameController::d_FinishAll);
    binder.Method("d_FinishAI", this, &GameController::d_FinishAI);
}

#endif
