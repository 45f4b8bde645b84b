#include "game/themes/model/ThemeController.h"

#include "game/core/rules/RulesSession.h"
#include "game/data/PlayerData.h"
#include "game/data/tuning/GameSettings.h"

const std::string& ThemeController::GetTheme() { return RulesSession::sceneTheme; }

void ThemeController::ConfirmSwitchMap(const std::string& theme, bool /*switchMapPure*/) { s_theme = theme; }

bool ThemeController::IsUnlockAllTheme() {
    const PlayerData& data = PlayerData::Instance();
    return std::ranges::all_of(GameSettings::themes, [&](const char* theme) { return data.IsThemeUnlocked(theme); });
}
