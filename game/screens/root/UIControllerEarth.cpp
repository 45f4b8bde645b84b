// Opening the world map. Its view is opened when the camera has arrived at a country.

#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/VantorController.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/UITweener.h"

namespace {

std::string CountryToOpen() {
    const std::string& own = ThemeController::s_theme;
    auto& countries = PlayerData::Instance().countryBuildingData;
    if (!countries) return own;
    countries->CalculateUnlock();
    return countries->GetEarthTweenEndCountry(own);
}

void FlyTo(const std::string& country, bool needTweenFirst, bool direct) {
    const auto fly = [country, direct] {
        constexpr const char* EARTH_SEEN_KEY = "new_Earth";
        UIController::OnShowCountry(country, direct);
        if (!Preferences::Has(EARTH_SEEN_KEY)) Preferences::SetInt(EARTH_SEEN_KEY, 1);
    };
    if (UIController::OnLeaveForEarth.IsEmpty()) return fly();
    UIController::OnLeaveForEarth(fly, needTweenFirst);
}

}  // namespace

bool UIController::CanShowEarth() const {
    constexpr int LAST_STAGE_WITHOUT_EARTH = 5;  // number of stages
    return GameController::Instance && GameController::Instance->GetLastLevelId() > LAST_STAGE_WITHOUT_EARTH;
}

void UIController::ShowEarthBadges(SceneObject* collect, SceneObject* upgrade, UITweener* swing) const {
    auto& countries = PlayerData::Instance().countryBuildingData;
    if (!countries) return;
    if (collect) collect->SetActive(CanShowEarth() && countries->CanCollect());
    if (upgrade) upgrade->SetActive(countries->MergeEnough() || countries->CanUpgradeNormalLevel());
    if (swing) swing->SetEnabled(countries->CanUpgradeBuilding());
}

void UIController::Tip2Map() {
    PopupManager::Instance->NewPopup2(Texts::Get("3.1.0_unlockworldmap1"), Texts::Get("4.0.3_unclockworldmap"),
                                      Texts::Get("OK"), {}, false);
}

void UIController::ShowEarth(bool _goUnlock, bool needTweenFirst, bool direct) {
    if (WorldMapState::IsGeoTweening()) return;
    if (CanShowEarth()) {
        OnBeginShowEarth();
        return FlyTo(CountryToOpen(), needTweenFirst, direct);
    }
    const auto goToStages = [] {
        GameController& session = *GameController::Instance;
        const int last = session.GetLastLevelId();
        if (!session.LoadLevelData(last)) return;
        OnPlayStage(last);
    };
    PopupManager::Instance->NewPopup2(Texts::Get("world_map"), Texts::Get("3.1.0_unlockworldmap"),
                                      Texts::Get(_goUnlock ? "3.1.0_gounlock" : "ok"),
                                      _goUnlock ? std::function<void()>(goToStages) : nullptr, _goUnlock);
}

void UIController::ShowEarthByUnlockBuildingCountry(const std::string& buildCountry) {
    if (!WorldMapState::IsGeoTweening()) FlyTo(buildCountry, false, true);
}

void UIController::StageMap2Earth(const std::string& country) {
    VantorController::ReportWorldEnterClick("3");
    if (CanShowEarth() && !country.empty()) return ShowEarthByUnlockBuildingCountry(country);
    ShowEarth(false, false, CanShowEarth());
}
