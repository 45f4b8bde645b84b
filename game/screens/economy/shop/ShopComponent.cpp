/*
 * Opens and closes the shop and reacts to purchases made while it is showing. Opening first moves
 * the game and any dialogs out of the way, then rebuilds the list, recreates the daily deals and
 * either scrolls to a requested shelf or lets the cards pop in. Closing brings back what was
 * moved, and the shop's pictures are released once it is hidden. A purchase is announced with a
 * note on top of the shop, or removes packs that can be bought only once. TargetScroll carries the
 * requested shelf into the next opening.
 */
#include "game/screens/economy/shop/ShopComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/DateTime.h"
#include "engine/draw/Atlas.h"
#include "game/model/economy/DealsOfTheDay.h"
#include "game/model/economy/IAPController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/PopupNotes.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(ShopComponent);

void ShopComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(useNewVerison);
    FIELD(useOfferWall);
    FIELD(RefreshCount);

    FIELD(scroll);
    FIELD(table);
    FIELD(btn_bundle);
    FIELD(btn_IAP);
    FIELD(btn_AD);
    FIELD(spr_gem);
    FIELD(btn_close);

    FIELD(scroll_new);
    FIELD(table_new);
    FIELD(go_Item);
    FIELD(btn_Item);
    FIELD(grid_Item);
    FIELD(go_continue);
    FIELD(btn_continue);
    FIELD(grid_contine);
    FIELD(go_bundle);
    FIELD(go_chests);
    FIELD(btn_bundle_new);
    FIELD(grid_bundle);
    FIELD(grid_chests);
    FIELD(go_iap);
    FIELD(btn_IAP_new);
    FIELD(grid_IAP);
    FIELD(go_hearts);
    FIELD(btn_hearts_new);
    FIELD(grid_hearts);
    FIELD(go_ads);
    FIELD(btn_AD_new);
    FIELD(btn_AD_heart);
    FIELD(btn_OfferWall);
    FIELD(grid_ads);
    FIELD(spr_gem_new);
    FIELD(go_DailyDeals);
    FIELD(grid_daily);
    FIELD(btn_Daily_Item);
    FIELD(btnDailyDeals);
    FIELD(goDailyDeals);
    FIELD(btn_close_new);
    FIELD(countDown);
    FIELD(shop120Panel);
    FIELD(scrollPanel);
    FIELD(go_old);
    FIELD(go_new);
    FIELD(trans_top);
    FIELD(ps_confetti);
    binder.Method("Refresh", this, &ShopComponent::Refresh);
    binder.Method("RefreshDailyData", this, &ShopComponent::RefreshDailyData);
}

// --- life cycle

void ShopComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
    b_isOpen = false;
    if (btn_Daily_Item) btn_Daily_Item->SetActive(false);
}

void ShopComponent::OnFirstFrame() {
    GenericMenuViewComponent::OnFirstFrame();
    // Runs on while the shop is closed too, so the deals are also replaced when their time ends
    // then.
    StartRoutine(updateTime(), "updateTime");
}

void ShopComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    IAPController::OnPurchaseSuccess.Add(this, &ShopComponent::onPurchaseSuccess);
    OnScrollTo.Add(this, &ShopComponent::ScrollToPage);
    Layout::OnScreenResized.Add(this, &ShopComponent::RefreshShopComponent);
}

// --- opening and closing

void ShopComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    b_isOpen = true;
    HideScreensBelow();
    // The layout is chosen before Refresh, which fills and scrolls the one selected by the same
    // flag.
    go_new->SetActive(useNewVerison);
    go_old->SetActive(!useNewVerison);
    Refresh();
    for (const auto& button : {btn_close, btn_close_new}) {
        if (button) button->SetCallback([] { UIController::Instance->Back(); });
    }

    // Taking the target also resets it, so a request counts for one opening and the next one
    // starts at the top.
    const EnumScroll page = std::exchange(TargetScroll, EnumScroll::none);
    if (page != EnumScroll::none) ScrollSoon(ShelfOf(page));
    initDailyDealsView();
    RefeshDailyDeals();
    // Sets the countdown at once; updateTime writes it only once per second, and an old time could
    // be visible until then.
    ShowTimeLeft(DealsOfTheDay::TicksLeft() / DateTime::TICKS_PER_SECOND);
    // Runs after the deals have been created and filled, as their cards take part. It is left out
    // when the list is about to scroll to a shelf.
    if (page == EnumScroll::none) PopInCards();
    VantorController::ReportShopDailyDealsShow();
    FlurryController::Report_AdBtn_Show();
}

void ShopComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    if (TopBarBaseController::Instance) TopBarBaseController::Instance->ShowTopBar();
}

void ShopComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    b_isOpen = false;
    ShowScreensBelow();
}

void ShopComponent::OnFinishHide() {
    GenericMenuViewComponent::OnFinishHide();
    // Done here and not in OnBeginHide, because the pictures are still needed while the closing
    // animation plays.
    if (Atlas* pictures = Atlas::Find("shop")) pictures->Release();
}

// ShowScreensBelow is the counterpart and undoes these steps, except for the dot, so a step added
// to one usually needs its opposite in the other.
void ShopComponent::HideScreensBelow() {
    OnCovering(true);
    MoveGame(false);
    FadeOutDialogs();
    if (TopComponent* bar = TopComponent::Instance) {
        bar->HideTop();
        bar->HideShopDot();
    }
    if (GameComponent::Instance) GameComponent::Instance->DisableTrail();
}

void ShopComponent::ShowScreensBelow() {
    OnCovering(false);
    MoveGame(true);
    FadeInDialogs();
    if (TopComponent::Instance) TopComponent::Instance->ShowTop();
    if (GameComponent::Instance) GameComponent::Instance->EnableTrail();
}

// Moves the score and tools out of the way, unless the world map covers them anyway.
void ShopComponent::MoveGame(bool in) {
    const GameComponent* game = GameComponent::Instance;
    const GenericMenuViewComponent* map = UIController::Instance->FindScreen(UIView::Kesh_WorldMapPanel);
    if (game && game->isShowing() && game->anim && !(map && map->isShowing())) game->anim->Play("start", in, true);
}

// The dialog from which the shop was opened stays open below it. It may be larger than the shop and would stand out.
void ShopComponent::FadeOutDialogs() {
    l_fadedDialogs.clear();
    for (const std::string& key : menuViewController->getExistingShowingComponents()) {
        GenericMenuViewComponent* screen = menuViewController->FindComponent(key);
        // A screen counts as a dialog if its root has a child named Veil. The shop itself is
        // skipped, or it would fade out while opening.
        const bool isDialog = screen && screen != this && screen->go_root && screen->go_root->Find("Veil");
        if (!isDialog || !screen->isShowing() || !screen->anim) continue;
        screen->anim->Play(screen->s_anim_open, false, true);
        // Remembers just the dialogs faded here, so that FadeInDialogs doesn't replay the
        // animation of others.
        l_fadedDialogs.emplace_back(screen);
    }
}

void ShopComponent::FadeInDialogs() {
    // The list is emptied as it is taken, so a dialog is faded in once per opening. One that has
    // closed in the meantime is skipped.
    for (const auto& dialog : std::exchange(l_fadedDialogs, {})) {
        if (dialog && dialog->isShowing()) dialog->anim->Play(dialog->s_anim_open);
    }
}

void ShopComponent::Refresh() {
    RefreshList();
    ScrollView* list = useNewVerison ? scroll_new.Get() : scroll.Get();
    if (list && list->GetPanel()) Tarvik::Utils::ResetScroll(*list->GetPanel());
}

// --- purchases

void ShopComponent::onPurchaseSuccess(const InAppPurchaseInfo& pack) {
    // The id prefix decides first: itemPack2 opens the note for tools, continuePack1 the one for
    // continues. Of the other packs, just the non-consumable ones change the list; gems and hearts
    // leave it as it is.
    if (!isShowing()) return;
    const auto announce = [&pack](UIView view) {
        UIController& screens = *UIController::Instance;
        // The amount is set before the note is put on top, so it appears with the right number.
        if (auto* note = dynamic_cast<PopupNote*>(screens.FindScreen(view))) note->Init(pack.amount);
        screens.AddViewOnTop(view);
    };
    if (pack.ID.starts_with("itemPack")) return announce(UIView::Kesh_Popup_ItemBuySus);
    if (pack.ID.starts_with("continuePack")) return announce(UIView::Kesh_Popup_ContinueBuySus);
    if (pack.iapItemType == IAPItemType::NonConsumable) RemoveOwnedPacks();
}
