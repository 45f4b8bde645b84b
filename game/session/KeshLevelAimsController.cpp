/*
 * Counts score, buildings and ice against the goals of a stage and ends it once. SetLevelData sets
 * the counters and fills achiveTargetBoolean; afterwards events for score changes, merges and
 * undos update both, and score changes and merges then check for success. OnFrame advances the
 * timer of a stage with a limit and calls Fail when no second is left. Either end empties
 * achiveTargetBoolean, after which further events and frames change nothing.
 */
#include "game/session/KeshLevelAimsController.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/model/sound/AudioSet.h"
#include "game/rules/BoardEvents.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(KeshLevelAimsController);

void KeshLevelAimsController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(timer);
    FIELD(localIceCount, {.readOnly = true});
    binder.Method("Fail", this, &KeshLevelAimsController::Fail);
    binder.Method("isSucceed", static_cast<const KeshLevelAimsController*>(this), &KeshLevelAimsController::isSucceed);
}

void KeshLevelAimsController::OnEnable() {
    Listen(GameController::OnScoreChange, &KeshLevelAimsController::AchiveScore);
    Listen(BoardEvents::OnStageMerge, &KeshLevelAimsController::AddShowBuildingTimes);
    Listen(BoardEvents::OnStageUndo, &KeshLevelAimsController::Rewind);
}

// --- start and end of a stage

void KeshLevelAimsController::SetLevelData(const LevelConfigData& lvData) {
    buildInfos = lvData.target.buildingTarget;
    buildAchiveCount.clear();
    // Runs parallel to buildInfos: the same index means the same goal.
    for (const auto& aim : buildInfos) buildAchiveCount.push_back(aim.count);
    // A stage that only asks for a score of 1000 starts as {false, true, true}.
    achiveTargetBoolean = {lvData.target.score < 1, buildInfos.empty(), !lvData.target.clearFreezeCount};
    localIceCount = lvData.CountFrozen();
    // Keeps the initial number as the total for Progress, while localIceCount falls.
    i_iceToBreak = lvData.target.clearFreezeCount ? localIceCount : 0;
    timer = 0;
}

void KeshLevelAimsController::SucceedIfComplete() {
    if (!achiveTargetBoolean || !achiveTargetBoolean->AreAllReached()) return;
    // Emptied before the event, so a listener that changes the score or calls Fail can't end the
    // stage a second time.
    achiveTargetBoolean.reset();
    OnSucceed();
}

void KeshLevelAimsController::Fail() {
    if (!achiveTargetBoolean) return;
    achiveTargetBoolean.reset();
    OnFail();
}

// --- the clock

bool KeshLevelAimsController::IsTicking() const {
    const GameController* session = GameController::Instance;
    const bool isPlayed = !CannotAchive() && session->TimeLimit() && session->MoveState != 0 && session->AllowInput();
    // Listeners are asked only when nothing else stops the clock.
    return isPlayed && !OnAskIfBoardIsCovered();
}

int KeshLevelAimsController::SecondsLeft() const {
    const GameController* session = GameController::Instance;
    // Must come before the use of Restricts, which can return null.
    if (!session || !session->TimeLimit()) return 0;
    // With a limit of 60 and a timer at 59.2, the remaining 0.8 counts as 1; 0 is reached only at
    // 60.
    return std::max(0, static_cast<int>(std::ceil(static_cast<float>(session->Restricts()->time) - timer)));
}

void KeshLevelAimsController::OnFrame() {
    if (!IsTicking()) return;
    timer += Clock::FrameTime();
    // IsTicking has already required a time limit, so 0 can only mean that the time is up.
    if (SecondsLeft() == 0) Fail();
}

// --- events of the board

bool KeshLevelAimsController::CannotAchive() const {
    const GameController* session = GameController::Instance;
    // The event handlers dereference the flags, the session and its stage without further checks,
    // so they must ask this first.
    return !achiveTargetBoolean || !session || !session->IsLevelMode() || !session->CurLevelConfigData;
}

void KeshLevelAimsController::AchiveScore() {
    if (CannotAchive()) return;
    const GameController& session = *GameController::Instance;
    if (session.gc_score.score < session.CurLevelConfigData->target.score) return;
    // The sound plays only when the goal is first reached, but OnScoreReached is sent again at
    // each later score change until the stage ends.
    if (!achiveTargetBoolean->achiveScore) AudioSet::playSFX("completed_stage_mission");
    achiveTargetBoolean->achiveScore = true;
    OnScoreReached();
    SucceedIfComplete();
}

size_t KeshLevelAimsController::FindAim(int buildLevel) const {
    const auto found = std::ranges::find(buildInfos, buildLevel, &LevelTarget::BuildingTargetInfo::buildinglvl);
    return static_cast<size_t>(found - buildInfos.begin());
}

bool KeshLevelAimsController::HasAllBuildings() const {
    return std::ranges::all_of(buildAchiveCount, [](int missing) { return missing <= 0; });
}

int KeshLevelAimsController::Missing(int buildLevel) const {
    const size_t aim = FindAim(buildLevel);
    // Surplus buildings make the counter negative, which callers see as 0.
    return aim < buildInfos.size() ? std::max(buildAchiveCount[aim], 0) : 0;
}

float KeshLevelAimsController::Progress() const {
    const GameController* session = GameController::Instance;
    if (!session || !session->CurLevelConfigData) return 0;
    float reached = 0;
    int goals = 0;
    // Adds the reached share of one goal: a target of 1000 with 750 missing adds 0.25. Goals with
    // a total below 1 are left out, so they don't distort the average.
    const auto add = [&](float missing, int total) {
        if (total < 1) return;
        reached += 1 - Maths::Clamp01(missing / static_cast<float>(total));
        ++goals;
    };
    const int score = session->CurLevelConfigData->target.score;
    add(static_cast<float>(score - session->gc_score.score), score);
    for (size_t i = 0; i < buildInfos.size(); ++i) {
        // A started building counts in part while one is still needed. With one of two level 8
        // buildings done and a level 7 on the board, 1 - 0.5 is missing of 2, which adds 0.75.
        const float begun = buildAchiveCount[i] > 0 ? PartBuilt(buildInfos[i].buildinglvl) : 0;
        add(static_cast<float>(buildAchiveCount[i]) - begun, buildInfos[i].count);
    }
    add(static_cast<float>(localIceCount), i_iceToBreak);
    return goals > 0 ? reached / static_cast<float>(goals) : 0;
}

// Each level takes two buildings of the previous one: a building of level 7 is half of one of level 8.
float KeshLevelAimsController::PartBuilt(int buildLevel) {
    int highest = 0;
    for (const std::vector<Tile>& column : GameController::Instance->gc_tileMap.self_tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.level < buildLevel && !tile.UnMoveableForever()) highest = std::max(highest, tile.level);
        }
    }
    // A level 5 building towards level 7 gives 2^-2 = 0.25. Since only lower levels are
    // considered, the exponent is at most -1.
    return highest > 0 ? std::ldexp(1.0f, highest - buildLevel) : 0;
}

// A merge into ice breaks it, but doesn't count as a new building.
void KeshLevelAimsController::AddShowBuildingTimes(int buildLevel, bool isFreeze, Vec3 worldFrom) {
    if (CannotAchive()) return;
    const size_t aim = FindAim(buildLevel);
    // The counter also falls below 0, but only needed buildings are announced: 1 to 0 sends
    // OnBuilding, 0 to -1 doesn't. Stopping at 0 would let the undo of a surplus building reopen
    // the goal.
    if (!isFreeze && aim < buildInfos.size() && --buildAchiveCount[aim] >= 0) OnBuilding(buildLevel, worldFrom);
    achiveTargetBoolean->achiveBuilding = HasAllBuildings();

    // Comparing the count before and after shows whether this merge broke ice.
    const int frozenBefore = localIceCount;
    UpdateIceGoal();
    if (localIceCount != frozenBefore) OnIceBroken(buildLevel, worldFrom);
    SucceedIfComplete();
}

void KeshLevelAimsController::Rewind(int buildLvl, bool isFreeze) {
    if (CannotAchive()) return;
    const size_t aim = FindAim(buildLvl);
    // Mirrors the merge: -1 to 0 only takes back a surplus building, while 0 to 1 reopens the goal
    // and sends OnUndone.
    if (!isFreeze && aim < buildInfos.size() && ++buildAchiveCount[aim] > 0) OnUndone(buildLvl);
    achiveTargetBoolean->achiveBuilding = HasAllBuildings();
    UpdateIceGoal();
}

void KeshLevelAimsController::UpdateIceGoal() {
    const LevelConfigData& stage = *GameController::Instance->CurLevelConfigData;
    if (!stage.target.clearFreezeCount) return;
    // Counts in the loaded configuration, not on the board, so a broken cell must be updated there
    // before the merge event is sent.
    localIceCount = stage.CountFrozen();
    achiveTargetBoolean->achiveIce = localIceCount == 0;
}
