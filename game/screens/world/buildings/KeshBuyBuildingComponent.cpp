#include "game/screens/world/buildings/KeshBuyBuildingComponent.h"

#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "engine/net/Http.h"
#include "game/board/InputController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/world/BuildShopCellData.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/buildings/Keshbuybuildbtn.h"
#include "game/session/GameController.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(KeshBuyBuildingComponent);

using Shop = KeshShopBuildingController;

void KeshBuyBuildingComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_back);
    FIELD(template_cell);
    FIELD(grid);
}

void KeshBuyBuildingComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_back->SetCallback([this] { OnBack(); });
}

void KeshBuyBuildingComponent::addListeners() {
    BuildShopCellData::OnNotEnoughGems.Add(this, &KeshBuyBuildingComponent::ShowNotEnoughGems);
    AdsController::OnVideosChanged.Add(this, [this] {
        if (isShowing()) FillCells();
    });
}

// --- what it shows

void KeshBuyBuildingComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    Init(Shop::cellDatas());
    for (size_t i = 0; i < cells.size(); ++i) {  // with increasing delays
        constexpr double CARD_INTERVAL = 0.03, SECONDS = 0.25;
        static const Curve POP({{0, 0, 0, 5}, {0.6f, 1.08f, 0, 0}, {1, 1, 0, 0}});
        SceneObject& card = cells[i]->Object();
        card.SetLocalScale(0);
        Tween::Float(0, 1, SECONDS, [&card](float scale) { card.SetLocalScale(scale); })
            .SetEase(POP)
            .SetDelay(CARD_INTERVAL * static_cast<double>(i))
            .SetUnscaled()
            .SetTarget(&card);
    }
}

void KeshBuyBuildingComponent::Init(std::vector<BuildShopCellData>& cellDatas) {
    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    int videoLevel = 0;
    KeyboardMatrix::Buttons buttons;
    MakeCells(cellDatas.size());
    FillCells();
    for (size_t i = 0; i < cellDatas.size(); ++i) {
        const BuildShopCellData& data = cellDatas[i];
        buttons.emplace_back(cells[i]->btn_Click);
        if (hasVideo && data.CostsVideo()) videoLevel = data.level();
    }
    buttons.emplace_back(btn_back);
    m_keys.Refill(buttons);
    VantorController::ReportShopDetail(videoLevel > 0 ? "1" : "2", videoLevel);
    if (videoLevel > 0) FlurryController::Report_AdBtn_Show();
}

void KeshBuyBuildingComponent::FillCells() {
    const std::vector<BuildShopCellData>& shown = Shop::cellDatas();
    for (size_t i = 0; i < std::min(cells.size(), shown.size()); ++i)
        cells[i]->Init(shown[i], [this, i](bool canShowAD) { OnBuy(Shop::cellDatas()[i], canShowAD); });
}

void KeshBuyBuildingComponent::MakeCells(size_t count) {
    while (cells.size() < count)
        cells.emplace_back(&Tarvik::Utils::InstantiateTo(grid->Object(), *template_cell, true));
    grid->Reposition();
}

// --- closing

void KeshBuyBuildingComponent::OnBack() {
    UIController::Instance->RemoveAllViews(UIView::Kesh_BuyBuilding);
    AdsController::CheckAndShowInterstitialAd([] {
        const bool hasNetwork = Http::GetReachability() != Reachability::None;
        FlurryController::LogEvent("ads_5s", {{"show", AdsController::CanShowInterstitialAd() ? "building" : "no_ads"},
                                              {"network", hasNetwork ? "has_net" : "no_net"}});
    });
}

void KeshBuyBuildingComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    if (InputController::Instance) InputController::Instance->OpenTimer();
}

// --- a purchase

void KeshBuyBuildingComponent::OnBuy(const BuildShopCellData& cell, bool canShowAD) {
    if (AdsController::b_showingAds_inc) return;
    if (!cell.CanBuy()) return PopupManager::Instance->NewBuildingToComePopup(cell.level());
    if (!GameController::Instance->gc_power.b_canPutBuild()) return PopupManager::Instance->NewCannotUsePopup();
    Shop::Select(cell);
    if (cell.b_isWatched)
        PlaceWatched(*Shop::curSelected());
    else if (cell.isAd() && canShowAD)
        BuyForVideo(*Shop::curSelected());
    else
        BuyForGems(*Shop::curSelected());
}

namespace {

void ReportSuggested(const char* payment) {
    if (Keshbuybuildbtn::ENTER_WITH_SUGGESTION)
        FlurryController::LogEvent("sp_buildingShop_suggestion", "buy", payment);
}

}  // namespace

void KeshBuyBuildingComponent::BuyForGems(BuildShopCellData& cell) {
    cell.BeginPurchase(false);
    const int missing = cell.CurPrice() - PlayerData::Instance().i_coins;
    if (missing > 0) {
        ShowNotEnoughGems(missing);
        cell.ReportBuyFail();
    } else {
        ShowSelect();
    }
    ReportSuggested("gem");
}

void KeshBuyBuildingComponent::PlaceWatched(BuildShopCellData& cell) {
    cell.BeginPurchase(true);
    ShowSelect();
}

void KeshBuyBuildingComponent::BuyForVideo(BuildShopCellData& cell) {
    if (!AdsController::CanShowIncentivizedAd()) return;
    cell.BeginPurchase(true);
    VantorController::CurtRewardAdsScene = std::string("7");
    VantorController::ReportAdsReward("1");
    AdsController::ShowIncentivizedAd(
        [this] {
            FlurryController::Report_Click_Ads_success();
            if (BuildShopCellData* watched = Shop::curSelected()) watched->b_isWatched = true;
            PlayerData::SaveAndWrite();
            ShowSelect();
        },
        &KeshBuyBuildingComponent::ReportBuyFail);
    AnalyticsController::LogEvent(fmt::format("Shop_buy_lv{}_gems", cell.level()));
    ReportSuggested("ads");
    FlurryController::Report_Click_Ads();
}

void KeshBuyBuildingComponent::ShowSelect() {
    if (!isShowing() || !GameComponent::Instance) return;
    GameComponent::Instance->PutBuild(&KeshBuyBuildingComponent::ReportBuyFail);
    UIController::Instance->RemoveAllViews(UIView::Kesh_BuyBuilding);
}

void KeshBuyBuildingComponent::ReportBuyFail() {
    if (const BuildShopCellData* cell = Shop::curSelected()) cell->ReportBuyFail();
}

void KeshBuyBuildingComponent::ShowNotEnoughGems(int missing) {
    if (PopupManager::Instance) PopupManager::Instance->NewNotEnoughGemPopup(missing);
}
