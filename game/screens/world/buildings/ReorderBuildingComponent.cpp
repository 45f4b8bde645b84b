#include "game/screens/world/buildings/ReorderBuildingComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/net/Http.h"
#include "game/board/TileViewController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/FlurryController.h"
#include "game/model/shell/ColorUtils.h"
#include "game/model/stages/AchievementController.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/NeedsVideos.h"

REGISTER_COMPONENT(ReorderBuildingComponent);

namespace {

bool HasNetwork() { return Http::GetReachability() != Reachability::None; }

void Paint(const Ref<GenericMenuViewBtn>& button, Colour colour) {
    button->Object().Get<SpriteWidget>()->SetColour(colour);
}

}  // namespace

void ReorderBuildingComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(ad_free_Btn);
    FIELD(iap_use_Btn);
    FIELD(close_Btn);
    FIELD(iap_use_Label);
    FIELD(hasReorderNumbers_label);
    FIELD(ad_free_Label);
    FIELD(adSprite);
    FIELD(reorderVfx);
    binder.Method("ShowVfx", this, &ReorderBuildingComponent::ShowVfx);
}

void ReorderBuildingComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
}

void ReorderBuildingComponent::addListeners() {
    Listen(TileViewController::OnReordered, &ReorderBuildingComponent::ShowVfx);
}

// --- what it shows

void ReorderBuildingComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    RefleshUI();
    InitCallbacks();
    FlurryController::Report_Single_Game_Network();
}

// Called every frame: continues may be bought in the shop, and videos become available or run out.
void ReorderBuildingComponent::RefleshUI() {
    hasReorderNumbers = PlayerData::Instance().reorderBuilding_count;
    hasFreeTimes = GameSettings::Instance().FreeContinue();
    ownReorder = hasReorderNumbers > 0;
    ad_free_Btn->Object().SetActive(hasFreeTimes || NeedsVideos::AreVideosAvailable());
    adSprite->SetActive(!hasFreeTimes);
    ad_free_Label->SetActive(hasFreeTimes);
    hasReorderNumbers_label->Object().SetActive(ownReorder);
    hasReorderNumbers_label->SetText(Format::Text(Texts::Get("4.0.4_owned"), hasReorderNumbers));
    iap_use_Label->SetText(ownReorder ? "1" : Texts::Get("4.0.4_buy"));
    const bool canUse = ownReorder || HasNetwork();
    Paint(iap_use_Btn, canUse ? ColorUtils::ReorderIAPBtnColor() : ColorUtils::GrayColor());
    iap_use_Btn->SetPressable(canUse);
    iap_use_Btn->Object().SetActive(!hasFreeTimes);  // nobody should pay for what is free
    UpdateADBtn();
    PlaceButtons();
}

// Side by side; a single one stands in the middle.
void ReorderBuildingComponent::PlaceButtons() {
    constexpr float BUTTON_X = 130, BUTTON_Y = -108;
    const bool hasBoth = ad_free_Btn->Object().IsActiveSelf() && iap_use_Btn->Object().IsActiveSelf();
    ad_free_Btn->Object().SetLocalPosition({hasBoth ? -BUTTON_X : 0, BUTTON_Y, 0});
    iap_use_Btn->Object().SetLocalPosition({hasBoth ? BUTTON_X : 0, BUTTON_Y, 0});
}

void ReorderBuildingComponent::UpdateADBtn() {
    const bool isOpen = hasFreeTimes || AdsController::CanShowIncentivizedAd();
    Paint(ad_free_Btn, isOpen ? ColorUtils::ReorderADBtnColor() : ColorUtils::GrayColor());
    ad_free_Btn->SetPressable(isOpen);
}

void ReorderBuildingComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (isShowing()) RefleshUI();
}

void ReorderBuildingComponent::ShowVfx() {
    reorderVfx->Object().SetActive(true);
    reorderVfx->Recycle();
}

// --- its buttons

void ReorderBuildingComponent::InitCallbacks() {
    const auto set = [this](const Ref<GenericMenuViewBtn>& button, std::function<void()> command) {
        button->SetCallback([this, command = std::move(command)] {
            if (GameController::Instance->MaskAllUIEvent() || AdsController::b_showingAds_inc) return;
            RefleshUI();  // the press does what the button shows now
            command();
        });
    };
    set(ad_free_Btn, [this] { hasFreeTimes ? UseReorderBuildingFree() : WatchAD(); });
    set(iap_use_Btn, [this] { ownReorder ? UseReorderBuildingOwned() : JumpToStore(); });
    set(close_Btn, [this] { Close(); });
    m_keys.Refill({ad_free_Btn, iap_use_Btn, close_Btn}, KeyboardMatrix::Both());
}

void ReorderBuildingComponent::UseReorderBuildingFree() {
    const PlayerData::SaveBatch together;
    ++PlayerData::Instance().i_cont_used;
    if (AchievementController::Instance) AchievementController::Instance->Add(AchievementController::s_cont, 1, true);
    ReorderBuilding();
}

void ReorderBuildingComponent::UseReorderBuildingOwned() {
    const PlayerData::SaveBatch together;
    --PlayerData::Instance().reorderBuilding_count;
    ReorderBuilding();
    FlurryController::Report_Reorder_continue_click("Item");
}

void ReorderBuildingComponent::WatchAD() {
    if (!AdsController::CanShowIncentivizedAd()) return;
    FlurryController::Report_Reorder_continue_click("clicked");
    AdsController::ShowIncentivizedAd([this] { ReorderBuilding(); }, {});
}

void ReorderBuildingComponent::JumpToStore() {
    if (!HasNetwork()) return;
    UIController::Instance->OpenShop(ShopTarget::EnumScroll::continue_);
    FlurryController::Report_Reorder_Buy();
}

// --- result

// The board is sorted before the animation: otherwise a continue could be spent without effect.
void ReorderBuildingComponent::ReorderBuilding() {
    const PlayerData::SaveBatch together;
    UIController::Instance->RemoveAllViews(UIView::Reorder_Building);
    GameController::Instance->UsedContinue();
    GameController::Instance->ShuffleInOrder();
}

void ReorderBuildingComponent::Close() {
    UIController::Instance->RemoveAllViews(UIView::Reorder_Building);
    UIController::Instance->NewGameOverPopup();
    FlurryController::Report_Reorder_continue_click("skipped");
}
