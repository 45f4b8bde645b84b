// Themes are upgraded with tickets: merges there pay more gems.

#include "engine/base/Log.h"
#include "engine/data/Checked.h"
#include "game/data/DraveloData.h"
#include "game/data/PlayerData.h"
#include "game/services/VantorController.h"
#include "game/shell/DebugLog.h"
#include "game/themes/model/ThemeController.h"

#include <charconv>

namespace {

constexpr int MOST_REWARD = 1'000'000;  // gems for each merge

// Keeps empty parts.
std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts(1);
    for (const char letter : text) {
        if (letter == separator)
            parts.emplace_back();
        else
            parts.back() += letter;
    }
    return parts;
}

// Spaces around it are fine; 0 when it is none.
int ToNumber(std::string text) {
    constexpr const char* SPACES = " \t\r\n";
    text.erase(0, text.find_first_not_of(SPACES));
    text.erase(text.find_last_not_of(SPACES) + 1);
    if (text.starts_with('+')) text.erase(0, 1);
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

}  // namespace

// "level,cost,reward|...". A malformed row counts all the same.
void ThemeController::ParseUpgrades() {
    UPgradeThemeDataList.clear();
    for (const std::string& part : Split(DraveloData::getConfig("upgrade_theme"), '|')) {
        const std::vector<std::string> fields = Split(part, ',');
        UpgradeThemeData& row = UPgradeThemeDataList.emplace_back();
        if (!Ensure(fields.size() == 3, "Upgrade Theme Data Error!")) continue;
        row = {.level = ToNumber(fields[0]), .CostNeed = ToNumber(fields[1])};
        Checked::Take("upgrade_theme", row.Reward, ToNumber(fields[2]), 0, MOST_REWARD);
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
    if (!Ensure(isSound, "themes: no fair price for an upgrade of {} at level {}", theme, place.level)) return;

    const bool canPay = data.i_Ticket >= row->CostNeed;
    if (canPay) {
        data.i_Ticket -= row->CostNeed;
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
