#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/records/CPData.h"
#include "game/screens/ads/promotion/CrossPromotionTypes.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class CrossPromotionCategoryBtn;
class CrossPromotionGenericBtn;
class CrossPromotionViewBtn;
class Table;
class TweenColor;
class TweenTransform;
class UITweenerAnimation;

// The drawer of other games. Collapsed, it shows a row of games at the bottom of the screen; expanded, banners and
// pages of icons. The drawer slides between three positions, and a state is complete when its slide has ended:
//
//   drawer->StartRoutine(drawer->setCPState(CrossPromotionViewState::HideToShowCP));
//
// It is part of the first scene; everything but this component is inactive until it is needed. Pictures are loaded when
// they become visible, one card per frame. Sources: ...States.cpp (states and slides), ...Row.cpp (selection of games
// for the row), ...Pages.cpp (tabs, banners, icons), ...Clicks.cpp (button actions).
class CrossPromotionViewController : public Component {
public:
    using State = CrossPromotionViewState;
    using Category = CrossPromotionCategoryType;
    using GenericBtns = std::vector<Ref<CrossPromotionGenericBtn>>;
    // Returns false to prevent the drawer from opening.
    using ExternalActivateCPPanelConstraint = std::function<bool()>;

    static inline Event<> OnCPPanelShown{"CrossPromotion.OnCPPanelShown"};
    static inline Event<> OnCPPanelDisabled{"CrossPromotion.OnCPPanelDisabled"};
    static inline Event<> OnCPPanelHidden{"CrossPromotion.OnCPPanelHidden"};
    static inline Event<> OnCPPanelSmallScreen{"CrossPromotion.OnCPPanelSmallScreen"};
    static inline Event<> OnCPPanelFullScreen{"CrossPromotion.OnCPPanelFullScreen"};

    static CrossPromotionViewController* GetInstance() { return _Instance; }

    // --- games
    void Init();
    void onRemoteAppConfigFetched() { Init(); }
    bool HasUnits(CPType type) const { return _cpTypeMap.contains(type); }

    // --- states; the routine can be started on the drawer itself
    Routine setCPState(State cpvs, bool showQuit = false, bool force = false);
    void finishTransform();  // called when a slide ends
    void backPreviousState();
    void activeCPUI(bool b);
    void setExternalCPActivateConstraint(ExternalActivateCPPanelConstraint func);
    bool CanShow() const { return !externalActivateCPPanelConstraint || externalActivateCPPanelConstraint(); }
    State getCurrentState() const { return currentState; }
    bool isInCPFullScreen() const { return currentState == State::FullScreenCP; }
    bool canClick() const { return !isInCPFullScreen(); }  // whether the screen below accepts clicks
    Category getCurrencyCategory() const { return currentCategory; }
    bool isConnectinServer() const { return false; }

    // --- clicks
    void clickedViewBtn(CrossPromotionViewBtnType cpvb);
    void clickedCategory(Category type);
    void clickedGenericBtn(const CPUnitData& cud);
    void toggleCPPage();
    void clickedPreviousPage();
    void clickedNextPage();

    // --- bubble on the title screen
    void showBubble();

    std::string s_hotSpriteName = "CP_ui_text_hot", s_newSpriteName = "CP_ui_text_new";

    static Category getCPCategoryType(std::string_view s);  // case-insensitive
    static CPType getCPTypeByCategoryType(Category type);

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnPause(bool paused) override;
    void Bind(Binder& binder) override;

private:
    using Units = std::vector<CPUnitData>;
    const Units& UnitsOf(CPType type) const;
    Units PromotedUnits() const;  // units for the row, without this game

    // --- states
    void BeginState(State from, bool showQuit);
    void SlideIn(State from);
    static bool IsAway(State state) { return state == State::Disable || state == State::HideCP; }
    void PrepareOffScreen();
    bool IsFilled() const;
    void ChangePages(bool toFull);
    void playCPView(SceneObject* t_from, SceneObject* t_to, float duration, bool noChecking, bool disableAfter);
    void playCPBG(bool _forward);
    void BlockTouches(bool covers);
    void ShowArrow(bool pointsUp);

    // --- row at the bottom
    void getBotCPBtn();
    void enableBotPromotionBtn(bool b);
    void updateBotPromotionBtn();

    // --- full screen
    void getFullPageCPBtn();
    void getCPBannerBtn();
    void enableCategoryBar(bool b);
    void enablePromotionInfo(bool b);
    void enableFeaturePage(bool b);
    void enableIconPage(bool b);
    void featurePageUpdate();
    void updateFullPagePromotion();
    void updateCategoryPageData();
    void loadFullScreenPage();
    void SpaceBanners();
    void loadFullPageIcon();
    void updateCategoryBtn();
    void btnChecking();

    // --- loading queue, one picture per frame
    void queueBtnLoadingData(CrossPromotionGenericBtn& btn, CPUnitData data);
    void resetQueue();
    void startLoading();
    Routine loadQueuingData();

    static inline Ref<CrossPromotionViewController> _Instance;

    std::map<CPType, Units> _cpTypeMap;
    bool _inited = false;
    ExternalActivateCPPanelConstraint externalActivateCPPanelConstraint;

    Ref<SceneObject> go_cpRoot;
    Ref<SceneObject> go_getRefBotBtnNormalContainer, go_getRefBotBtnFeatureContainer;
    Ref<SceneObject> go_getRefFullPageBtnContainer, go_getRefFeatureBannerPage;
    std::vector<Ref<CrossPromotionCategoryBtn>> list_crossPromotionCategoryBtn;
    GenericBtns list_bot_crossPromotionBtn, list_bot_crossPromotionFeatureBtn;
    GenericBtns list_fullPage_Banner, list_fullPage_crossPromotionBtn;
    Ref<SceneObject> go_botCPBtnList, go_categoryList, go_fullPageBanner, go_fullPageIcon, go_quitAppBtnSet;
    Ref<SceneObject> go_inventedLine;  // note below the row, shown while all promoted games are invented
    Ref<Table> uiTable_fullPageBanner;
    Ref<SceneObject> go_openCPIcon;
    Ref<TweenTransform> tt_page;
    Ref<TweenColor> tc_bg;
    Ref<CrossPromotionViewBtn> btn_previousPage, btn_nextPage;
    Ref<SceneObject> tran_hide, tran_start, tran_end;  // positions of the drawer: hidden, collapsed, expanded
    Ref<SceneObject> m_currentPlace;                   // the one where it is, unless it moves

    State currentState = State::Disable, previousState = State::Disable;
    int i_changes = 0;  // counts state changes, so that a waiting slide can detect a newer one
    Category currentCategory = Category::Feature;
    int currentPage = 0, currentCategoryOwnedPage = 0;
    Ref<CrossPromotionGenericBtn> btn_bubble;
    Ref<UITweenerAnimation> twn_bubble;
    Units list_currentFullPageBanner;
    bool needQuitAppBtnSet = false;
    std::vector<std::pair<Ref<CrossPromotionGenericBtn>, CPUnitData>> _queuingLoadingBtnList;
};
