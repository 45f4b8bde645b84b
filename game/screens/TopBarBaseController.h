#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/ui/Counter.h"
#include "game/ui/TweenLabel.h"
#include "game/ui/UIButtonColors.h"
#include "game/ui/UIView.h"

#include <string>
#include <vector>

// The bar with hearts, gems and tickets above all screens. Its counters follow the player's record by themselves, and
// rewards fly to its icons. Its plus buttons open the shop where the current view allows it.
class TopBarBaseController : public Component {
public:
    static inline Ref<TopBarBaseController> Instance;
    // Whether the player may leave the stage although its board is shown.
    static inline EventWithResult<bool> OnMayOpenShop{"TopBarBaseController.OnMayOpenShop"};

    Ref<Label> lbl_flightTicket, lbl_diamonds, lbl_HeartTime;
    Ref<Label> lbl_multiHeart;  // number of hearts beyond five
    Ref<Counter> hearts, gems, tickets;
    Ref<SceneObject> parent_Topbar;  // shown and hidden; this component stays active
    Ref<SceneObject> heartRight;     // shown if there are more than five hearts
    Ref<Grid> heartGrid;             // five places; the first child of each is its heart
    Ref<ButtonColorsBase> btn_addDiamond, btn_addHeart;
    Ref<TweenLabel> twn_sharedTopBar;                                // animates lbl_diamonds
    Ref<SceneObject> trans_diamond, trans_ticket, trans_heartMulti;  // targets of flying rewards
    Curve lbl_curve;                                                 // easing of the jump
    std::vector<UIView> view_canGotoShop{UIView::Start,         UIView::Game,
                                         UIView::Kesh_StageMap, UIView::Kesh_WorldMapPanel,
                                         UIView::Kesh_Gift,     UIView::Theme};

    // Updates a counter at once. Optional: counters update themselves.
    void RefreshTopUIData();
    void UpdateHeart(bool playAnim);     // hearts have no jump animation
    void UpdateDiamonds(bool playAnim);  // does nothing if that number is already shown
    void UpdateTicket(bool playAnim);

    Vec3 GetHeartTrailPosition(int index) const;
    void HideTopBar();
    void ShowTopBar();

    bool canGoToShop() const;
    std::string GetTopViewSourceType() const;  // for analytics
    void ViewToHeartShop() { OpenShop(ShopTarget::EnumScroll::heart); }
    void ViewToDiamondShop() { OpenShop(ShopTarget::EnumScroll::gems); }

    static std::string GetTime(int64_t seconds);  // "01:05", "120:00"
    std::string GetConfigTime() const;            // time until a new heart

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnCreate() override { Instance = this; }
    void Bind(Binder& binder) override;

private:
    void OnViewChange(UIView /*view*/) { ConfigFromView(); }
    void ConfigFromView();
    void OpenShop(ShopTarget::EnumScroll page);
    void PlayJumpAnim(Label& label);

    bool _canGoShop = false;
};
