#pragma once

#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/InputCommands.h"
#include "engine/motion/Timeline.h"
#include "engine/net/Http.h"
#include "engine/platform/Window.h"
#include "game/board/TileViewController.h"
#include "game/model/services/EventRecorder.h"
#include "game/rules/BoardText.h"
#include "game/screens/StartComponent.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "tests/game/model/player/RecordFixture.h"

// The complete game with all its screens, controlled by keys and commands.
class GameFixture : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        // An earlier test may have left a window or a screen of another size.
        Window::SetSize(720, 1280);
        Screen::SetSizeWithoutWindow(720, 1280);
        Http::SetReachability(Reachability::LocalNetwork);  // build machines may have no network
        Input::Reset();
        m_pollBefore = std::exchange(Frame::GetSteps().m_pollInput, Input::BeginFrame);
        Open();
    }
    void TearDown() override {
        Frame::GetSteps().m_pollInput = m_pollBefore;
        Input::Reset();
        Http::SetReachability(std::nullopt);
        RecordFixture::TearDown();
    }

    // Waits until the title screen or the continued game is open.
    static void Open() {
        EventRecorder::Clear();
        Scenes::Load("first");
        while (!UIController::Instance || Session().m_state == GameState::Init) Frames(1);
        Settle();
    }
    // Restarts the game with what is on the disk, as after the window was closed.
    void Relaunch() {
        Timelines::KillAll();
        Scenes::Clear();
        Preferences::Open(m_folder);
        Open();
    }

    static UIController& Screens() { return *UIController::Instance; }
    static GameController& Session() { return *GameController::Instance; }
    static std::string View() { return Screens().currentView(); }
    static StartComponent& Title() { return *StartComponent::Instance; }

    // Waits until all views are at rest.
    static void Settle() {
        do Frames(1);
        while (Screens().viewController->IsTweening() || Screens().viewController->b_updatedViews());
        Frames(40);
    }
    static void Press(Key key) {
        Input::Press(key, true);
        Input::Press(key, false);
        Frames(2);
    }
    static void PressEnter() {
        Input::Type("\n");
        Frames(2);
    }
    // Waits first, because a screen ignores a second Enter within a second.
    static void PressEnterLater() {
        Frames(70);
        PressEnter();
    }
    static void Click(GenericMenuViewBtn* button) {
        ASSERT_TRUE(button);
        ASSERT_TRUE(button->Object().IsActiveInHierarchy());
        button->clicked();
        Settle();
    }
    // Taps with a finger, so covered, disabled or missing buttons don't react.
    static void Tap(const Component& button) {
        const Vec2 middle = InputCommands::locate(button.Object().Path());
        Input::HandleTouch(0, TouchPhase::Began, middle);
        Input::HandleTouch(0, TouchPhase::Ended, middle);
        Frames(2);
    }

    // Accepts the country that new players get, and waits until it is open.
    static void TakeTheFirstCountry() {
        ASSERT_EQ(View(), "Theme");
        PressEnterLater();
        Frames(300);
        Settle();
    }
    static void SkipTutorials() {  // skips the tutorial and the introductions of tools
        for (const char* tool : {"rewind", "remove", "renew", "upgrade"}) PlayerData::SetSeenTool(tool);
        Preferences::SetInt("told_milestones", 1);
        PlayerData::Instance().b_showedTutorial = true;
        PlayerData::Instance().SelectedDefaultMap = true;
        // Gifts with tickets open another screen: the first one, and the one that makes a country affordable.
        PlayerData::Instance().b_showTicket = PlayerData::Instance().b_buyTicket = true;
        PlayerData::Instance().UnlockTheme("US");
        PlayerData::SaveAndWrite();
    }
    static void SetBoard(const std::string& rows) {
        std::string error;
        GC::GC_TileMap& rules = Session().gc_tileMap;
        ASSERT_TRUE(BoardText::Read(rows, rules.self_tileMap, rules.d_self_tileInstances, error)) << error;
    }
    // Starts a classic game on a board without a possible merge or undo.
    static void StartGame() {
        SkipTutorials();
        Click(Title().btn_sp);
        ASSERT_EQ(View(), "Game");
        SetBoard("1,2,3,4/3,1,2,1/2,3,4,2/1,2,1,0");
        Session().gc_stack.Init();
        Screens().tileView->InitFromPlayer();
    }
    static size_t CountReports(std::string_view part) {
        return static_cast<size_t>(std::ranges::count_if(
            EventRecorder::All(), [part](const std::string& event) { return event.find(part) != std::string::npos; }));
    }

private:
    void (*m_pollBefore)() = nullptr;
};
