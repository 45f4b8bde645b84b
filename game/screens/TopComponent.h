#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "game/model/ads/AdMediationController.h"
#include "game/records/ThemeRecords.h"
#include "game/screens/stages/StageAims.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UITweener.h"
#include "game/ui/UIView.h"

#include <functional>
#include <optional>
#include <string>

// The bar of buttons that lead to other screens. Its buttons depend on view and mode, see the table in _UpdateView.
// Views that list "Top" as a component show it.
//
// Sources: TopComponent.cpp (which buttons are shown), ...Places (positions), ...Motion (animations), ...Buttons
// (actions), ...Sale (a theme on sale).
class TopComponent : public GenericMenuViewComponent {
public:
    static inline Ref<TopComponent> Instance;
    static inline Event<> OnHeartsMissing{"TopComponent.OnHeartsMissing"};  // the world map needs a heart
    static inline Event<> onAdsBtnShow{"TopComponent.onAdsBtnShow"};        // a video has become available
    static inline const bool& showBanner = AdMediationController::b_isBannerVisible;

    Ref<GenericMenuViewBtn> btn_home;  // its action is set by the in-game screen

    void _UpdateView(UIView view);  // updates the buttons if this view shows the bar; otherwise only remembers it
    void UpdateEarthLock();
    void FitPositionOfRightTopUI();
    void FitTable();
    void UpdateGrid();  // after the tutorial
    void UpdateBtns();  // after a purchase or a video
    void UpdateThemeSale();
    void UpdateTable();

    // --- hiding and showing again
    void HideTop();  // while the shop is open
    void ShowTop();
    void HideShopDot();  // the new deals were seen
    void PlayRestartAni(UIView view);
    void PlayFadeCloseAnim();
    void PlayOpenAnim();
    void PlayFadeInOnEarth(const std::function<void()>& act) {  // after the world map was closed
        if (act) act();
    }

    void NewHighestLevel();  // plays sparks
    void NewAchievement(std::string id);
    void ReportVantorAchievementShow();

    void addListeners() override;
    void OnBeginShow() override;
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

    static const char* FindThemeOnSale();  // the first one that the player doesn't own, or nullptr

private:
    // --- display
    bool IsInCurrentView() const;
    std::optional<UIView> FindViewWithBar() const;
    void UpdateMode(UIView view);
    void ShowButtons(UIView view);
    void Show(const Ref<SceneObject>& object, bool on);
    void RepositionGrids();
    void PutSettingsAboveTown();
    Vec2 FindPlaceAtGoals(const SceneObject& parent, const StageAims::Areas& goals) const;
    bool HasRoomForSale() const;
    void UpdateBadges();
    void ShowDailyReward();
    void UpdateSaleTime();
    void UpdatedView(UIView view);
    void InitFromProgress(const struct Progress& progress);
    void RefreshedTime();
    void FinishedTweening();
    void _onPurchaseSuccess(const struct InAppPurchaseInfo& /*product*/) { UpdateBtns(); }
    void UIController_OnBeginShowEarth();
    void GeoCamController_OnGeoCamSwitchDistantView(bool isDistant);

    // --- actions of the buttons (TopComponentButtons.cpp)
    void InitCallbacks();
    void OpenAchievements();
    void OpenSignIn();
    void OpenGallery();
    void OpenSettings();
    void OpenWorldMap();
    void OpenShop();

    Ref<SceneObject> TableObject;  // column at the left, with buttons that are often shown and hidden
    Ref<Table> uiTable_TopLeft;
    Ref<Panel> panel_top;
    Ref<Grid> grid_top, grid_setting;  // one row each; the left one moves up if the right one is empty
    Vec3 grid_top_oldPos, grid_setting_oldPos;

    Ref<SceneObject> go_gallery, go_settings, go_home, go_daily, go_ach, go_theme, go_themeSale;
    Ref<SceneObject> go_signIn, go_ads, go_earth, go_globalShop;
    Ref<SceneObject> go_earth_lock;  // locked: a press shows when it opens
    Ref<GenericMenuViewBtn> btn_gallery, btn_settings, btn_daily, btn_ach, btn_theme, btn_themeSale;
    Ref<GenericMenuViewBtn> btn_signIn, btn_ads, btn_earth, btn_globalShop;
    Ref<SpriteWidget> spr_home, spr_theme, spr_themeSale;
    Ref<Label> lbl_themeSale_price, lbl_themeSale_timeLeft;

    // --- badges
    Ref<SceneObject> go_new_building, go_ach_notif, go_earth_notif, go_earthUpgrade_notif, go_globalShop_notif;
    Ref<UITweener> tweener_earthUpgrade_notify;
    Ref<SceneObject> ps_new_building, ps_ach;

    // What was shown last: a view of the single-player game, a match, the menu of matches, or none of them.
    bool b_sp = false, b_mp = false, b_mpMenu = false;
    bool b_title = false;  // also below a dialog
    UIView lastView = UIView::Achievement;
    std::optional<ThemeDiscountInfo> sale_update;
};
