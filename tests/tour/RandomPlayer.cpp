#include "tests/tour/RandomPlayer.h"

#include "engine/data/Preferences.h"
#include "game/model/economy/SignInController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/TimeController.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/records/Chars.h"
#include "game/session/GameController.h"

#include <fmt/format.h>

#include <initializer_list>

namespace {

constexpr int HEART_SECONDS = 1700;  // less than the refill of a heart or an energy takes

class Creation {
public:
    explicit Creation(Random& dice) : m_dice(dice) {}

    std::string Run() {
        GiveCurrencies();
        GivePurchases();
        GiveStages();
        GiveCountries();
        GiveCharacters();
        GiveAchievements();
        for (const char* lesson : {"told_milestones", "tut_mp_char_done", "tut_mp_skin_done"})
            if (Chance(70)) Preferences::SetInt(lesson, 1);
        if (Chance(50)) TakeTodaysPresent();
        return s_description;
    }

private:
    int Between(int least, int most) { return m_dice.Int(least, most + 1); }
    bool Chance(int percent) { return m_dice.Int(0, 100) < percent; }
    int One(std::initializer_list<int> of) { return of.begin()[m_dice.Int(0, static_cast<int>(of.size()))]; }
    double Soon() { return d_now + Between(5, HEART_SECONDS); }

    template <class Value>
    void Tell(std::string_view name, const Value& value) {
        s_description += fmt::format(" {}={}", name, value);
    }
    void Flag(std::string_view name, bool& owned, int percent) {
        owned = Chance(percent);
        if (owned) s_description += fmt::format(" {}", name);
    }

    void GiveCurrencies() {
        m_player.b_showedTutorial = m_player.SelectedDefaultMap = true;
        m_player.b_showTicket = Chance(80);
        m_player.b_playedOnce = Chance(80);
        m_player.i_coins = One({0, 7, 340, 2000, 12480, 123456, 999999});
        m_player.i_Ticket = One({0, 3, 45, 210, 2800});
        m_player.i_mpCoins = One({0, 35, 1200, 45000});
        Tell("gems", m_player.i_coins);
        Tell("tickets", m_player.i_Ticket);
        Tell("coins", m_player.i_mpCoins);
        for (int* tool : {&m_player.rewind_count, &m_player.remove_count, &m_player.renew_count,
                          &m_player.upgrade_count, &m_player.reorderBuilding_count}) {
            *tool = One({0, 0, 0, 1, 1, 3, 12, 104});
            Tell("tool", *tool);
        }
        constexpr int FULL_HEARTS = 5;
        m_player.i_heartCount = One({0, 1, 2, 4, 5, 30, 105});
        m_player.d_nextHeartTime = m_player.i_heartCount < FULL_HEARTS ? Soon() : -1;
        Tell("hearts", m_player.i_heartCount);
        m_player.RaiseHighScore(One({0, 56, 980, 12340, 345670, 2345670}));
        m_player.i_completedGames = One({0, 1, 3, 9, 60});
        Tell("games", m_player.i_completedGames);
    }

    void GivePurchases() {
        Flag("double-gems", m_player.b_doubleGem, 20);
        if (!m_player.b_doubleGem && Chance(25)) {
            m_player.d_doubleCoin = d_now + One({20, 300, 86000});
            Tell("double-until", m_player.d_doubleCoin - d_now);
        }
        Flag("no-ads", m_player.b_remove_ads, 25);
        Flag("bundle1", m_player.b_bundle1, 15);
        Flag("bundle2", m_player.b_bundle2, 15);
        Flag("bundle3", m_player.b_bundle3, 15);
        Flag("headstart", m_player.b_headstartBuilding, 20);
        Flag("tools-twice", m_player.b_freeItemTwoTimes, 20);
        Flag("tools-5-times", m_player.b_freeItemFiveTimes, 20);
        Flag("triple-daily", m_player.b_tripleDaily, 20);
        Flag("bought", m_player.b_boughtIAP, 30);
        Flag("first-pack", m_player.b_new_player_free, 30);
        Flag("5x5", m_player.b_iap_expand_5_5, 30);
        Flag("6x6", m_player.b_iap_expand_6_6, 25);
        m_player.b_iap_expand_all = m_player.b_iap_expand_5_5 && m_player.b_iap_expand_6_6;
        m_player.b_expand_use_5_5 = m_player.b_iap_expand_5_5 && Chance(50);
        m_player.b_expand_use_6_6 = m_player.b_iap_expand_6_6 && !m_player.b_expand_use_5_5 && Chance(50);
        m_player.b_expand_use_4_4 = !m_player.b_expand_use_5_5 && !m_player.b_expand_use_6_6;
        m_player.i_mpLv = Between(1, GameSettings::Instance().GetMaxMPLvl());
        if (!Chance(60)) return;
        m_player.s_name = Chance(50) ? "Bo" : "Maximiliane Rosenthal";
        m_player.b_hasEnteredName = true;
    }

    void GiveStages() {
        const int stage = One({0, 0, 1, 3, 5, 6, 9, 30, 77, 150, 208, 209});
        if (stage > 0) GameController::Instance->debug_unlock1tox(stage);
        Tell("stage", stage);
    }

    void GiveCountries() {
        std::vector<std::string> owned;
        for (const std::string country : GameSettings::themes) {
            if (country != "US" && !Chance(35)) continue;
            owned.push_back(country);
            m_player.UnlockTheme(country);
            m_player.SetCurrentHighestLevel(One({2, 3, 6, 9, 13, 15, 16}), country);
            int& level = m_player.RetrieveThemeProperties(country).level;
            level = One({0, 0, 1, 2, ThemeController::MaxThemeUpgradeLevel()});
            Tell(country, fmt::format("{}/{}", m_player.GetCurrentHighestLevel(country), level));
            if (CountryInfo* info = m_player.countryBuildingData->GetCountryInfo(country)) GiveBuildings(*info);
        }
        m_player.s_theme = owned[static_cast<size_t>(m_dice.Int(0, static_cast<int>(owned.size())))];
        Tell("in", m_player.s_theme);
    }

    void GiveBuildings(CountryInfo& country) {
        for (BuildingInfo& building : country.buildingInfo) {
            if (!Chance(50)) continue;
            building.SetIsBuildLock(false);
            if (Chance(70)) building.SetTweenedBuilding();
            if (Chance(40)) building.UPStar();
            for (int i = Between(0, 3); i > 0; --i) building.UPNormalLevel();
            if (Chance(40)) building.CheatTiming();  // a full store
        }
    }

    void GiveCharacters() {
        constexpr int MAX_ENERGY = 3;
        for (const char* id : Chars::ids) {
            if (!Chance(40)) continue;
            if (!m_player.GetCharData(id)) m_player.UnlockChar(id);
            CharData& character = *m_player.GetCharData(id);
            character.i_lvl = Between(1, GameSettings::Instance().GetCharMaxLvl(id));
            character.f_exp = static_cast<float>(One({0, 200, 90000}));
            character.i_energyLeft = Between(0, MAX_ENERGY);
            character.d_energyRefresh = character.i_energyLeft < MAX_ENERGY ? Soon() : -1;
            Tell(id, character.i_lvl);
        }
    }

    void GiveAchievements() {
        AchievementController& achievements = *AchievementController::Instance;
        for (const std::string_view key : AchievementController::l_order) {
            if (Chance(40)) continue;
            achievements.Add(key, One({1, 5, 30, 200, 4000, 1000000}), false);
            for (int tier = Between(0, AchievementController::TIERS); tier > 0 && achievements.CanClaim(key); --tier) {
                achievements.AddWatched(key);
                achievements.UpdateData();
            }
        }
        achievements.UpdateData();
    }

    void TakeTodaysPresent() {
        SignInController::Instance->StartUpdateData();
        SignInController::Instance->SignClickUpdateData();
        s_description += " signed-in";
    }

    Random& m_dice;
    PlayerData& m_player = PlayerData::Instance();
    const double d_now = TimeController::d_currentTime();
    std::string s_description;
};

}  // namespace

std::string RandomPlayer::Create(Random& dice) {
    const PlayerData::SaveBatch together;
    return Creation(dice).Run();
}
