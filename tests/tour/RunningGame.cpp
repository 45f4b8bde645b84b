#include "tests/tour/RunningGame.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Settings.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/motion/Timeline.h"
#include "engine/net/Http.h"
#include "engine/net/RoomClient.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/DailyRewardController.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/StartComponent.h"
#include "game/screens/ads/BannerViewController.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/session/GameController.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "tests/support/Pace.h"
#include "tests/tour/Scenarios.h"

#include <cstdio>
#include <cstdlib>

namespace {

constexpr double FRAME_SECONDS = 0.05;  // large steps, because transitions aren't checked

const char* MissingPart() {
    if (!StartComponent::Instance) return "title screen";
    if (!GameController::Instance) return "session";
    return UIController::Instance ? nullptr : "country's scene";
}

void Open() {
    Scenes::Load("first");
    RunningGame::WaitForScene();
    Log::SetEnabled(false);  // errors are still printed
}

}  // namespace

GameController& RunningGame::Session() { return *GameController::Instance; }
UIController& RunningGame::Screens() { return *UIController::Instance; }

void RunningGame::Start(bool hasWindow) {
    Clock::UseManual(1'700'000'000);
    Random::SeedAll(1);
    Http::SetReachability(Reachability::None);
    if (hasWindow) {
        if (!Platform::Start({720, 1280})) std::exit(1);
        Frame::GetSteps().m_draw = nullptr;  // frames are drawn only when needed
    } else {
        Frame::GetSteps().m_pollInput = Input::BeginFrame;
        Frame::GetSteps().m_takeAnswers = [] {
            Http::RunCallbacks();
            RoomClient::RunCallbacks();
        };
    }
    EnableAllFeatures();
    Open();
    PlayerData& player = PlayerData::Instance();
    player.b_showedTutorial = player.SelectedDefaultMap = player.b_showTicket = true;
    player.UnlockTheme("US");
    PlayerData::SaveAndWrite();
    Clock::SetManualStep(FRAME_SECONDS);
    Settle();
}

void RunningGame::Relaunch() {
    Timelines::KillAll();
    Scenes::Clear();
    Open();
    Settle();
}

void RunningGame::WaitForScene() {
    constexpr int MAX_FRAMES = 600;
    const auto isThere = [] { return !MissingPart() && Session().m_state != GameState::Init; };
    for (int i = 0; i < MAX_FRAMES && !isThere(); ++i) Pace::Frames(1);
    const char* missing = MissingPart();
    if (!missing) return;
    std::fprintf(stderr, "The game didn't start: the %s is missing. Were the assets built?\n", missing);
    std::exit(1);
}

void RunningGame::Settle() {
    constexpr int MAX_FRAMES = 300, AFTERWARDS = 12;  // until texts are sharp and small animations have ended
    const auto isMoving = [] {
        const GeoCamController* flight = GeoCamController::Instance;
        return Screens().viewController->IsTweening() || Screens().viewController->b_updatedViews() ||
               (flight && !flight->IsIdle());
    };
    int frames = 0;
    do Pace::Frames(1), WaitForScene();
    while (isMoving() && ++frames < MAX_FRAMES);
    Pace::Frames(AFTERWARDS);
    WaitForScene();
}

void RunningGame::SetWindow(Shapes::Size size) {
    if (Window::IsOpen())
        Window::SetSize(size.i_width, size.i_height);
    else
        Screen::SetSizeWithoutWindow(size.i_width, size.i_height);
}

// It is loaded anew for each screen, within two seconds. Offers appear one after the other.
void RunningGame::ShowBanner() {
    constexpr int FRAMES = 90;
    Settings::Set("advertising.banner", "clips");
    AdsController::HideBanner();
    if (Screens().CanShowBannerThisView()) {
        BannerViewController::GetInstance()->ShowBanner();  // makes room if one was loaded before
        AdsController::ShowBanner();
    }
    Pace::Frames(FRAMES);
}

void RunningGame::ShowOffers() {
    PlayerData::Instance().b_playedOnce = true;
    PlayerData::Instance().d_dailyReward = 0;
    DailyRewardController::Instance->CheckDailyReward();
    Http::SetReachability(Reachability::LocalNetwork);
    AdMediationController::Instance->b_hasVideo = true;
}

void RunningGame::EndVideos() {
    Http::SetReachability(Reachability::None);
    AdMediationController::Instance->b_hasVideo = false;
}

// Uses the back key as players do, because the world map closes with an animation.
void RunningGame::BackToTheTitle() {
    if (Screens().currentViewEnum() == UIView::MP_Result_Place) {  // Escape doesn't leave while the others still play
        UIController_MP::Instance->Result_Home();
        Settle();
    }
    if (Screens().currentView() != "Start" && Session().m_state != GameState::Start) {
        if (Session().IsLevelMode())
            StageDirector::Instance->LeaveStage();
        else
            Session().Quit(true);
        Settle();
    }
    constexpr int MAX_PRESSES = 20;  // rewards that fly to their counters ignore the key for two seconds
    const auto isAway = [] {         // the title's own question can't be confirmed, because the program would end
        return Screens().currentView() != "Start" || StartComponent::Instance->b_showingCont;
    };
    for (int i = 0; i < MAX_PRESSES && isAway(); ++i) {
        Screens().FindScreen(Screens().currentViewEnum())->HandleKeys(true, false);
        Settle();
    }
    while (Screens().viewController->l_menuStack().size() > 1) Screens().RemoveViewOnTop(), Settle();
}
