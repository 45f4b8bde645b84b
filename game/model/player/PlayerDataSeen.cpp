#include "engine/data/Preferences.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/PlayerDataController.h"
#include "game/rules/tuning/GameTuning.h"

// The gallery marks buildings that the player has reached but not yet viewed. The preferences hold one flag per
// building; those of the last used theme are cached here.

namespace {

constexpr int FIRST_MARKED_LEVEL = 3;
constexpr int LAST_MARKED_LEVEL = 16;

std::map<int, bool> d_seenBuilding;
std::string s_seenBuilding_theme;

// Keys of the first theme have no theme code.
std::string SeenKey(int level, std::string_view theme) {
    return theme == "US" ? fmt::format("seen_{}", level) : fmt::format("seen_{}_{}", level, theme);
}

void ResetCacheFor(const std::string& theme) {
    if (s_seenBuilding_theme == theme) return;
    s_seenBuilding_theme = theme;
    d_seenBuilding.clear();
}

}  // namespace

bool PlayerData::HasSeenBuilding(int level, const std::string& theme) {
    ResetCacheFor(theme);
    if (level < FIRST_MARKED_LEVEL) return true;
    const auto [flag, isNew] = d_seenBuilding.try_emplace(level, false);
    if (isNew) flag->second = Preferences::Has(SeenKey(level, theme));
    return flag->second;
}

void PlayerData::SetSeenBuilding(int level, const std::string& theme) {
    ResetCacheFor(theme);
    Preferences::SetInt(SeenKey(level, theme), 1);
    d_seenBuilding[level] = true;
    PlayerDataController::OnSeenBuilding(level);
}

bool PlayerData::AnyUnseenBuilding(const std::string& theme) {
    const int reached = std::min(Instance().GetCurrentHighestLevel(theme), GameTuning::Instance().i_levels);
    for (int level = FIRST_MARKED_LEVEL; level <= reached; ++level) {
        if (!HasSeenBuilding(level, theme)) return true;
    }
    return false;
}

void PlayerData::ForgetSeenBuildings() {
    d_seenBuilding.clear();
    for (const char* theme : GameTuning::themes) {
        for (int level = 0; level <= LAST_MARKED_LEVEL; ++level) Preferences::Delete(SeenKey(level, theme));
    }
}

// --- tools: each is explained once

bool PlayerData::HasSeenTool(std::string_view tool) { return Preferences::Has(fmt::format("seen_tool_{}", tool)); }

void PlayerData::SetSeenTool(std::string_view tool) { Preferences::SetInt(fmt::format("seen_tool_{}", tool), 1); }
