#pragma once

#include "game/rules/Tile.h"

#include <algorithm>
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct LevelRestrict {
    int time = 0;                // in seconds; 0: no limit
    std::string BarredItemList;  // tools that aren't allowed: "1,3"
};

struct LevelTarget {
    struct BuildingTargetInfo {
        int buildinglvl = 0;
        int count = 0;  // number of buildings to create
        bool operator==(const BuildingTargetInfo&) const = default;
    };

    int score = 0;  // 0: no target score
    std::vector<BuildingTargetInfo> buildingTarget;
    bool clearFreezeCount = false;  // all ice must be broken
};

// The definition of a stage.
struct LevelConfigData {
    static constexpr int SIDE = 4;  // of all stages

    std::string id;
    std::string mapid;  // country code: "US"
    int mapSize = SIDE;
    int RandomBaseTileLevel = 0;  // new tiles have this level or one less
    float BaseHighRatio = 0;      // probability of the higher level
    std::optional<LevelRestrict> restricts;
    LevelTarget target;
    // The cell (x, y) at index 4x + y; null: a normal cell. Shared with the board's cells.
    std::array<std::shared_ptr<TileProperty>, 16> tileProperties;

    int CountFrozen() const {  // current number, because the board modifies these cells
        return static_cast<int>(std::ranges::count_if(
            tileProperties, [](const auto& cell) { return cell && cell->type == TileProperty::TILE_TYPE::FREEZE; }));
    }

    // Whether it has a country, a board of the right size and at least one movable tile.
    bool IsPlayable() const {
        const bool hasTiles =
            std::ranges::any_of(tileProperties, [](const auto& cell) { return cell && cell->level != 0; });
        return !mapid.empty() && mapSize == SIDE && RandomBaseTileLevel > 0 && hasTiles;
    }
};
