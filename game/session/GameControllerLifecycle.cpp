/*
 * Starts, resumes and ends games, and passes matches on to m_match. Play prepares the session,
 * then either Resume applies stored progress or StartNew fills a new board, and the result is
 * saved at once. The flag set by SetPlayingSP decides whether Begin continues a game at the next
 * start of the program, so each way of leaving a solo game clears it. PublishLog has to run before
 * the progress is reset, and most exits end in ToTitle.
 */
#include "engine/base/Log.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/session/GameController.h"
#include "game/session/milestones/KeshGameAchievementController.h"

// --- Start

void GameController::Begin() {
    // Runs only in the Init state, so a second call does nothing. FullReset returns to that state
    // on purpose to run it again.
    if (m_state != GameState::Init) return;
    PendingPrizes::GiveAll();  // prizes of wheels that were interrupted
    // A save alone isn't enough: a game left through SaveAndQuitSolo has one, but its flag is
    // cleared, so the program opens on the title. The same happens if the save can't be loaded.
    if (gc_save.b_hasSave() && gc_save.b_wasPlayingSP()) {
        if (const std::optional<Progress> stored = gc_save.Load()) {
            Play(false, &*stored);
            VantorController::SetCurtGameScene("1");
            VantorController::ReportBeginGame("1", "5");
            return;
        }
    }
    ChangeState(GameState::Start);
}

void GameController::Play(bool tutorial) {
    ClearLevelData(true);
    // A lesson ignores the saved game. The loaded progress lives in this method, and the pointer
    // to it is used only during the call below.
    const std::optional<Progress> stored = tutorial ? std::nullopt : gc_save.Load();
    Play(tutorial, stored ? &*stored : nullptr);
}

void GameController::PlayTutorial() {
    Play(true);
    // Set after Play, which clears it. It makes StepTutorial keep the lesson a lesson instead of
    // turning it into a normal game.
    b_lessonOnly = true;
}

void GameController::Play(bool tutorial, const Progress* progress) {
    Init();
    gc_time.EndMatch();
    b_tutorial = tutorial;
    b_lessonOnly = false;
    m_mode = GameMode::Normal;
    // A lesson isn't continued at the next start. StepTutorial sets the flag when the lesson turns
    // into the player's first game.
    if (!tutorial) gc_save.SetPlayingSP(true);

    UpdateGemAdditional(false);
    TileAnimationProcessing = false;
    ChangeState(GameState::Playing);
    if (progress && !tutorial)
        Resume(*progress);
    else
        StartNew();
    SaveNow();  // saves the first board before the first move
}

void GameController::StartNew() {
    gc_save.progress = {};  // resets everything of the previous game
    gc_KeshAchi = {};
    const int side = PlayerData::Instance().b_isTrial5_5 ? 5 : MapSize();
    gc_tileMap.SetSize(side, side);
    gc_tileMap.m_host->SetShadow(side);

    CreateEvent event;
    if (IsTutorialRunning()) {
        i_tutorialStep = 1;
        // These cells fit the two swipes that IsRefused allows. On a 4 by 4 board, the swipe up
        // takes (2, 2) to (2, 3), beside (1, 3), and the swipe to the right can then merge the
        // two.
        for (const Cell cell : {Cell{2, 2}, Cell{1, 3}}) {
            gc_tileMap.AddTile(gc_tileMap.self_tileMap, gc_tileMap.d_self_tileInstances, cell.x, cell.y, 1,
                               event.l_creates);
        }
    } else {
        AddFirstTiles(event.l_creates);
    }
    if (KeshShopBuildingController::Instance) KeshShopBuildingController::Instance->CalCellDatas();
    // Listeners hear of the new game before they get its first tiles.
    OnGameStart_New();
    OnCreate(event);
}

void GameController::Resume(const Progress& progress) {
    // Applied first, because the size of the shadow is read from the restored board and not from
    // MapSize.
    gc_save.Apply(progress);
    gc_tileMap.m_host->SetShadow(gc_tileMap.self_tileMap.size_x);
    OnGameStart_LoadFromProgress(progress);
}

void GameController::ReStartGameWithTrial() {
    OnStartTrial();
    gc_tileMap.m_host->RestartView();
}

// --- A stuck board

void GameController::ResumeFromGameOver() { ChangeState(GameState::Playing); }

void GameController::UsedContinue() {
    gc_continue.b_used = true;
    SaveNow();
}

// Calls next once the milestone draw is closed, or immediately if there is none to show. An empty
// next is allowed.
void GameController::CheckAchievementOnGameOver(std::function<void()> next) {
    if (KeshGameAchievementController::CanDraw()) {
        KeshGameAchievementController::OnCloseUI = std::move(next);
        OnMilestoneDraw();
    } else if (next) {
        next();
    }
}

void GameController::Finish() {
    // Has to come before the reset, as it updates the progress again.
    PublishLog();
    gc_save.ResetProgress();
    PlayerData& data = PlayerData::Instance();
    ++data.i_completedGames;
    ++data.i_completedGamesThisVersion;
    data.b_playedOnce = true;
    gc_save.SetPlayingSP(false);
    // The finished game is counted and its save removed before listeners hear of the end, so
    // closing the program on the result screen doesn't bring the game back.
    PlayerData::SaveAndWrite();
    ChangeState(GameState::GameOver);
    OnGameOver();
    AnalyticsController::LogEvent(GameUtils::FormatScoreForReport(gc_score.score));
    VantorController::ReportAchievementScore(gc_score.score, "1");
}

// --- End, see the table in GameController.h

void GameController::ToTitle() {
    ChangeState(GameState::Start);
    Init();
}

void GameController::Quit(bool setAsPlayed) {
    PublishLog();
    OnQuit();
    if (IsLevelMode()) Log::Error("session: a stage is left by its own way");
    // A solo game is dropped together with its save; a match is forfeited and m_match takes care
    // of the rest.
    if (IsSingleMode())
        Reset(setAsPlayed);
    else
        m_match->Forfeit();
}

void GameController::Reset(bool setAsPlayed) {
    gc_save.ResetProgress();
    gc_save.SetPlayingSP(false);
    if (setAsPlayed) PlayerData::Instance().b_playedOnce = true;
    PlayerData::SaveAndWrite();
    ToTitle();
}

// A stage only returns to the title, and switchMapPure leaves the running game as it is. Otherwise
// the save is dropped and the start of the program is run again.
void GameController::FullReset(bool switchMapPure) {
    if (IsLevelMode()) return ToTitle();
    if (switchMapPure) return;
    Reset(true);
    // Begin returns at once in any other state, and Reset has just left the session on the title.
    // As the flag is cleared too, Begin finds nothing to continue and ends on the title again.
    m_state = GameState::Init;
    Begin();
}

void GameController::SaveAndQuitSolo() {
    PublishLog();
    OnQuit();
    if (IsLevelMode()) {
        ClearLevelData(true);
        m_mode = GameMode::Normal;
    } else {
        // PublishLog has already updated the progress, so it is only written here. The save stays
        // for Play to load, while the cleared flag keeps Begin from continuing it unasked.
        gc_save.Save(false);
        gc_save.SetPlayingSP(false);
        PlayerData::SaveAndWrite();
        b_tutorial = false;
    }
    ToTitle();
}

// Leaves the lesson without storing its board or publishing statistics.
void GameController::QuitTutorial() {
    OnQuit();
    b_tutorial = false;
    gc_save.SetPlayingSP(false);
    PlayerData::SaveAndWrite();
    ToTitle();
}

void GameController::ResetGameByTheme(const std::string& theme) {
    ThemeController::s_themeLevelMode.clear();
    ThemeController::ConfirmSwitchMap(theme, false);
}

// --- Statistics of a game

namespace {

void LogToolUse(const char* tool, int uses) {
    // The first match wins, so "<=3" stands for 2 or 3 uses and "<=5" for 4 or 5. Four uses of
    // remove are logged as item_remove_<=5.
    const char* bucket = uses == 0 ? "0" : uses <= 1 ? "1" : uses <= 3 ? "<=3" : uses <= 5 ? "<=5" : ">5";
    AnalyticsController::LogEvent(fmt::format("item_{}_{}", tool, bucket));
}

void LogBoughtBuilding(const BuildShopCellData& cell) {
    if (cell.buyCount() < 1) return;
    const char* event = cell.IC_AD ? "sp_buildingShop_buy_by_ads" : "sp_buildingShop_buy_by_gem";
    FlurryController::LogEvent(event, std::to_string(cell.IC_level), std::to_string(cell.buyCount()));
    DebugLog::Log("-->>{0},level:{1},count:{2}", event, cell.IC_level, cell.buyCount());
}

}  // namespace

void GameController::PublishLog() {
    gc_save.UpdateProgress();
    // Paid and free uses are added up: 1 paid and 2 free give 3 and fall into "<=3".
    LogToolUse("rewind", gc_power.i_used_rewind + gc_power.i_used_rewind_free);
    LogToolUse("remove", gc_power.i_used_remove + gc_power.i_used_remove_free);
    LogToolUse("renew", gc_power.i_used_remove2 + gc_power.i_used_remove2_free);
    LogToolUse("upgrade", gc_power.i_used_upgrade + gc_power.i_used_upgrade_free);
    AnalyticsController::LogEvent(fmt::format("finish_lvl_{}", gc_score.i_highestLvl));

    const auto& buyBuildings = PlayerData::Instance().cellDatas_BuildShop;
    // Without the list only the building events are left out; the tool and level events have
    // already been sent.
    if (!buyBuildings) return DebugLog::LogError("buyBuildings is null");
    for (const BuildShopCellData& cell : *buyBuildings) LogBoughtBuilding(cell);
}

// --- Matches

void GameController::StartMultiplayer() { Init(); }

void GameController::Start_Survival(double time, const std::string& /*id*/) {
    // The id isn't used: the room comes from m_match. Start and restart differ only in the flag
    // passed on.
    Play_Survival(time, {}, false, m_match->Room());
}

void GameController::Restart_Survival(double time, const std::string& /*id*/) {
    Play_Survival(time, {}, true, m_match->Room());
}

void GameController::Play_Survival(double time, const std::string& /*id*/, bool restart, const std::string& roomID) {
    m_match->Play(time, restart, roomID);
}

void GameController::Rejoin_Survival(const std::string& roomID, const NetMessage_SRV_REJOIN& msg) {
    m_match->Rejoin(roomID, msg);
}

void GameController::FinishMultiplayer() {
    SaveNow();
    ChangeState(GameState::GameOver_MP);
}

void GameController::ResetMultiplayer() {
    // Drops the stored match, whereas LeaveMultiplayer goes to the title without touching it.
    gc_save.ResetMPProgress();
    PlayerData::SaveAndWrite();
    ToTitle();
}

void GameController::LeaveMultiplayer() { ToTitle(); }

void GameController::SuspendMultiplayer() {
    // Ends in Paused instead of Start, so the session is cleared without going to the title.
    ChangeState(GameState::Paused);
    Init();
}
