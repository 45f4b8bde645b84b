// Upgrades of a building. Nothing is paid if an upgrade is refused: highest level reached, too few merges, too few
// gems.

#include "engine/base/Build.h"
#include "engine/data/Texts.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/FlurryController.h"
#include "game/model/shell/Callback.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/ThemeDirector.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/map/BuildingDetailDialog.h"
#include "game/screens/world/map/BuildingLook.h"

using Builder = CountryBuildDataBuilder;

// --- a star

void BuildingDetailDialog::UpgradeStarLevel() {
    if (!_data || _data->IsBuildLock()) return;
    if (_data->starLevel >= Builder::START_MAX) return UpdateMaxLevelUI();
    if (_data->CurrentMergeTimes() < _data->reqMergeTimes) return AskToMergeMore();
    if (RefuseIfTooExpensive(_data->upgradeStarGemsPrice)) return;

    Report("Star", _data->starLevel);
    Pay(_data->upgradeStarGemsPrice);
    _data->UPStar();
    DoUpgradeVFX(trans_upgrade_top, &lbl_genNum->Object());
}

// Opens the classic game in the building's theme, or the screen where that theme can be bought.
void BuildingDetailDialog::AskToMergeMore() {
    const std::string code = _data->countryName();
    const bool isOwned = PlayerData::Instance().IsThemeUnlocked(code);
    const auto go = [code, isOwned] {
        WorldMapState::OnLeaveAtOnce([code, isOwned] {
            if (isOwned)
                ThemeDirector::Instance->Theme_Change(code, false);
            else
                UIController::Instance->Title_Theme(code);
        });
    };
    PopupManager::Instance->NewPopup2(Texts::Get("world_map"), NeedText(),
                                      Texts::Get(isOwned ? "4.0.3_classicmode" : "4.0.3_unlockclassicmode"), go, true);
}

// --- a level

void BuildingDetailDialog::UpgradeBuildLevel() {
    if (!_data || _data->IsBuildLock()) return;
    if (_data->buildNormalLevel >= Builder::NORMAL_BUILDING_LEVEL_MAX) return UpdateMaxLevelUI();
    if (RefuseIfTooExpensive(_data->upgradeLevelGemPrice)) return;

    Report("Normal", _data->buildNormalLevel);
    Pay(_data->upgradeLevelGemPrice);
    const int seconds =
        Builder::GetEachGenTimesByCountry(_data->countryName(), _data->buildIndex(), _data->buildNormalLevel + 1);
    const bool isStore = NextLevelAddsStorage(seconds);
    _data->UPNormalLevel();
    DoUpgradeVFX(trans_upgrade_bottom, &(isStore ? lbl_storeLimit : lbl_nextCollectTime)->Object());
}

// --- paying

bool BuildingDetailDialog::RefuseIfTooExpensive(int price) const {
    const int gems = PlayerData::Instance().i_coins;
    if (gems >= price) return false;
    PopupManager::Instance->NewNotEnoughGemPopup(price - gems);
    return true;
}

// Saved together with the upgrade that follows.
void BuildingDetailDialog::Pay(int price) const { Purse::Take({.i_gems = price}, Purse::Saving::ByCaller); }

// --- animation

// The new price is shown at once because it is valid from now on; the other values change when the sparks land.
void BuildingDetailDialog::DoUpgradeVFX(SceneObject* from, SceneObject* to) {
    ShowPrices();
    const auto land = [this, target = Ref(to)] {
        Tarvik::Utils::Callback([this, target] {
            UpdateUI();
            if (target) DoJumpAnim(*target);
        });
    };
    if (!Flights::Instance) return land();
    Flights::Instance->DoUpgradeVFX(from);
    Flights::Instance->DOBuildingUpgradeTrail(from, to, to, land);
}

void BuildingDetailDialog::DoJumpAnim(SceneObject& label) {
    constexpr double PAUSE_SECONDS = 0.05;
    UpdateLocalPos();  // a previous jump animation may still be running
    Timelines::Kill(&label);
    BuildingLook::Jump(label, label.LocalPosition(), lbl_curve).AppendInterval(PAUSE_SECONDS).AppendCallback([this] {
        UpdateLocalPos();
    });
}

void BuildingDetailDialog::UpdateLocalPos() {
    for (const Ref<Label>& label : {lbl_genTime, lbl_genNum, lbl_storeLimit}) {
        label->Object().SetLocalPosition({-93, -3, 0});
    }
    lbl_nextCollectTime->Object().SetLocalPosition(v3_timeRest);
}

void BuildingDetailDialog::Report(const char* kind, int before) const {
    FlurryController::LogEvent(fmt::format("world_map_upgrade_{}_{}", _data->countryName(), kind),
                               std::to_string(_data->buildIndex() + 1), std::to_string(before));
}

// --- for developers

void BuildingDetailDialog::Test_AddMerge() {
    constexpr int TEST_MERGES = 450;
    if (Build::IsDevelopment() && _data) _data->SetCurrentMergeTimes(_data->CurrentMergeTimes() + TEST_MERGES);
}

void BuildingDetailDialog::Test_AddMergeMax() {
    if (Build::IsDevelopment() && _data) _data->SetCurrentMergeTimes(_data->reqMergeTimes);
}
