#include "game/screens/TopComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/DailyRewardController.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/themes/ThemeController.h"
#include "game/records/InAppPurchaseInfo.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/session/GameController.h"
#include "game/ui/MyAnimationCurvePreset.h"
#include "game/ui/SimpleTweeners.h"

REGISTER_COMPONENT(TopComponent);

namespace {

bool CanTakeDailyReward() {
    const DailyRewardController* daily = DailyRewardController::Instance;
    return daily && daily->b_cachedDailyReward();
}

}  // namespace

void TopComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(TableObject);
    FIELD(uiTable_TopLeft);
    FIELD(panel_top);
    FIELD(grid_top);
    FIELD(grid_setting);

    FIELD(go_home);
    FIELD(btn_home);
    FIELD(spr_home);
    FIELD(go_gallery);
    FIELD(btn_gallery);
    FIELD(go_settings);
    FIELD(btn_settings);
    FIELD(go_daily);
    FIELD(btn_daily);
    FIELD(go_ach);
    FIELD(btn_ach);
    FIELD(go_theme);
    FIELD(btn_theme);
    FIELD(spr_theme);
    FIELD(go_ads);
    FIELD(btn_ads);
    FIELD(go_signIn);
    FIELD(btn_signIn);
    FIELD(go_earth);
    FIELD(go_earth_lock);
    FIELD(btn_earth);
    FIELD(go_globalShop);
    FIELD(btn_globalShop);

    FIELD(go_themeSale);
    FIELD(btn_themeSale);
    FIELD(spr_themeSale);
    FIELD(lbl_themeSale_price);
    FIELD(lbl_themeSale_timeLeft);

    FIELD(go_new_building);
    FIELD(ps_new_building);
    FIELD(go_ach_notif);
    FIELD(ps_ach);
    FIELD(go_earth_notif);
    FIELD(go_earthUpgrade_notif);
    FIELD(tweener_earthUpgrade_notify);
    FIELD(go_globalShop_notif);
}

// --- lifetime

void TopComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    for (const auto& hidden : {go_themeSale, go_ads, go_signIn}) Show(hidden, false);
    if (grid_top) grid_top_oldPos = grid_top->Object().LocalPosition();
    if (grid_setting) grid_setting_oldPos = grid_setting->Object().LocalPosition();
}

void TopComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    Listen(UIViews::OnUpdatedView, &TopComponent::UpdatedView);
    Listen(GameController::OnGameStart_LoadFromProgress, &TopComponent::InitFromProgress);
    AchievementController::OnCompletedAchievement.Add(this, &TopComponent::NewAchievement);
    TimeController::OnRefreshed.Add(this, &TopComponent::RefreshedTime);
    Texts::OnLanguageChanged.Add(this, &TopComponent::UpdateThemeSale);
    Listen(UIViews::OnFinishedTweening, &TopComponent::FinishedTweening);
    Listen(UIViews::OnWatchAd, &TopComponent::UpdateBtns);
    AdMediationController::OnIncentivizedAdClosed.Add(this, &TopComponent::UpdateBtns);
    IAPController::OnPurchaseSuccess.Add(this, &TopComponent::_onPurchaseSuccess);
    Listen(UIController::OnBeginShowEarth, &TopComponent::UIController_OnBeginShowEarth);
    GeoCamController::OnGeoCamSwitchDistantView.Add(this, &TopComponent::GeoCamController_OnGeoCamSwitchDistantView);
    ThemeController::OnFinishChangingTheme.Add(this, &TopComponent::UpdateTable);
}

void TopComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    FitPositionOfRightTopUI();
    FitTable();
    if (TableObject) {
        constexpr float FADE_SECONDS = 2;
        TweenAlpha* fade = TweenAlpha::Begin(*TableObject, FADE_SECONDS, 1);
        fade->from = 0;
        fade->animationCurve = MyAnimationTool::MyAnimationCurvePreset::Get("dou");
    }
    Show(go_new_building, PlayerData::AnyUnseenBuilding(ThemeController::s_theme));
    ShowDailyReward();
    InitCallbacks();
}

// The last stage may have unlocked it.
void TopComponent::UpdateEarthLock() {
    if (UIController::Instance) Show(go_earth_lock, !UIController::Instance->CanShowEarth());
}

void TopComponent::InitFromProgress(const Progress& /*progress*/) {
    if (anim) anim->Finish("DiscountInGame", true);
    if (UIController::Instance) Flights::Instance->CacheTrails();
}

// --- buttons per view

bool TopComponent::IsInCurrentView() const {
    const UIController* director = UIController::Instance;
    if (!director || !director->viewController) return false;
    const auto shown = director->viewController->getExistingShowingComponentsOfCurrentView();
    return std::ranges::find(shown, menuViewComponentType) != shown.end();
}

void TopComponent::UpdatedView(UIView view) {
    UIController* director = UIController::Instance;
    if (!director) return;
    const UIView current = director->currentViewEnum();
    const bool isMatch = current == UIView::Game_mp || current == UIView::MP_Result_Place;
    const bool isMatchMenu = current == UIView::MP_Main || current == UIView::MP_Char || current == UIView::MP_Skin;
    const bool changesKind = (isMatch && !b_mp) || (isMatchMenu && !b_mpMenu);

    if (changesKind && anim && isShowing() && IsInCurrentView()) {  // hides the old buttons and shows the new ones
        anim->Play("start", false, [this, view] {
            _UpdateView(view);
            if (GameController::Instance && GameController::Instance->m_mode == GameMode::Survival) anim->Play("start");
        });
    } else {
        _UpdateView(view);
    }
}

// Popups have no bar: the bar behind one is updated when the next screen shows it.
std::optional<UIView> TopComponent::FindViewWithBar() const {
    static constexpr auto NAMES = NamesOf(UIView{});
    const UIController* director = UIController::Instance;
    if (!director || !director->viewController) return {};
    for (const std::string& view : director->viewController->getExistingShowViews()) {
        const GenericMenuViewClass* definition = director->viewController->FindDefinition(view);
        const auto name = std::ranges::find(NAMES, view);
        if (!definition || name == NAMES.end()) continue;
        if (std::ranges::find(definition->l_components, menuViewComponentType) != definition->l_components.end())
            return static_cast<UIView>(name - NAMES.begin());
    }
    return {};
}

void TopComponent::_UpdateView(UIView view) {
    if (const std::optional<UIView> own = FindViewWithBar()) {
        UpdateMode(*own);
        ShowButtons(*own);
        if (go_signIn && go_signIn->IsActiveInHierarchy() && UIController::Instance->currentViewEnum() == UIView::Start)
            VantorController::ReportCheckInEnter("1");
        if (!b_sp) Show(go_ads, false);
        UpdateThemeSale();
    }
    if (grid_top && grid_setting) {
        Vec3 place = grid_top->Object().LocalPosition();
        place.x = grid_setting->Items().empty() ? grid_setting_oldPos.x : grid_top_oldPos.x;
        grid_top->Object().SetLocalPosition(place);
    }
    lastView = view;
}

void TopComponent::UpdateMode(UIView view) {
    b_sp = b_mp = b_mpMenu = false;
    b_title = view == UIView::Start;
    // The badge of a sale is smaller beside a board.
    const auto settle = [this](const char* set, bool moves) {
        if (!anim) return;
        if (moves)
            anim->Play(set);
        else
            anim->Finish(set, true);
    };
    switch (view) {
        case UIView::Game_mp:
        case UIView::MP_Result_Place: b_mp = true; break;
        case UIView::Game:
            b_sp = true;
            settle("DiscountInGame", lastView == UIView::Popup || lastView == UIView::Start);
            break;
        case UIView::Start:
            b_sp = true;
            settle("DiscountOutGame", lastView == UIView::Game);
            break;
        case UIView::MP_Main:
        case UIView::MP_Char:
        case UIView::MP_Skin: b_mpMenu = true; break;
        default: break;
    }
}

void TopComponent::ShowButtons(UIView view) {
    const GameController* session = GameController::Instance;
    if (!session) return;
    const bool isTitle = view == UIView::Start, isStage = session->IsLevelMode();
    const bool isNormal = session->m_mode == GameMode::Normal, isSurvival = session->m_mode == GameMode::Survival;

    Show(go_home, b_mp || (b_sp && !isTitle));
    Show(go_earth, b_sp && !isTitle && !isStage && !session->IsTutorialRunning());
    UpdateEarthLock();
    Show(go_globalShop, !b_mp && !b_mpMenu);
    Show(go_signIn, b_sp && isNormal && session->m_state == GameState::Start);
    Show(go_gallery, !isStage && !isSurvival && !session->IsTutorialRunning() && session->IsPlaying());
    if (spr_home) spr_home->SetSpriteName(isStage ? "icon_back" : "icon_home");
    if (spr_theme) spr_theme->SetSpriteName(ResourceController::GetFlagName(ThemeController::s_theme));
    if (!isStage)
        Show(go_theme, b_sp && PlayerData::Instance().SelectedDefaultMap);
    else if (session->IsPlaying())
        Show(go_theme, false);
    Show(go_ach, b_sp || b_mpMenu);
    Show(go_settings, b_sp || b_mpMenu);
}

void TopComponent::UpdateGrid() {
    if (const std::optional<UIView> own = FindViewWithBar()) ShowButtons(*own);
}

void TopComponent::FinishedTweening() {
    if (!IsInCurrentView()) return;
    InitCallbacks();
    RepositionGrids();
}

void TopComponent::HideShopDot() {
    PlayerData::Instance().bShowTipDailyDeals = false;
    Show(go_globalShop_notif, false);
}

// --- automatic updates

void TopComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    UpdateBtns();
    UpdateBadges();
    UpdateSaleTime();
}

// Not before or during a lesson. On the way to the first one, the game screen isn't shown yet.
void TopComponent::ShowDailyReward() {
    const GameComponent* game = GameComponent::Instance;
    const PlayerData& player = PlayerData::Instance();
    const bool isLesson = !player.b_showedTutorial || (game && game->isShowing() && game->b_showTutorial);
    Show(go_daily, b_sp && !isLesson && CanTakeDailyReward() && player.b_playedOnce);
}

void TopComponent::UpdateBadges() {
    ShowDailyReward();
    const AchievementController* medals = AchievementController::Instance;
    Show(go_ach_notif, medals && medals->b_available);
    Show(go_new_building, PlayerData::AnyUnseenBuilding(ThemeController::s_theme));
    Show(go_globalShop_notif, PlayerData::Instance().bShowTipDailyDeals);
    if (const UIController* director = UIController::Instance)
        director->ShowEarthBadges(go_earth_notif, go_earthUpgrade_notif, tweener_earthUpgrade_notify);
}

void TopComponent::UpdateBtns() {
    const GameController* session = GameController::Instance;
    if (session && session->m_mode == GameMode::Survival) return;
    const bool hasVideo = AdsController::HasVideo();
    const bool isNew = hasVideo && go_ads && !go_ads->IsActiveSelf();
    Show(go_ads, hasVideo);
    if (isNew) onAdsBtnShow();
}
