// Theme upgrades: cost tickets and increase the gems earned by merges.

#include "engine/base/Log.h"
#include "engine/data/Checked.h"
#include "engine/data/Format.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/themes/ThemeController.h"

namespace {

constexpr int MAX_REWARD = 1'000'000;  // gems per merge

}  // namespace

// Format: "level,cost,reward|...". Malformed rows still count as a level.
void ThemeController::ParseUpgrades() {
    UPgradeThemeDataList.clear();
    const std::string config = DraveloData::getConfig("upgrade_theme");
    const auto number = [](std::string_view text) { return Parse::Int(text).value_or(0); };
    for (const std::string_view part : Parse::Split(config, '|')) {
        const std::vector<std::string_view> fields = Parse::Split(part, ',');
        UpgradeThemeData& row = UPgradeThemeDataList.emplace_back();
        if (!Ensure(fields.size() == 3, "Upgrade Theme Data Error!")) continue;
        row = {.level = number(fields[0]), .CostNeed = number(fields[1])};
        Checked::Assign("upgrade_theme", row.Reward, number(fields[2]), 0, MAX_REWARD);
    }
    DebugLog::Log("parse upgrade data success!");
}

const ThemeController::UpgradeThemeData* ThemeController::ThemeData(int level) {
    const auto row = std::ranges::find(UPgradeThemeDataList, level, &UpgradeThemeData::level);
    return row == UPgradeThemeDataList.end() ? nullptr : &*row;
}

void ThemeController::UpgradeTheme(const std::string& theme, const std::function<void(bool)>& callback) {
    PlayerData& data = PlayerData::Instance();
    ThemeProperties& place = data.RetrieveThemeProperties(theme);
    if (place.level >= MaxThemeUpgradeLevel()) return DebugLog::LogError("max level");
    const UpgradeThemeData* row = ThemeData(place.level);
    const bool isSound = row && row->CostNeed >= 0;
    if (!Ensure(isSound, "themes: invalid price for an upgrade of {} at level {}", theme, place.level)) return;

    const bool canPay = Purse::Take({.i_tickets = row->CostNeed}, Purse::Saving::ByCaller);
    if (canPay) {
        ++place.level;
        PlayerData::SaveAndWrite();
        if (callback) callback(true);
    } else {
        DebugLog::Log("ticket not enough!");
        OnTicketsMissing(row->CostNeed);
    }
    VantorController::ReprotUpgradeThemeClickResult(theme, place.level, canPay ? "1" : "0");
    VantorController::ReprotUpgradeThemeWithKesh(theme, place.level);
}
