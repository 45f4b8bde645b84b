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

// The strip of hearts, gems and tickets over all screens. It shows and never decides: its counters follow the
// player's record by themselves. Rewards fly to its icons. Its plus buttons open the shop, from views that allow it.
class TopBarBaseController : public Component {
public:
    static inline Ref<TopBarBaseController> Instance;
    // Whether a stage lets the player go, though its board is on.
    static inline EventWithResult<bool> OnMayOpenShop{"TopBarBaseController.OnMayOpenShop"};

    Ref<Label> lbl_flightTicket, lbl_diamonds, lbl_HeartTime;
    Ref<Label> lbl_multiHeart;  // hearts beyond five
    Ref<Counter> hearts, gems, tickets;
    Ref<SceneObject> parent_Topbar;  // goes on and off; this component stays
    Ref<SceneObject> heartRight;     // marks that there are more than five
    Ref<Grid> heartGrid;             // five places; the first child of each is its heart
    Ref<ButtonColorsBase> btn_addDiamond, btn_addHeart;
    Ref<TweenLabel> twn_sharedTopBar;                                // counts lbl_diamonds
    Ref<SceneObject> trans_diamond, trans_ticket, trans_heartMulti;  // where rewards fly to
    Curve lbl_curve;                                                 // shapes a jump
    std::vector<UIView> view_canGotoShop{UIView::Start,         UIView::Game,
                                         UIView::Kesh_StageMap, UIView::Kesh_WorldMapPanel,
                                         UIView::Kesh_Gift,     UIView::Theme};

    // For whoever won't wait until they have counted; nobody has to.
    void RefreshTopUIData();
    void UpdateHeart(bool playAnim);     // hearts never jump
    void UpdateDiamonds(bool playAnim);  // nothing when the label shows that number already
    void UpdateTicket(bool playAnim);

    Vec3 GetHeartTrailPosition(int index) const;
    void HideTopBar();
    void ShowTopBar();

    bool canGoToShop() const;
    std::string GetTopViewSourceType() const;  // for reports
    void ViewToHeartShop() { OpenShop(ShopTarget::EnumScroll::heart); }
    void ViewToDiamondShop() { OpenShop(ShopTarget::EnumScroll::gems); }

    static std::string GetTime(int64_t seconds);  // "01:05", "120:00"
    std::string GetConfigTime() const;            // that one heart takes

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
