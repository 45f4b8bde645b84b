#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/themes/ThemeController.h"
#include "game/records/PlayerState.h"
#include "game/rules/tuning/DebugOptions.h"
#include "game/session/GameController.h"

namespace {

MoveDirection Opposite(MoveDirection direction) {
    switch (direction) {
        case MoveDirection::UP: return MoveDirection::DOWN;
        case MoveDirection::DOWN: return MoveDirection::UP;
        case MoveDirection::LEFT: return MoveDirection::RIGHT;
        default: return MoveDirection::LEFT;
    }
}

}  // namespace

// Executes a swipe. If nothing moves, checks whether the board is stuck.
void GameController::Move(MoveDirection direction) {
    MoveState = 1;
    if (IsLevelMode()) OnStageSwipe();
    b_played = true;
    if (IsRefused(direction)) return;

    const bool isReversed = !DebugOptions::b_stressTest && m_mode == GameMode::Survival && m_match->ReversesSwipes();
    if (isReversed) direction = Opposite(direction);

    m_mvArg.Init();
    b_isMoving = true;
    if (IsMultiplayer()) m_match->SnapshotBoard();
    const bool hasMoved = gc_tileMap.MoveTiles(direction, m_mvArg._moves, m_mvArg._movedCol, m_mvArg._movedRow);
    if (hasMoved) FinishMove(direction);
    b_isMoving = false;
    if (!hasMoved) return HandleBlockedMove(direction);
    if (std::exchange(b_isSaveDue, false)) SaveNow();
}

bool GameController::IsRefused(MoveDirection direction) const {
    const PlayerState* self = IsMultiplayer() ? m_match->Self() : nullptr;
    if (self && self->b_finished) return true;
    if (!AllowInput() || IsLevelSuccess() || gc_tileMap.f_timer > 0 || gc_power.b_openedSelection) return true;
    if (!IsTutorialRunning()) return false;
    return (i_tutorialStep == 1 && direction != MoveDirection::UP) ||
           (i_tutorialStep == 2 && direction != MoveDirection::RIGHT);
}

// Listeners rely on the order of these steps, because they read score, history and save in between. In a match the move
// is sent before anything that it triggers.
void GameController::FinishMove(MoveDirection direction) {
    LockInput(GameSettings::Instance().f_totalAnimationTime);
    AddTileAfterMove();
    m_match->AfterSlide(direction, m_mvArg);

    MoveEvent& move = NextMoveEvent().Init(direction, m_mvArg);
    RecordMerges(move);
    gc_stack.l_stack.Add().mov = move;
    gc_save.UpdateProgress();
    gc_save.b_pendingSave = true;
    StepTutorial();

    OnMove(move);
    gc_tileMap.m_host->ReportMerges(move);
    m_match->AfterMove(m_mvArg);
}

void GameController::LockInput(float seconds) {
    // Rounded to the nearest frame, so that the number of moves per hour is exact.
    const float interval = std::max(DebugOptions::f_stressTestInputInterval - Clock::FrameTime() / 2, 0.0f);
    gc_tileMap.f_timer = DebugOptions::b_stressTest ? interval : seconds;
}

MoveEvent& GameController::NextMoveEvent() {
    MoveEvent& move = pool_mv[pool_mv_index];
    pool_mv_index = (pool_mv_index + 1) % pool_mv.size();
    return move;
}

void GameController::RecordMerges(MoveEvent& move) {
    if (m_mode != GameMode::Normal && m_mode != GameMode::Level) return;
    PlayerData& data = PlayerData::Instance();
    for (const MoveEventInfo& info : move.l_moves) {
        if (!info.IsMerge() || info.toLevel <= 0) continue;  // ignore stones
        // The highest level isn't recorded in stages.
        if (IsSingleMode() && info.toLevel > data.GetCurrentHighestLevel(ThemeController::s_theme)) {
            data.SetCurrentHighestLevel(info.toLevel, ThemeController::s_theme);
            move.b_new = true;
            OnNewHighestLevel(info.toLevel);
        }
        data.AddMerged(info.toLevel);
    }
}

// A player's first game continues after the second swipe of the lesson; a repeated lesson ends.
void GameController::StepTutorial() {
    if (!IsTutorialRunning()) return;
    if (i_tutorialStep == 1) {
        i_tutorialStep = 2;
        return;
    }
    b_tutorial = b_lessonOnly;
    if (!b_tutorial) gc_save.SetPlayingSP(true);  // the next start of the program continues this game
    if (!std::exchange(PlayerData::Instance().b_showedTutorial, true)) PlayerData::SaveAndWrite();
}

void GameController::HandleBlockedMove(MoveDirection direction) {
    const bool isStuck = gc_tileMap.IsGameOver(gc_tileMap.self_tileMap);
    if (isStuck && (b_alwaysRetry || DebugOptions::IsAlwaysRetrying())) return d_Retry();
    if (!isStuck || IsMultiplayer()) return OnDidNotMove(direction);

    SaveNow();
    ChangeState(GameState::AskForContinue);
    OnAskForContinue();
}

// --- New tiles

void GameController::AddTileAfterMove() {
    if (IsTutorialRunning()) {
        gc_tileMap.AddTile(gc_tileMap.self_tileMap, gc_tileMap.d_self_tileInstances, 1, 0, 1, m_mvArg._creates);
    } else if (IsMultiplayer()) {
        m_match->AddTile(m_mvArg._creates);
    } else {
        AddRandomEmptyTile(m_mvArg);
    }
}

void GameController::AddRandomEmptyTile(MoveArg& mvArg) {
    gc_tileMap.AddRandomEmptyTile(GetRandomTileId(BaseTileLvl()), mvArg._creates);
}

int GameController::BaseTileLvl() const {
    return IsLevelMode() && CurLevelConfigData ? CurLevelConfigData->RandomBaseTileLevel : 2;
}

// With a ratio of 0 all new tiles of a stage have the same level.
int GameController::GetRandomTileId(int baselvl) {
    const bool isStage = IsLevelMode() && CurLevelConfigData;
    const float ratio = isStage ? CurLevelConfigData->BaseHighRatio : GameSettings::Instance().f_genLvl2Chance;
    if (isStage && ratio <= 0) return baselvl;
    const bool isHigh = Random::Shared().Value() < ratio;
    return isHigh ? baselvl : std::max(1, baselvl - 1);
}

// --- For developers: clears a stuck board and halves the score
void GameController::d_Retry() {
    std::vector<Cell> cells;
    for (const std::vector<Tile>& column : gc_tileMap.self_tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            if (!tile.b_empty()) cells.push_back(tile.Position());
        }
    }
    Remove(cells);
    CreateEvent event;
    AddFirstTiles(event.l_creates);
    gc_score.score /= 2;
    OnCreate(event);
}
