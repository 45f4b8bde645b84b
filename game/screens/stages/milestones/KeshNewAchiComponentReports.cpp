// Analytics of this screen.

#include "engine/net/Http.h"
#include "game/model/ads/AdsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DebugLog.h"
#include "game/screens/stages/milestones/KeshNewAchiComponent.h"
#include "game/screens/stages/milestones/KeshNewAchiLastChance.h"
#include "game/session/milestones/KeshGameAchievementController.h"

namespace {

using Milestones = KeshGameAchievementController;

int SettingsType() { return Milestones::Instance->rewardsData().settingsType; }

}  // namespace

const char* KeshNewAchiComponent::Source() { return KeshNewAchiLastChance::ENTER_WITH_LASTCHANCE ? "2" : "1"; }

void KeshNewAchiComponent::ReportShow() {
    VantorController::ReportAchiNewShow(Milestones::AchiADCount(), AdsController::CanShowIncentivizedAd() ? "1" : "2",
                                        Milestones::AchiStageCount() == Milestones::LAMPS ? "1" : "2", Source());
    VantorController::CurtRewardAdsScene = std::string("1");
    VantorController::ReportAdsReward("1");
}

void KeshNewAchiComponent::ReportOpened() {
    const bool hasNetwork = Http::GetReachability() != Reachability::None;
    if (KeshNewAchiLastChance::ENTER_WITH_LASTCHANCE)
        FlurryController::LogEvent("sp_ach_last_chance", "show", SettingsType());
    FlurryController::LogEvent("sp_ach_ads",
                               {{"request_ads", AdsController::CanShowIncentivizedAd() ? "has_ads" : "no_ads"},
                                {"network", hasNetwork ? "has_net" : "no_net"}});
    ReportShow();
    FlurryController::Report_AdBtn_Show();
}

void KeshNewAchiComponent::ReportClosed() const {
    static constexpr const char* DRAW_KIND_NAMES[] = {"do_nth", "free_only", "ads_only", "free_and_ads"};
    const size_t kinds = (thisTimeUsedADCount > 0 ? 2 : 0) + (thisTimeUsedFreeCount > 0 ? 1 : 0);
    FlurryController::LogEvent("sp_ach_close", "close", DRAW_KIND_NAMES[kinds]);
    const std::string type = std::to_string(SettingsType());
    FlurryController::LogEvent("sp_ach_clicked_ads_in_oneShow", type, thisTimeUsedADCount);
    if (thisTimeUsedADCount > 0) FlurryController::LogEvent("sp_ach_clicked_ads", "settingsType", SettingsType());
    if (KeshNewAchiLastChance::ENTER_WITH_LASTCHANCE)
        FlurryController::LogEvent("sp_ach_last_chance_clicked_ads_in_oneAch", type, thisTimeUsedADCount);
    DebugLog::Log("-->>Achi last:{0},", KeshNewAchiLastChance::ENTER_WITH_LASTCHANCE);
}
