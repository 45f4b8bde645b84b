// The shelves and their cards.

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Label.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/screens/economy/shop/ShopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/ui/WidgetUtils.h"

namespace {

auto BuyCallback(const std::string& id) {
    // The id is captured by value, because the button calls this after the list of ids in AddPacks
    // or AddBundles is gone.
    return [id] { IAPController::Purchase(id); };
}

void Empty(const SceneObject& parent) {
    // Iterates over a copy, so it doesn't matter whether destroying a card changes the parent's
    // own list.
    for (SceneObject* card : std::vector<SceneObject*>(parent.Children().begin(), parent.Children().end())) {
        card->SetActive(false);  // excluded from the layout until it is destroyed
        card->Destroy();
    }
}

// Reserves space on the shelf for all rows of its cards.
void GrowShelf(const Grid& cards) {
    constexpr int GAP = 12;
    const SceneObject* space = cards.Object().Parent()->Find("Room");
    if (!space) return;  // shelves of large cards adapt by themselves
    // Rounds up to whole rows and counts at least one, so a shelf without cards keeps the height
    // of a single row. Seven cards at three per line give (7 + 2) / 3 = 3 rows; with cells 100
    // high the space becomes 3 * 100 - 12 = 288.
    const int rows =
        std::max(1, (static_cast<int>(cards.Items().size()) + cards.i_maxPerLine - 1) / cards.i_maxPerLine);
    space->Get<Widget>()->SetHeight(rows * static_cast<int>(cards.f_cellHeight) - GAP);
}

}  // namespace

// Returns the packs listed in the configuration, or the default ones.
std::vector<std::string> ShopComponent::ConfiguredList(const char* key, std::vector<std::string> byDefault) {
    const auto text = AppConfigController::GetInstance()->getCustomData(key);
    std::vector<std::string> named;
    // A configured list replaces the default as a whole; the two are not merged. A missing or
    // unreadable value yields the default, whereas a readable but empty list is used as it is, and
    // BuildShelves then hides the gems.
    return text && Json::Read(*text, named) ? named : byDefault;
}

void ShopComponent::RefreshList() {
    ClearLists();
    // Must be set before the list is built, because AddVideos and BuildOldList read it.
    b_offersVideos = AdsController::CanShowIncentivizedAd();
    if (useNewVerison)
        BuildShelves();
    else
        BuildOldList();
    AddButton(useNewVerison ? btn_close_new : btn_close);
    // The deal cards survive a rebuild, but ClearLists has dropped their buttons, so they are
    // registered again.
    for (const auto& deal : btnAd) {
        if (deal) AddButton(deal->btn);
    }
}

// Empties both layouts, whichever is in use. Resetting i_current makes ScrollToSelection treat the
// next selection as new, even if it has the same index as before.
void ShopComponent::ClearLists() {
    for (const auto& grid : {grid_bundle, grid_chests, grid_IAP, grid_ads, grid_hearts, grid_Item, grid_contine})
        Empty(grid->Object());
    Empty(table->Object());
    l_btns.clear();
    m_keys.Clear();
    i_current = -1;
}

void ShopComponent::BuildShelves() {
    AddPacks({"itemPack1", "itemPack2", "itemPack3"}, btn_Item, grid_Item->Object(), "find no _l_items:");
    AddPacks({"continuePack1", "continuePack2", "continuePack3"}, btn_continue, grid_contine->Object(),
             "find no _l_countines:");
    go_bundle->SetActive(AddBundles(Bundles::Others, btn_bundle_new, grid_bundle->Object()) > 0);
    go_chests->SetActive(AddBundles(Bundles::Chests, btn_bundle_new, grid_chests->Object()) > 0);
    AddVideos();
    const auto gems = ConfiguredList("shopIAP_gem", {"coinPack1", "coinPack2", "coinPack3", "coinPack4"});
    AddPacks(gems, btn_IAP_new, grid_IAP->Object(), "find no gems:");
    go_iap->SetActive(!gems.empty());
    AddHearts();
    // The cards are placed first, then the shelf gets its height, and the table comes last,
    // because it stacks shelves whose heights may just have changed.
    for (const auto& grid : {grid_bundle, grid_chests, grid_IAP, grid_ads, grid_hearts, grid_Item, grid_contine}) {
        grid->Reposition();
        GrowShelf(*grid);
    }
    repositionTable();
}

void ShopComponent::BuildOldList() {
    AddBundles(Bundles::All, btn_bundle, table->Object());
    if (b_offersVideos) btn_AD->Copy(&table->Object(), false, true);
    AddPacks(ConfiguredList("shopIAP_gem", {"coinPack1", "coinPack2", "coinPack3", "coinPack4"}), btn_IAP,
             table->Object(), "find no gems:");
    table->Reposition();
}

// --- cards

void ShopComponent::AddButton(GenericMenuViewBtn* button) {
    l_btns.emplace_back(button);
    m_keys.Add(button, KeyboardMatrix::Vertical());
}

void ShopComponent::AddPacks(const std::vector<std::string>& ids, const Ref<ShopBtn>& card, SceneObject& parent,
                             const char* complaint) {
    for (const std::string& id : ids) {
        const InAppPurchaseInfo* pack = IAPController::FindPack(id);
        if (!Ensure(pack, "{}{}", complaint, id)) continue;
        ShopBtn& made = Tarvik::Utils::InstantiateTo(parent, *card, true);
        // The pack id gives the card the same name after each rebuild, which lets
        // RefreshAndSelectAgain find its button by path.
        made.Object().SetName(id);
        made.Init(*pack, BuyCallback(id));
        AddButton(made.btn);
    }
}

int ShopComponent::AddBundles(Bundles bundles, const Ref<ShopPackageBtn>& card, SceneObject& parent) {
    int count = 0;
    for (const std::string& id : ConfiguredList(
             "shopIAP_bundle", {"bundle1", "bundle2", "bundle3", "headstartBuilding", "doubleGem", "freeItemTwoTimes",
                                "freeItemTwoTimesUpgrade", "freeItemFiveTimes", "remove_ads"})) {
        // bundle2 is a chest by its prefix, headstartBuilding is not. When chests are requested,
        // the next line therefore keeps bundle2 and skips headstartBuilding; for Others it is the
        // reverse, and All keeps both.
        const bool isChest = id.starts_with("bundle") || id == "special_offer";  // its tools don't last either
        if (bundles != Bundles::All && (bundles == Bundles::Chests) != isChest) continue;
        const InAppPurchaseInfo* pack = IAPController::FindPack(id);
        // An id without a pack is reported, while a pack that may not be shown, such as one
        // already owned, is skipped silently. Neither is counted, and a count of 0 hides the
        // shelf.
        if (!Ensure(pack, "find no bundle:{}", id) || !GameUtils::CanShowBundle(id)) continue;
        ShopPackageBtn& made = Tarvik::Utils::InstantiateTo(parent, *card, true);
        made.Object().SetName(id);
        made.Init(*pack, BuyCallback(id));
        AddButton(made.btn);
        ++count;
    }
    return count;
}

std::vector<SceneObject*> ShopComponent::BundleCards() const {
    std::vector<SceneObject*> cards = grid_bundle->Items();
    for (SceneObject* chest : grid_chests->Items()) cards.push_back(chest);
    return cards;
}

void ShopComponent::AddHearts() {
    for (const char* id : {"heartsPack10", "heartsPack50", "heartsPack200"}) {
        const InAppPurchaseInfo* pack = IAPController::FindPack(id);
        if (!Ensure(pack, "find no hearts:{}", id)) continue;
        ShopHeartsPackageBtn& made = Tarvik::Utils::InstantiateTo(grid_hearts->Object(), *btn_hearts_new, true);
        made.Object().SetName(id);
        made.Init(*pack, BuyCallback(id));
        AddButton(made.btn);
    }
    go_hearts->SetActive(true);
}

void ShopComponent::AddVideos() {
    go_ads->SetActive(b_offersVideos);
    if (!b_offersVideos) return;
    const std::string gems = Format::Text(Texts::Get("shop_video_gems"), GameSettings::Instance().i_adsReward);
    AddVideo(btn_AD_new, &UIController::Shop_WatchAD).Find("Text")->Get<Label>()->SetText(gems);
    AddVideo(btn_AD_heart, &UIController::Shop_WatchAD_ForHeart);
    if (useOfferWall) AddVideo(btn_OfferWall, &UIController::Shop_WatchAD);
}

SceneObject& ShopComponent::AddVideo(const Ref<SceneObject>& card, void (UIController::*press)()) {
    SceneObject& made = card->Copy(&grid_ads->Object(), false, true);
    auto* button = made.Get<GenericMenuViewBtn>();
    // The handler is a pointer to a member function, applied to the UIController that exists when
    // the button is pressed.
    button->SetCallback([press] { (UIController::Instance.Get()->*press)(); });
    AddButton(button);
    return made;
}
