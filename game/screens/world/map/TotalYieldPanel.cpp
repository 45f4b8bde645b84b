/*
 * Shows the stored rewards of several buildings and collects them together. Init takes the lists
 * and opens the dialog; while it is open, OnFrame keeps the amounts current. Close and WatchAds
 * both end in Reward, which grants first, then starts the flights, empties the lists and schedules
 * CloseYield. Empty lists therefore mean that the rewards have been collected, and the buttons and
 * the frame update rely on this.
 */
#include "game/screens/world/map/TotalYieldPanel.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/scene/Template.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/ColorUtils.h"
#include "game/model/shell/EnumParse.h"
#include "game/model/shell/TransformExtensions.h"
#include "game/screens/world/map/BuildingLook.h"
#include "game/screens/world/map/MapRewardItem.h"

REGISTER_COMPONENT(TotalYieldPanel);

namespace {

// Gems and tickets leave the saving to the caller, so this belongs inside the save batch that
// Grant opens.
void Give(WorldMapReward kind, int count) {
    PlayerData& player = PlayerData::Instance();
    switch (kind) {
        case WorldMapReward::Diamond: return Purse::Give({.i_gems = count}, Purse::Saving::ByCaller);
        case WorldMapReward::Ticket: return Purse::Give({.i_tickets = count}, Purse::Saving::ByCaller);
        case WorldMapReward::Renew: return PlayerData::AddClamped(player.renew_count, count);
        case WorldMapReward::Rewind: return PlayerData::AddClamped(player.rewind_count, count);
        case WorldMapReward::Remove: return PlayerData::AddClamped(player.remove_count, count);
        case WorldMapReward::Upgrade: return PlayerData::AddClamped(player.upgrade_count, count);
    }
}

}  // namespace

void TotalYieldPanel::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(adBtn);
    FIELD(closeBtn);
    FIELD(leftGrid);
    FIELD(RightGrid);
    FIELD(centerGridTrans);
    binder.Field("rewardItem", s_rewardItem);
    FIELD(spr_bg_Ad);
    FIELD(dur_doubleValueA);
    FIELD(dur_doubleValueB);
    FIELD(dur_singleValue);
}

void TotalYieldPanel::OnCreate() {
    adBtn->SetCallback([this] { WatchAds(); });
    closeBtn->SetCallback([this] { Close(); });
    AdsController::OnVideosChanged.Add(this, &TotalYieldPanel::ChangeAdBtnColor);
}

// --- opening

void TotalYieldPanel::Init(std::vector<MapReward> rewardLi, std::vector<MapReward> mergerLi,
                           std::vector<BuildingRef> buildInfoLi) {
    // The reward at index i belongs to the building at index i, and later loops read both lists
    // with one index. The reward list must be at least as long as the list of buildings.
    localRewardLi = std::move(rewardLi);
    localMergerRewardLi = std::move(mergerLi);
    localBuildingInfoLi = std::move(buildInfoLi);
    localMergerMapLi.clear();
    tweeningReward = isRewarding = false;
    // A closing call still waiting from an earlier collection would otherwise close the dialog
    // just opened.
    StopCalls("CloseYield");
    OnOpen();
    ShowRewards();
    ReportVantorCollectShow();
    ChangeAdBtnColor();
}

// Tickets first, then gems, then tools.
void TotalYieldPanel::ShowRewards() {
    for (const Ref<Grid>& grid : {leftGrid, RightGrid}) {
        for (SceneObject* old : grid->Object().Children()) old->DestroyNow();
    }
    RightGrid->Object().SetActive(false);
    // All items go into the left grid, so it takes the place in the centre.
    leftGrid->Object().SetLocalPosition(centerGridTrans->LocalPosition());

    const auto rank = [](const MapReward& reward) {
        return reward.rewardType == WorldMapReward::Ticket ? 0 : reward.rewardType == WorldMapReward::Diamond ? 1 : 2;
    };
    std::vector<MapReward> ordered = localMergerRewardLi;
    // Being stable, the sort keeps the tools in the order in which they were passed.
    std::ranges::stable_sort(ordered, {}, rank);
    for (const MapReward& reward : ordered) {
        SceneObject* object = Template::MakeFrom(s_rewardItem, &leftGrid->Object());
        auto* item = object ? object->Get<MapRewardItem>() : nullptr;
        if (!item) return;
        const std::string kind = EnumsExtensions::WorldMap_ToString(reward.rewardType);
        item->ConfigRewardItem(Format::Number(reward.rewardNum, "N0"), reward.rewardNum,
                               BuildingLook::GetSpriteName(kind));
        localMergerMapLi.push_back({item, kind, reward.rewardNum});
    }
    constexpr float MAX_CELL_WIDTH = 150, GRID_WIDTH = 560;  // a configuration may let a country produce all kinds
    // Three kinds get the full 150 each, while five get 560 / 5 = 112. With no rewards the
    // division gives infinity, and the minimum is still 150.
    leftGrid->f_cellWidth = std::min(MAX_CELL_WIDTH, GRID_WIDTH / static_cast<float>(ordered.size()));
    leftGrid->Reposition();
}

// The stores keep filling while the dialog is open, also while the game is minimised.
void TotalYieldPanel::UpdateStoredCounts() {
    // Adds up the buildings of each shown kind again. Once Reward has emptied the lists nothing is
    // left to update, so the amounts on display stay put during the flights.
    for (Merger_RewardMap& shown : localMergerMapLi) {
        int stored = 0;
        for (size_t i = 0; i < localBuildingInfoLi.size(); ++i) {
            const BuildingInfo* building = localBuildingInfoLi[i].Get();
            const bool isSame = BuildingLook::KindOf(shown.giftType) == localRewardLi[i].rewardType;
            if (building && isSame) stored += building->CurrentCollectNum();
        }
        // Spares the label a new text in frames where nothing was produced.
        if (stored == shown.rewardNum) continue;
        shown.rewardNum = stored;
        if (shown.rewardItem) shown.rewardItem->SetNumber(stored);
    }
}

void TotalYieldPanel::ChangeAdBtnColor() {
    constexpr Colour READY = Colour::Hex(0x9AB634);
    const bool isReady = AdsController::CanShowIncentivizedAd() && !localBuildingInfoLi.empty();
    spr_bg_Ad->SetColour(isReady ? READY : ColorUtils::GrayColor());
}

// --- collecting

void TotalYieldPanel::WatchAds() {
    // isRewarding stays set from the request until CloseYield, or until Init opens the dialog
    // anew, so further taps don't request a second video.
    if (!AdsController::CanShowIncentivizedAd() || isRewarding || localBuildingInfoLi.empty()) return;
    VantorController::ReportWorldMapCollectClick("2");
    isRewarding = true;
    const auto collect = [this](int plusRate) { Tarvik::Utils::Callback([this, plusRate] { Reward(plusRate); }); };
    AdsController::ShowIncentivizedAd(
        [collect] {
            FlurryController::Report_Click_Ads_success();
            collect(2);
        },
        [collect] { collect(1); });  // if the video is cancelled, the normal amount is collected
    FlurryController::Report_Click_Ads_WorldMap();
}

void TotalYieldPanel::Close() {
    if (tweeningReward || localBuildingInfoLi.empty()) return;
    VantorController::ReportWorldMapCollectClick("1");
    Reward(1);
}

void TotalYieldPanel::Reward(int plusRate) {
    constexpr double SINGLE_FLIGHT = 1.5, DOUBLE_FLIGHT = 2.5;
    // Whichever call comes first collects. If Close has already done so when the result of a video
    // arrives, that result finds no buildings and grants nothing.
    if (localBuildingInfoLi.empty()) return;
    const bool isDouble = plusRate == 2;
    // Has to come before Grant, which empties the stores: the flights show the amounts read here.
    UpdateStoredCounts();
    Grant(plusRate);
    tweeningReward = true;
    FlyRewards(isDouble);
    // The flights and the report still read the lists, so both come before the clearing.
    ReportReward(isDouble);
    localMergerMapLi.clear();
    localBuildingInfoLi.clear();
    localRewardLi.clear();
    localMergerRewardLi.clear();
    ChangeAdBtnColor();
    // With the default durations this is 0.15 + 2.5 + 0.35 = 3 seconds for doubled rewards and 0.2
    // + 1.5 = 1.7 seconds for single ones.
    const double seconds =
        isDouble ? dur_doubleValueA + DOUBLE_FLIGHT + dur_doubleValueB : dur_singleValue + SINGLE_FLIGHT;
    CallLater("CloseYield", seconds, [this] { CloseYield(); });
    // Listeners are called when the lists are already empty but the dialog is still open; OnClose
    // follows after the delay.
    OnGranted();
}

// Rewards and emptied storage are saved in one write, so that a crash neither loses nor duplicates anything.
void TotalYieldPanel::Grant(int plusRate) const {
    // Must live until the end of the method, so that it spans every collection and every gift in
    // the loop.
    const PlayerData::SaveBatch together;
    for (size_t i = 0; i < localBuildingInfoLi.size(); ++i) {
        BuildingInfo* building = localBuildingInfoLi[i].Get();
        // The amount comes from the collection itself, not from the display: 30 taken at a rate of
        // 2 gives 60. A building that no longer exists gives nothing.
        const int taken = building ? building->CollectLogicOnly() : 0;
        if (taken > 0) Give(localRewardLi[i].rewardType, taken * plusRate);
    }
}

// Only shows the flights; the player's amounts were changed by Grant. Each callback holds its own
// reference to the item, because Reward clears the list right afterwards.
void TotalYieldPanel::FlyRewards(bool isDouble) const {
    for (const Merger_RewardMap& reward : localMergerMapLi) {
        const auto leap = [item = reward.rewardItem] {
            if (item) item->DoJumpAnim();
        };
        BuildingInfo::Collect_WithOutLogic(reward, isDouble, leap);
    }
}

void TotalYieldPanel::CloseYield() {
    // Both flags are reset before OnClose, so its listeners find the panel ready for the next
    // opening.
    isRewarding = tweeningReward = false;
    OnClose();
}

// --- analytics

void TotalYieldPanel::ReportVantorCollectShow() const {
    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    VantorController::ReportWorldMapCollectShow(hasVideo ? "1" : "0");
    if (!hasVideo) return;
    VantorController::CurtRewardAdsScene = "12";
    VantorController::ReportAdsReward("1");
}

void TotalYieldPanel::ReportReward(bool isAD) const {
    // A cancelled video pays the normal amount and is reported as skipped too.
    if (!isAD) return FlurryController::LogEvent("world_map", {{"collect", "skipped"}});
    const auto any = [this](auto test) { return std::ranges::any_of(localRewardLi, test, &MapReward::rewardType); };
    const bool hasTickets = any([](WorldMapReward kind) { return kind == WorldMapReward::Ticket; });
    const bool hasItems =
        any([](WorldMapReward kind) { return kind != WorldMapReward::Ticket && kind != WorldMapReward::Diamond; });
    // Depends on the kinds alone, not on amounts: gems with a rewind give "items", and adding a
    // ticket makes it "items and tickets".
    const char* goods = hasItems ? hasTickets ? "items and tickets" : "items" : hasTickets ? "tickets" : "gem onlys";
    FlurryController::LogEvent("world_map", {{"collect", "ads"}, {"ads_collect", goods}});
}
