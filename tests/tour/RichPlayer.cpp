#include "tests/tour/RichPlayer.h"

#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/records/Chars.h"
#include "game/screens/TopBarBaseController.h"
#include "game/session/GameController.h"

namespace {

void FinishBuildings(CountryInfo& country) {
    for (BuildingInfo& building : country.buildingInfo) {
        building.SetIsBuildLock(false);
        building.SetTweenedBuilding();
        while (building.starLevel < CountryBuildDataBuilder::START_MAX) building.UPStar();
        while (building.buildNormalLevel < CountryBuildDataBuilder::NORMAL_BUILDING_LEVEL_MAX) building.UPNormalLevel();
        building.CheatTiming();  // a full store
    }
}

void OwnCharacters(PlayerData& player) {
    for (const char* id : Chars::ids) {
        if (!player.GetCharData(id)) player.UnlockChar(id);
        CharData& character = *player.GetCharData(id);
        character.i_lvl = GameSettings::Instance().GetCharMaxLvl(id);
        character.l_csIDs = GameSettings::Instance().GetCharSkinList(id);
    }
}

void FinishAchievements() {
    AchievementController& achievements = *AchievementController::Instance;
    for (const std::string_view key : AchievementController::l_order) {
        achievements.Add(key, 1'000'000, false);
        for (int tier = 0; tier < AchievementController::TIERS; ++tier) achievements.AddWatched(key);
    }
    achievements.UpdateData();
}

}  // namespace

void RichPlayer::Create() {
    const PlayerData::SaveBatch together;
    PlayerData& player = PlayerData::Instance();
    player.i_coins = 8'888'888;
    player.i_mpCoins = 999'999;
    player.i_Ticket = 9'999;
    player.i_heartCount = 888;
    for (int* tools : {&player.rewind_count, &player.remove_count, &player.renew_count, &player.upgrade_count,
                       &player.reorderBuilding_count})
        *tools = 888;
    player.RaiseHighScore(8'888'888);
    PlayerData::UnlockBundle3();
    player.b_doubleGem = false;  // has a scenario of its own; the extra gems of a country also appear alone
    player.b_remove_ads = player.b_iap_expand_5_5 = player.b_iap_expand_6_6 = player.b_iap_expand_all = true;
    player.i_mpLv = GameSettings::Instance().GetMaxMPLvl();
    player.f_sen = 0.5f;  // the knob of the slider is below a text
    player.s_name.assign(24, 'W');
    GameController::Instance->UnLockAllLevels();
    for (const char* country : GameSettings::themes) {
        player.UnlockTheme(country);
        player.SetCurrentHighestLevel(GameSettings::Instance().i_levels, country);
        player.RetrieveThemeProperties(country).level = ThemeController::MaxThemeUpgradeLevel();
        if (CountryInfo* info = player.countryBuildingData->GetCountryInfo(country)) FinishBuildings(*info);
    }
    OwnCharacters(player);
    FinishAchievements();
    TopBarBaseController::Instance->RefreshTopUIData();
}
