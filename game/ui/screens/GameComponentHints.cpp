// What helps and what is new: the first lesson, the tip at the shop of building tiles, fingers for
// a player who rests, a building that was reached for the first time.

#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Trail.h"
#include "engine/motion/Timeline.h"
#include "engine/net/Http.h"
#include "game/ads/model/AdsController.h"
#include "game/core/GameController.h"
#include "game/data/PlayerData.h"
#include "game/services/AnalyticsController.h"
#include "game/services/FlurryController.h"
#include "game/services/VantorController.h"
#include "game/shell/ResourceController.h"
#include "game/stage/model/KeshGameAchievementController.h"
#include "game/themes/model/ThemeController.h"
#include "game/ui/framework/TweenUtils.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/TopComponent.h"
#include "game/ui/screens/root/UIController.h"
#include "game/world/model/KeshShopBuildingController.h"

namespace {

constexpr int SHOP_LEVEL = 5;  // the highest building that opens the shop
// The name under which the delayed closing is filed, so that Timelines::Kill can find and cancel
// it before another notice opens.
constexpr const char* CLOSE_NEW_BUILDING = "game_new_building_close";

// Null if either the object or its animation is missing, so callers test the result before they
// play anything.
UITweenerAnimation* SetsOf(const Ref<SceneObject>& object) {
    return object ? object->Get<UITweenerAnimation>() : nullptr;
}

}  // namespace

// --- the first lesson: two guided swipes, and the next touch goes on alone

void GameComponent::StartTutorial() {
    if (!b_showTutorial || !go_tutorial) return;
    // Rewound before the object is switched on, so that the lesson opens from the start of its
    // animations.
    for (UITweener* tweener : go_tutorial->GetAllInChildren<UITweener>(true)) Tarvik::Utils::ResetTween(*tweener, 0);
    go_tutorial->SetActive(true);
    ShowTutorialStep();
}

void GameComponent::ShowTutorialStep() {
    // Steps count from 0, texts from 1. With three steps in all, step 0 shows "tutorial1", and
    // step 2 shows "tutorialOver" if the lesson leads back to the title, else "tutorial3". Neither
    // picture shows at that last step.
    const bool isOver = b_backAfterTutorial && i_tutorialStep >= i_tutorialStepTotal - 1;
    if (lbl_tutorial) lbl_tutorial->SetKey(isOver ? "tutorialOver" : "tutorial" + Format::Number(i_tutorialStep + 1));
    Show(go_tut1, i_tutorialStep == 0);
    Show(go_tut2, i_tutorialStep == 1);
}

void GameComponent::_OnMove(const MoveEvent& move) {
    // Comes before the lesson's test, because gems are held back for moves outside the lesson too.
    HoldGemsBack(move);
    // Moves stop counting at the last step: with three steps, two moves lead from 0 to 2, and a
    // third leaves it there.
    if (!b_showTutorial || i_tutorialStep >= i_tutorialStepTotal - 1) return;
    ++i_tutorialStep;
    ShowTutorialStep();
}

void GameComponent::_OnAnyInput() {
    // Before the last step a touch does nothing here; only moves carry the lesson on.
    if (b_showTutorial && i_tutorialStep >= i_tutorialStepTotal - 1) EndTutorial();
}

void GameComponent::EndTutorial() {
    // Cleared first, so that another touch can't end the lesson and save a second time.
    b_showTutorial = false;
    UIController* director = UIController::Instance;
    if (TopComponent::Instance) TopComponent::Instance->UpdateGrid();
    Show(go_tutorial, false);
    PlayerData::Instance().b_showedTutorial = true;
    // Written before the screen changes, so the lesson already counts as seen when the player is
    // taken back.
    PlayerData::SaveAndWrite();
    if (b_backAfterTutorial && director) director->Game_ReturnAfterTutorial();
}

void GameComponent::SetTrails(bool on) {
    for (const Ref<Trail>& trail : tutorialTrails) {
        if (trail) trail->SetEnabled(on);
    }
}

// --- the shop of building tiles

void GameComponent::UpdateShopButton() { Show(btn_BuyBuild, HighestLevel() >= SHOP_LEVEL && !IsInStage()); }

// Works in two parts: the tip appears at each new highest level from SHOP_LEVEL on, while the icon
// is reported at exactly that level. Reaching 5 can do both, reaching 6 only shows the tip again,
// and 4 merely refreshes the button.
void GameComponent::_OnNewHighestLevel() {
    const int level = HighestLevel();
    UpdateShopButton();  // a button that is off can't show its tip
    if (level >= SHOP_LEVEL && tip_BuyBuild) {
        constexpr double TIP_SECONDS = 5;
        AnalyticsController::LogEvent("Shop_icon_guide");
        VantorController::ReportShopIconGuide("1");
        ShowBuyBuilding();
        // A call left from an earlier tip would close this one too soon: with level 6 reached
        // three seconds after level 5, it would vanish after two.
        StopCalls("HideBuyTip");
        CallLater("HideBuyTip", TIP_SECONDS, [this] { HideBuyTip(); });
        FlurryController::LogEvent("sp_buildingShop_tutorial", "show", "1");
    }
    // During a stage UpdateShopButton has switched the button off, so nothing is reported then.
    if (level != SHOP_LEVEL || !btn_BuyBuild || !btn_BuyBuild->IsActiveSelf()) return;
    VantorController::ReportShopIconShow("1", KeshShopBuildingController::HaveADCell() ? "1" : "2");
}

void GameComponent::ShowBuyBuilding() {
    Show(tip_BuyBuild, true);
    if (SetsOf(btn_BuyBuild)) SetsOf(btn_BuyBuild)->Play("showBuyBuilding", true, true);
}

// Cancels the waiting call first, so closing by hand isn't followed by a second closing. The tip
// is switched off only when the animation ends; until then it has to stay active to be seen.
void GameComponent::HideBuyTip() {
    StopCalls("HideBuyTip");
    UITweenerAnimation* sets = SetsOf(btn_BuyBuild);
    if (!sets || !tip_BuyBuild || !tip_BuyBuild->IsActiveSelf()) return;
    sets->Play("closeBuyBuilding", true, [this] { Show(tip_BuyBuild, false); });
}

void GameComponent::PressShop() {
    UIController* director = UIController::Instance;
    // Without that screen the request is still passed on, but none of the reports below are made.
    if (!director || !director->HasScreen(UIView::Kesh_BuyBuilding))
        return director ? director->Game_BuyBuild() : void();

    if (tip_BuyBuild && tip_BuyBuild->IsActiveSelf()) {
        AnalyticsController::LogEvent("Shop_icon_click");
        FlurryController::LogEvent("sp_buildingShop_tutorial", "clicked", "1");
    } else {
        AnalyticsController::LogEvent("Shop_icon");
    }
    // Has to be read before the next line switches the finger off; afterwards it would be false
    // every time.
    const bool wasSuggested = finger_build && finger_build->IsActiveSelf();
    ActiveBuildingFinger(false);
    director->Game_BuyBuild();

    const bool hasVideo = KeshShopBuildingController::HaveADCell();
    VantorController::ReportShopIconClick(hasVideo ? "1" : "2");
    if (hasVideo) FlurryController::LogEvent("sp_buildingShop_ads_btn_clicked");
    if (wasSuggested) FlurryController::LogEvent("sp_buildingShop_suggestion", "clicked", "1");
    FlurryController::LogEvent("sp_buildingShop_ads", "request_ads",
                               AdsController::CanShowIncentivizedAd() ? "has_ads" : "no_ads");
    FlurryController::LogEvent("sp_buildingShop_ads", "network",
                               Http::GetReachability() == Reachability::None ? "no_net" : "has_net");
}

// --- fingers

void GameComponent::_OnRest(bool rests) {
    // When the rest ends the building finger goes at once, but the one at the box stays for as
    // long as NeedShowTutorial holds.
    if (rests) return ShowFinger();
    ActiveBuildingFinger(false);
    if (!KeshGameAchievementController::NeedShowTutorial()) ActiveAdBoxFinger(false);
}

void GameComponent::ShowFinger() {
    if (!KeshGameAchievementController::Instance || !finger_build || !finger_AdBox) return;
    const bool canDraw = KeshGameAchievementController::CanDraw();
    const bool hasVideo = KeshGameAchievementController::CanGetRewardByAds();
    // If only a draw is possible, the box gets the finger; if only a video is, the shop does. With
    // both, chance gives each about half. With neither, the call below hides the shop's finger.
    if (canDraw && (!hasVideo || Random::Effects().Value() < 0.5f)) return ActiveAdBoxFinger(true);
    ActiveBuildingFinger(hasVideo);
}

void GameComponent::ActiveBuildingFinger(bool visible) {
    if (!finger_build) return;
    // Reported only on the change from hidden to visible, so it has to be tested before SetActive;
    // repeated calls while the finger shows add nothing.
    if (visible && !finger_build->IsActiveSelf()) FlurryController::LogEvent("sp_buildingShop_suggestion", "show", "1");
    finger_build->SetActive(visible);
}

void GameComponent::ActiveAdBoxFinger(bool visible) { Show(finger_AdBox, visible); }

void GameComponent::DeActiveAll() {
    ActiveBuildingFinger(false);
    ActiveAdBoxFinger(false);
}

// --- a building that was never reached before

void GameComponent::InitNewBuilding() {
    if (!anim_new_building) return;
    if (btn_new_building) {
        btn_new_building->SetCallback([this] {
            // The level is read when the button is pressed, not when it is set up, so the button
            // opens the building that was announced last.
            UIController::Instance->Game_New_Building(i_new_building);
            CloseNewBuilding();
        });
    }
    // A closing still waiting from an earlier notice would otherwise play on the animation that is
    // being reset here.
    Timelines::Kill(CLOSE_NEW_BUILDING);
    anim_new_building->StopAll();
    anim_new_building->Reset("unlock_open", false);
    anim_new_building->Object().SetActive(false);
    i_new_building = HighestLevel();
}

void GameComponent::New_Building_Notif() {
    if (!anim_new_building) return;
    i_new_building = HighestLevel();
    const ResourceController* pictures = ResourceController::Instance;
    // If no picture is found the notice still opens, with whatever picture and size it had before.
    const Sprite* building = pictures ? pictures->GetBuildingSprite(ThemeController::s_theme, i_new_building) : nullptr;
    if (spr_new_building && building) {
        constexpr float MOST_HEIGHT = 250;
        spr_new_building->SetSprite(building);
        const Vec2 size = building->Size();
        // Only shrinks, and keeps the proportions: 300 by 500 becomes 150 by 250, while 100 by 80
        // stays as it is.
        const float height = std::min(MOST_HEIGHT, size.y);
        spr_new_building->SetSize(static_cast<int>(height * size.x / size.y), static_cast<int>(height));
    }
    constexpr double SECONDS = 4;
    // Starts the four seconds afresh when a second building follows quickly.
    Timelines::Kill(CLOSE_NEW_BUILDING);
    // A closing animation still under way would finish by switching off the object that the next
    // line switches on.
    anim_new_building->Stop("unlock_close");
    anim_new_building->Object().SetActive(true);
    anim_new_building->Play("unlock_open", true, true);
    Sequence()
        .AppendInterval(SECONDS)
        .AppendCallback([this] { CloseNewBuilding(); })
        .SetId(CLOSE_NEW_BUILDING)
        .SetTarget(this);
}

// Off in the end: what can't be seen must not take touches from the board.
void GameComponent::CloseNewBuilding() {
    // After a press on the button the timed closing is still waiting and would play the animation
    // again. Callers must have made sure that anim_new_building exists.
    Timelines::Kill(CLOSE_NEW_BUILDING);
    anim_new_building->Play("unlock_close", true, [this] { anim_new_building->Object().SetActive(false); });
}
