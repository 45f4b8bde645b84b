#pragma once

#include "engine/base/Dictionary.h"

class Binder;

// What the player reached in one stage. GameController offers both classes under its own name.
struct LevelDataRecord {
    int highestScore = 0, star = 0, playCount = 0;
    bool finish = false;

    void Bind(Binder& binder);
};

// The stage progress. A stage is unlocked when it has a record; stages are unlocked in order.
class LevelModeProcess {
public:
    static constexpr int LevelMaxCount = 210;

    Dictionary<int, LevelDataRecord> levelData;

    LevelDataRecord* Find(int id);                       // none while locked
    void Add(int id, const LevelDataRecord& data = {});  // an old record stays
    void Update(int id, int score, int star);            // sets what is above 0

    bool UnlockLevel(int id);  // false beyond the last stage
    int GetLastLevelId() const { return static_cast<int>(levelData.size()); }
    bool IsFinishLevel(int id);

    void Bind(Binder& binder);
};
