// Tutorial, the tip at the building shop, and animated fingers for a player who hesitates.

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Trail.h"
#include "engine/motion/Timeline.h"
#include "engine/net/Http.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/world/buildings/Keshbuybuildbtn.h"
#include "game/session/GameController.h"
#include "game/session/milestones/KeshGameAchievementController.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenUtils.h"

namespace {

constexpr int SHOP_LEVEL = 5;  // the shop opens once a building of this level was reached

UITweenerAnimation* FindAnimation(const Ref<SceneObject>& object) {
    return object ? object->Get<UITweenerAnimation>() : nullptr;
}

}  // namespace

// --- tutorial: two guided swipes; the next touch continues the game

void GameComponent::StartTutorial() {
    if (!b_showTutorial || !go_tutorial) return;
    for (UITweener* tweener : go_tutorial->GetAllInChildren<UITweener>(true)) Tarvik::Utils::ResetTween(*tweener, 0);
    go_tutorial->SetActive(true);
    ShowTutorialStep();
}

void GameComponent::ShowTutorialStep() {
    Timelines::Kill("lesson");
    if (!go_tutorial || !go_tutorial->IsActiveSelf()) return;
    const bool isLast = i_tutorialStep >= i_tutorialStepTotal - 1;
    if (lbl_tutorial) lbl_tutorial->SetKey(isLast ? LastSentence() : "tutorial" + Format::Number(i_tutorialStep + 1));
    if (isLast) CloseTutorialLater();
    Show(go_tut1, i_tutorialStep == 0);
    Show(go_tut2, i_tutorialStep == 1);
    if (go_tut1 && i_tutorialStep == 0) SwipeHand(*go_tut1, {2, 0}, {2, 3});
    if (go_tut2 && i_tutorialStep == 1) SwipeHand(*go_tut2, {0, 1}, {3, 1});
}

std::string GameComponent::LastSentence() const {
    if (b_repeatsLesson) return "tutorialOver";
    return b_backAfterTutorial && !IsChosenGameNext() ? "tutorialBack" : "tutorial3";
}

// The player had chosen a stage or match.
bool GameComponent::IsChosenGameNext() const {
    const UIController_Global* root = UIController_Global::Instance;
    return b_backAfterTutorial && root && root->a_afterLesson;
}

// The last sentence stays long enough to be read, whatever the player does. A chosen game follows without a touch.
void GameComponent::CloseTutorialLater() {
    constexpr double SECONDS = 4;
    if (!b_repeatsLesson) KeepLastSentence();
    if (IsChosenGameNext()) EndTutorialAfter(SECONDS);
}

void GameComponent::KeepLastSentence() {
    constexpr double READ_SECONDS = 1.5;
    d_lessonClosesFrom = Clock::GameTime() + READ_SECONDS;
}

// Waits while another screen covers the board. Does nothing if the player has gone home meanwhile.
void GameComponent::EndTutorialAfter(double seconds) {
    const auto leave = [this] {
        if (!GameController::Instance->IsTutorialRunning()) return;
        if (!UIController::Instance->IsBoardFree()) return EndTutorialAfter(1);
        EndTutorial();
    };
    Sequence().SetId("lesson").SetTarget(this).AppendInterval(seconds).AppendCallback(leave);
}

// Repeats until the lesson is over. Re-enabling the trail makes it start at the hand.
void GameComponent::SwipeHand(SceneObject& hand, Cell from, Cell to) {
    const TileViewController* board = Board();
    const SceneObject* start = board ? board->trans_tile(from.x, from.y) : nullptr;
    const SceneObject* end = board ? board->trans_tile(to.x, to.y) : nullptr;
    auto* way = hand.Get<TweenPosition>();
    UITweenerAnimation* sets = FindAnimation(&hand);
    if (!start || !end || !way || !sets) return;
    way->from = start->Position();
    way->to = end->Position();
    hand.SetActive(false);
    hand.SetPosition(way->from);
    hand.SetActive(true);
    const float seconds = sets->Play("swipe");
    Sequence().SetId("lesson").SetTarget(this).AppendInterval(seconds).AppendCallback([this] { ShowTutorialStep(); });
}

void GameComponent::_OnMove(const MoveEvent& move) {
    FlyGems(move);
    if (!b_showTutorial || i_tutorialStep >= i_tutorialStepTotal - 1) return;
    ++i_tutorialStep;
    ShowTutorialStep();
}

void GameComponent::_OnAnyInput() {
    const bool isLast = b_showTutorial && i_tutorialStep >= i_tutorialStepTotal - 1;
    if (isLast && Clock::GameTime() >= d_lessonClosesFrom) EndTutorial();
    if (Clock::GameTime() >= d_newBuildingSeenAfter) CloseNewBuilding();
}

void GameComponent::EndTutorial() {
    b_showTutorial = false;
    Timelines::Kill("lesson");
    if (TopComponent::Instance) TopComponent::Instance->UpdateGrid();
    Show(go_tutorial, false);
    if (b_backAfterTutorial && UIController_Global::Instance) UIController_Global::Instance->EndTutorial();
}

void GameComponent::SetTrails(bool on) {
    for (const Ref<Trail>& trail : tutorialTrails) {
        if (trail) trail->SetEnabled(on);
    }
}

// --- building shop

void GameComponent::UpdateShopButton() { Show(btn_BuyBuild, HighestLevel() >= SHOP_LEVEL && !IsInStage()); }

void GameComponent::_OnNewHighestLevel() {
    const int level = HighestLevel();
    UpdateShopButton();  // an inactive button can't show its tip
    if (level == SHOP_LEVEL && tip_BuyBuild) b_buyTipIsDue = true;
    if (level != SHOP_LEVEL || !btn_BuyBuild || !btn_BuyBuild->IsActiveSelf()) return;
    VantorController::ReportShopIconShow("1", KeshShopBuildingController::HaveADCell() ? "1" : "2");
}

// The notice of a new building has priority. After a stage, which has no shop, the tip waits for the next classic game.
void GameComponent::ShowDueTip() {
    const bool isMerging = GameController::Instance->gc_tileMap.f_timer > 0;  // also for a swipe in this frame
    if (!b_buyTipIsDue || isMerging || IsNewBuildingShown() || !HintManager::CanShowHint()) return;
    if (!btn_BuyBuild || !btn_BuyBuild->IsActiveInHierarchy()) return;
    b_buyTipIsDue = false;
    AnalyticsController::LogEvent("Shop_icon_guide");
    VantorController::ReportShopIconGuide("1");
    ShowBuyBuilding();
    FlurryController::LogEvent("sp_buildingShop_tutorial", "show", "1");
}

void GameComponent::ShowBuyBuilding() {
    constexpr float FADE_SECONDS = 0.3f;
    if (!HintManager::Show(tip_BuyBuild, HintManager::For(HintManager::TIP_SECONDS + FADE_SECONDS))) return;
    if (FindAnimation(btn_BuyBuild)) FindAnimation(btn_BuyBuild)->Play("showBuyBuilding");
    CallLater("HideBuyTip", HintManager::TIP_SECONDS, [this] { HideBuyTip(); });
}

void GameComponent::HideBuyTip() {
    if (tip_BuyBuild && tip_BuyBuild->IsShown()) FindAnimation(btn_BuyBuild)->Play("closeBuyBuilding");
}

void GameComponent::PressShop() {
    if (!UIController::Instance) return;
    if (tip_BuyBuild && tip_BuyBuild->IsShown()) {
        AnalyticsController::LogEvent("Shop_icon_click");
        FlurryController::LogEvent("sp_buildingShop_tutorial", "clicked", "1");
    } else {
        AnalyticsController::LogEvent("Shop_icon");
    }
    const bool wasSuggested = finger_build && finger_build->IsShown();
    Keshbuybuildbtn::ENTER_WITH_SUGGESTION = wasSuggested;
    UIController::Instance->Game_BuyBuild();

    const bool hasVideo = KeshShopBuildingController::HaveADCell();
    VantorController::ReportShopIconClick(hasVideo ? "1" : "2");
    if (hasVideo) FlurryController::LogEvent("sp_buildingShop_ads_btn_clicked");
    if (wasSuggested) FlurryController::LogEvent("sp_buildingShop_suggestion", "clicked", "1");
    FlurryController::LogEvent("sp_buildingShop_ads", "request_ads",
                               AdsController::CanShowIncentivizedAd() ? "has_ads" : "no_ads");
    FlurryController::LogEvent("sp_buildingShop_ads", "network",
                               Http::GetReachability() == Reachability::None ? "no_net" : "has_net");
}

// --- animated fingers

void GameComponent::_OnIdle(bool rests) {
    if (rests) return ShowFinger();
    if (!KeshGameAchievementController::NeedShowTutorial()) ActiveAdBoxFinger(false);
}

void GameComponent::ShowFinger() {
    if (!KeshGameAchievementController::Instance || !finger_build || !finger_AdBox) return;
    const bool canDraw = KeshGameAchievementController::CanDraw();
    const bool hasVideo = KeshGameAchievementController::CanGetRewardByAds();
    if (canDraw && (!hasVideo || Random::Effects().Value() < 0.5f)) return ActiveAdBoxFinger(true);
    ActiveBuildingFinger(hasVideo);
}

void GameComponent::ActiveBuildingFinger(bool visible) {
    if (!finger_build) return;
    if (!visible) return finger_build->Hide();
    const auto isIdle = [] { return InputController::Instance && InputController::Instance->IsPlayerIdle(); };
    if (HintManager::Show(finger_build, isIdle)) FlurryController::LogEvent("sp_buildingShop_suggestion", "show", "1");
}

void GameComponent::ActiveAdBoxFinger(bool visible) {
    constexpr float SECONDS = 6;
    if (!finger_AdBox) return;
    if (!visible) return finger_AdBox->Hide();
    if (!b_hasPointedAtBox) b_hasPointedAtBox = HintManager::Show(finger_AdBox, HintManager::For(SECONDS));
}

// When the switch is used for the first time, a text explains it.
void GameComponent::ExplainLevels() {
    constexpr const char* TOLD_KEY = "told_levels";
    if (Preferences::Int(TOLD_KEY, 0)) return;
    if (HintManager::Show(tip_levels, HintManager::For(HintManager::TIP_SECONDS))) Preferences::SetInt(TOLD_KEY, 1);
}

// Called when the box was opened.
void GameComponent::DeActiveAll() {
    b_hasPointedAtBox = false;
    ActiveBuildingFinger(false);
    ActiveAdBoxFinger(false);
}
