/*
 * Applies tools to the board, takes back the last step and saves the session. The tile map fills
 * an event with what it changed, and that event goes both to the listeners and to gc_stack, from
 * which Reverse takes it again. Apart from Reverse, the commands don't check the state of the
 * game, so callers have to. SaveNow writes at once, while moves and rotations only mark a save as
 * pending for SaveIfPending.
 */
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/VantorController.h"
#include "game/session/GameController.h"

// Each command changes the board, raises its event, adds the change to the undo history, saves, and resumes a game that
// was waiting for a continue.

void GameController::Create(int x, int y, int level) {
    CreateEvent event;
    gc_tileMap.AddTile(gc_tileMap.self_tileMap, gc_tileMap.d_self_tileInstances, x, y, level, event.l_creates);
    gc_stack.l_stack.Add().cre = event;
    OnCreate(event);
    SaveAndResume();
}

void GameController::Remove(const std::vector<Cell>& cells) {
    RemoveEvent event;
    gc_tileMap.RemoveTiles(cells, event.l_removes);
    OnRemove(event);
    gc_stack.l_stack.Add().rmv = event;
    SaveAndResume();
}

void GameController::Upgrade(int x, int y, int specificLvl) {
    UpgradeEvent event;
    gc_tileMap.UpgradeTile(x, y, event.l_upgrades, specificLvl);
    OnUpgrade(event);
    gc_stack.l_stack.Add().upg = event;
    SaveNow();
    // The report comes between saving and resuming, which is why SaveAndResume isn't used here.
    VantorController::ReportStateTools("4");
    ResumeFromContinue();
}

void GameController::Swap(Cell a, Cell b) {
    SwapEvent event;
    gc_tileMap.SwapTiles(a.x, a.y, b.x, b.y, event.l_swaps);
    OnSwap(event);
    gc_stack.l_stack.Add().swp = event;
    SaveAndResume();
}

void GameController::Shuffle() {
    ShuffleEvent event;
    gc_tileMap.ShuffleTiles(event.l_moves);
    OnShuffle(event);
    // While this timer runs, IsRefused turns swipes away and CanReverse returns false.
    gc_tileMap.f_timer = GameSettings::Instance().f_totalAnimationTime_shuffle;
    gc_stack.l_stack.Add().shf = event;
    SaveAndResume();
}

void GameController::ShuffleInOrder() {
    ShuffleEvent event;
    gc_tileMap.ShuffleTilesInOrder(event.l_moves);
    // Unlike Shuffle, this can't be undone: the history is emptied and gets no new entry.
    gc_stack.Init();
    OnShuffleInOrder(event);
    gc_tileMap.f_timer = GameSettings::Instance().f_totalAnimationTime_shuffle;
    SaveAndResume();
}

// Recorded as a move, so undo treats it like a swipe. It doesn't resume a game that waits for a
// continue.
void GameController::Rotate(bool AC) {
    gc_tileMap.RotateTiles(AC);
    const MoveEvent& move = NextMoveEvent().InitRotate(!AC, m_mvArg.Init());
    LockInput(GameSettings::Instance().f_totalAnimationTime);
    gc_stack.l_stack.Add().mov = move;
    gc_save.UpdateProgress();
    gc_save.b_pendingSave = true;
    OnMove(move);
}

// --- Undo

bool GameController::CanReverse() const {
    const bool isOn =
        m_state == GameState::Playing || m_state == GameState::Paused || m_state == GameState::AskForContinue;
    return isOn && gc_tileMap.f_timer <= 0 && !gc_stack.l_stack.IsEmpty();
}

void GameController::Reverse() {
    if (!CanReverse()) return;
    // The board is restored first; the host and the listeners then get the entries that were taken
    // back.
    const std::vector<EventStack> undone = gc_stack.Reverse(1);
    for (const EventStack& entry : undone) gc_tileMap.m_host->HandleReverseEvent(entry);
    OnReverse(undone);
    gc_tileMap.f_timer = GameSettings::Instance().f_totalAnimationTime_reverse;
    SaveNow();
    VantorController::ReportStateTools("1");
    ResumeFromContinue();
}

// --- Saving

// On the title the session's board is empty: it must not replace the saved game.
void GameController::SaveNow() {
    // In a stage the board isn't stored, but the player's data is still written below.
    if (IsPlaying() && !IsLevelMode()) {
        gc_save.UpdateProgress();
        gc_save.Save(false);
    }
    PlayerData::SaveAndWrite();
}

void GameController::SaveIfPending() {
    if (!gc_save.b_pendingSave || !IsPlaying() || IsLevelMode()) return;
    // The progress isn't updated here, because the move or rotation that set the flag has already
    // done it.
    gc_save.Save(false);
    PlayerData::SaveAndWrite();
}

void GameController::ForceSave() {
    // A listener can ask for a save in the middle of a move. Move then makes it up once all steps
    // are done.
    if (b_isMoving)
        b_isSaveDue = true;
    else
        SaveNow();
}

void GameController::SaveAndResume() {
    SaveNow();
    ResumeFromContinue();
}

void GameController::ResumeFromContinue() {
    // A paused game stays paused.
    if (m_state == GameState::AskForContinue) ChangeState(GameState::Playing);
}
