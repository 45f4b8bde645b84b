/*
 * Keeps the results per stage number, where the existence of a record means that the stage is
 * unlocked. UnlockLevel adds an empty record, which is then changed through Find or Update.
 */
#include "game/session/StageProgress.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"

void LevelDataRecord::Bind(Binder& binder) {
    FIELD(highestScore);
    FIELD(star);
    FIELD(playCount);
    FIELD(finish);
}

void LevelModeProcess::Bind(Binder& binder) { FIELD(levelData); }

LevelDataRecord* LevelModeProcess::Find(int id) { return levelData.Get(id); }

void LevelModeProcess::Add(int id, const LevelDataRecord& data) {
    if (!levelData.emplace(id, data).second) Log::Info("stages: {} is there already", id);
}

void LevelModeProcess::Update(int id, int score, int star) {
    LevelDataRecord* record = Find(id);
    if (!Ensure(record, "stages: {} has no record", id)) return;
    // Replaces the stored value even if the new one is lower, unlike
    // GameController::UpdateLevelProcess.
    if (score > 0) record->highestScore = score;
    if (star > 0) record->star = star;
}

bool LevelModeProcess::UnlockLevel(int id) {
    if (id > LevelMaxCount) {
        Log::Info("stages: {} was the last one", LevelMaxCount);
        return false;
    }
    Add(id);
    return true;
}

bool LevelModeProcess::IsFinishLevel(int id) {
    if (id < 1 || id > LevelMaxCount) {
        Log::Info("stages: stage {} not found", id);
        return false;
    }
    const LevelDataRecord* record = Find(id);
    // GetLastLevelId is the number of records, which equals the highest unlocked stage only while
    // stages are unlocked in order.
    return record && record->finish && GetLastLevelId() >= id;
}
