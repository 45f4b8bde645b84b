#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "game/model/ads/AdMediationController.h"
#include "game/records/ThemeRecords.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UITweener.h"
#include "game/ui/UIView.h"

#include <functional>
#include <optional>
#include <string>

// The bar of buttons that lead away from a screen. What it shows follows from view and mode, the
// table in _UpdateView. Views that have "Top" among their components show it.
//
// Sources: TopComponent.cpp (which buttons show), ...Places (where), ...Motion (the bar makes room and comes
// back), ...Buttons (what they do), ...Sale (a theme on sale).
class TopComponent : public GenericMenuViewComponent {
public:
    static inline Ref<TopComponent> Instance;
    static inline Event<> OnHeartsMissing{"TopComponent.OnHeartsMissing"};  // the world map wants one
    // The lower edge of a stage's aims; none without a stage.
    static inline EventWithResult<std::optional<Vec3>> OnAskWhereAimsEnd{"TopComponent.OnAskWhereAimsEnd"};
    static inline Event<> onAdsBtnShow{"TopComponent.onAdsBtnShow"};  // for a video that has come
    static inline const bool& showBanner = AdMediationController::b_isBannerVisible;

    Ref<GenericMenuViewBtn> btn_home;  // its action comes from the in-game screen

    void _UpdateView(UIView view);  // takes the view that shows the bar; this one is only remembered
    void ShowWhetherEarthIsOpen();
    void FitPositionOfRightTopUI();
    void FitTable();
    void UpdateGrid();  // the first lesson has ended
    void UpdateBtns();  // something was bought, a video watched
    void UpdateThemeSale();
    void UpdateTable();

    // --- out of the way and back
    void HideTop();  // for the shop
    void ShowTop();
    void HideShopDot();  // the new deals were seen
    void PlayRestartAni(UIView view);
    void PlayFadeCloseAnim();
    void PlayOpenAnim();
    void PlayFadeInOnEarth(const std::function<void()>& act) {  // the world map has closed
        if (act) act();
    }

    void NewHighestLevel();  // sparks
    void NewAchievement(std::string id);
    void ReportVantorAchievementShow();

    void addListeners() override;
    void OnBeginShow() override;
    void OnBeginShowStartTweens() override;
    void OnFinishShow() override;
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

    static const char* FindThemeOnSale();  // the first that the player lacks, or none

private:
    // --- what shows
    bool IsTopInView() const;
    std::optional<UIView> ViewOfBar() const;
    void Classify(UIView view);
    void ShowButtons(UIView view);
    void Show(const Ref<SceneObject>& object, bool on);
    void MarkGrids();
    void UpdateBadges();
    void ShowDailyReward();
    void UpdateSaleTime();
    void UpdatedView(UIView view);
    void OnAddView(UIView /*view*/) { FitTable(); }
    void InitFromProgress(const struct Progress& progress);
    void RefreshedTime();
    void FinishedTweening();
    void _onPurchaseSuccess(const struct InAppPurchaseInfo& /*product*/) { UpdateBtns(); }
    void UIController_OnBeginShowEarth();
    void GeoCamController_OnGeoCamSwitchDistantView(bool isDistant);

    // --- what the buttons do (TopComponentButtons.cpp)
    void InitCallbacks();
    void OpenAchievements();
    void OpenSignIn();
    void OpenGallery();
    void OpenSettings();
    void OpenWorldMap();
    void OpenShop();

    Ref<SceneObject> TableObject;  // at the left: what comes and goes
    Ref<Table> uiTable_TopLeft;
    Ref<Panel> panel_top;
    Ref<Grid> grid_top,
        grid_setting;  // a row each; the left one moves up when the right one is empty
    Vec3 grid_top_oldPos, grid_setting_oldPos;

    Ref<SceneObject> go_gallery, go_settings, go_home, go_daily, go_ach, go_theme, go_themeSale;
    Ref<SceneObject> go_signIn, go_ads, go_earth, go_globalShop;
    Ref<SceneObject> go_earth_lock;  // a press then tells when it opens
    Ref<GenericMenuViewBtn> btn_gallery, btn_settings, btn_daily, btn_ach, btn_theme, btn_themeSale;
    Ref<GenericMenuViewBtn> btn_signIn, btn_ads, btn_earth, btn_globalShop;
    Ref<SpriteWidget> spr_home, spr_theme, spr_themeSale;
    Ref<Label> lbl_themeSale_price, lbl_themeSale_timeLeft;

    // --- badges
    Ref<SceneObject> go_new_building, go_ach_notif, go_earth_notif, go_earthUpgrade_notif, go_globalShop_notif;
    Ref<UITweener> tweener_earthUpgrade_notify;
    Ref<SceneObject> ps_new_building, ps_ach;

    // What was shown last: one player's view, a match, the menu of matches; or none of them.
    bool b_sp = false, b_mp = false, b_mpMenu = false;
    UIView lastView = UIView::Achievement;
    std::optional<ThemeDiscountInfo> sale_update;
    int i_frames = 0;  // since the table was placed
};
