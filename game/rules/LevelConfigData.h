#pragma once

#include "game/rules/Tile.h"

#include <algorithm>
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct LevelRestrict {
    int time = 0;                // seconds; 0: no limit
    std::string BarredItemList;  // tools that can't be used: "1,3"
};

struct LevelTarget {
    struct BuildingTargetInfo {
        int buildinglvl = 0;
        int count = 0;  // so many of that level are to be made
        bool operator==(const BuildingTargetInfo&) const = default;
    };

    int score = 0;  // 0: no aim
    std::vector<BuildingTargetInfo> buildingTarget;
    bool clearFreezeCount = false;  // all ice must be broken
};

// What a stage's text says.
struct LevelConfigData {
    static constexpr int SIDE = 4;  // of all stages

    std::string id;
    std::string mapid;  // country: "US"
    int mapSize = SIDE;
    int RandomBaseTileLevel = 0;  // new tiles are of this level or one less
    float BaseHighRatio = 0;      // how often the former
    std::optional<LevelRestrict> restricts;
    LevelTarget target;
    // Of cell x, y at 4x + y; none: a plain one. The board's cells share them.
    std::array<std::shared_ptr<TileProperty>, 16> tileProperties;

    int CountFrozen() const {  // now: the board breaks the ice of these very cells
        return static_cast<int>(std::ranges::count_if(
            tileProperties, [](const auto& cell) { return cell && cell->type == TileProperty::TILE_TYPE::FREEZE; }));
    }

    // Has a country, a board of the right size, and something on it that can move.
    bool IsPlayable() const {
        const bool hasTiles =
            std::ranges::any_of(tileProperties, [](const auto& cell) { return cell && cell->level != 0; });
        return !mapid.empty() && mapSize == SIDE && RandomBaseTileLevel > 0 && hasTiles;
    }
};
