#pragma once

#include "engine/base/Log.h"
#include "engine/data/Field.h"

#include <algorithm>
#include <string>
#include <vector>

// Stages from the downloaded configuration. Each replaces the packaged stage with the same number.
struct CloudLevelsConfig {
    struct LevelData {
        int id = 0;
        std::string data;  // the stage in text form

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(id);
            FIELD(data);
        }
    };
    std::vector<LevelData> levels;

    const LevelData* Retrieve(int levelid) const {  // null if there is none
        const auto found = std::ranges::find(levels, levelid, &LevelData::id);
        return found == levels.end() ? nullptr : &*found;
    }
    void DebugPrint() const {
        Log::Info("--------------");
        for (const LevelData& level : levels) Log::Info("id={},data={}", level.id, level.data);
        Log::Info("--------------");
    }

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(levels);
    }
};
