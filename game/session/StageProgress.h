#pragma once

#include "engine/base/Dictionary.h"

class Binder;

// The player's results in a stage. GameController exposes both classes under its own name.
struct LevelDataRecord {
    int highestScore = 0, star = 0, playCount = 0;
    bool finish = false;

    void Bind(Binder& binder);
};

// The progress in all stages. A stage with a record is unlocked; stages are unlocked in order.
class LevelModeProcess {
public:
    static constexpr int LevelMaxCount = 210;

    Dictionary<int, LevelDataRecord> levelData;

    LevelDataRecord* Find(int id);                       // null while locked
    void Add(int id, const LevelDataRecord& data = {});  // keeps an existing record
    void Update(int id, int score, int star);            // ignores values of 0 or below

    bool UnlockLevel(int id);  // returns false after the last stage
    int GetLastLevelId() const { return static_cast<int>(levelData.size()); }
    bool IsFinishLevel(int id);

    void Bind(Binder& binder);
};
