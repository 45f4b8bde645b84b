#pragma once

#include "engine/scene/Routine.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/screens/economy/shop/ShopBtn.h"
#include "game/screens/economy/shop/ShopDailyDealsBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <string>
#include <vector>

// The shop: a list of shelves with cards. It is rebuilt from hidden templates each time it opens; one-time packs that
// the player already owns are left out.
//
// Sources: ShopComponent.cpp (opening, purchases), ...Lists (shelves and cards), ...Deals (daily deals), ...Motion
// (card animations, scrolling to a shelf).
class UIController;

class ShopComponent : public GenericMenuViewComponent, public ShopTarget {
public:
    static inline Ref<ShopComponent> Instance;
    static inline Event<bool> OnCovering{"ShopComponent.OnCovering"};  // true: the shop now covers the game

    bool useNewVerison = true;  // true: shelves; false: a single list of bundles and gems
    bool useOfferWall = false;
    int RefreshCount = 3;  // daily deals per day

    void Refresh();  // rebuilds the list and scrolls to its start
    void RefreshList();
    void repositionTable();
    void RefreshShopComponent();  // call it when the window has been resized
    void _ScrollToHearts() { ScrollSoon(go_hearts); }
    void _ScrollToGems() { ScrollSoon(go_iap); }
    void _ScrollToItem() { ScrollSoon(go_Item); }
    void _ScrollToContinue() { ScrollSoon(go_continue); }

    // --- daily deals
    void initDailyDealsView();
    void RefeshDailyDeals();
    void RefreshEndTime();
    void RefreshDailyData();

    void addListeners() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnBeginHide() override;
    void OnFinishHide() override;
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void onPurchaseSuccess(const InAppPurchaseInfo& pack);
    void HideScreensBelow();
    void ShowScreensBelow();
    static void MoveGame(bool in);
    void FadeOutDialogs();
    void FadeInDialogs();

    // --- shelves and cards (ShopComponentLists.cpp)
    void ClearLists();
    void BuildShelves();
    void BuildOldList();
    void AddPacks(const std::vector<std::string>& ids, const Ref<ShopBtn>& card, SceneObject& parent,
                  const char* complaint);
    enum class Bundles { All, Chests, Others };
    int AddBundles(Bundles bundles, const Ref<ShopPackageBtn>& card, SceneObject& parent);
    std::vector<SceneObject*> BundleCards() const;
    void AddHearts();
    void AddVideos();
    SceneObject& AddVideo(const Ref<SceneObject>& card, void (UIController::*press)());
    void AddButton(GenericMenuViewBtn* button);
    static std::vector<std::string> ConfiguredList(const char* key, std::vector<std::string> byDefault);

    void ShowDeals();
    Routine updateTime();
    void ShowTimeLeft(int64_t seconds);

    // --- animations (ShopComponentMotion.cpp)
    void ScrollSoon(const Ref<SceneObject>& shelf);
    SceneObject* TopShelf() const;  // the first one that isn't scrolled away
    void ScrollTo(const SceneObject* shelf);
    void ScrollToPage(EnumScroll page);
    const Ref<SceneObject>& ShelfOf(EnumScroll page) const;
    void PopInCards();
    void RemoveOwnedPacks();
    void RefreshAnimated();
    void RefreshAndSelectAgain();
    void TurnDealsOver();
    void UpdateVideoCards();
    void ScrollToSelection();

    // --- old layout
    Ref<ScrollView> scroll;
    Ref<Table> table;
    Ref<ShopPackageBtn> btn_bundle;
    Ref<ShopBtn> btn_IAP;
    Ref<SceneObject> btn_AD;
    Ref<SpriteWidget> spr_gem;
    Ref<GenericMenuViewBtn> btn_close;

    // --- layout with shelves
    Ref<ScrollView> scroll_new;
    Ref<Table> table_new;
    Ref<SceneObject> go_Item, go_continue, go_bundle, go_chests, go_iap, go_hearts, go_ads, go_DailyDeals;
    Ref<ShopBtn> btn_Item, btn_continue, btn_IAP_new;
    Ref<ShopPackageBtn> btn_bundle_new;
    Ref<ShopHeartsPackageBtn> btn_hearts_new;
    Ref<SceneObject> btn_AD_new, btn_AD_heart, btn_OfferWall;
    Ref<Grid> grid_Item, grid_contine, grid_bundle, grid_chests, grid_IAP, grid_hearts, grid_ads, grid_daily;
    Ref<SpriteWidget> spr_gem_new;
    Ref<SceneObject> btn_Daily_Item, goDailyDeals;
    Ref<ShopDailyDealsBtn> btnDailyDeals;
    std::vector<Ref<ShopDailyDealsBtn>> btnAd;
    Ref<GenericMenuViewBtn> btn_close_new;
    Ref<Label> countDown;
    Ref<Panel> shop120Panel, scrollPanel;
    Ref<SceneObject> go_old, go_new;  // the two layouts
    Ref<SceneObject> trans_top;       // target position when scrolling to a shelf
    Ref<SceneObject> ps_confetti;

    std::vector<Ref<GenericMenuViewComponent>> l_fadedDialogs;
    bool bRefesh = false;         // new deals were due at the last draw
    bool b_offersVideos = false;  // the current list contains videos
    std::vector<Ref<GenericMenuViewBtn>> l_btns;
    int i_current = -1;  // last selection by the arrow keys that the list has scrolled to
};
