// Checks the keyboard on every screen: Escape goes back one step, Enter triggers the main action, the arrow keys reach
// all buttons, and the screens below don't react. New screens are included automatically; only exceptions are listed
// here.

#include "engine/data/Settings.h"
#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/UiCamera.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/tour/Scenarios.h"

#include <map>
#include <set>

namespace {

constexpr std::array ARROWS = {Key::Up, Key::Down, Key::Left, Key::Right};

// Names of views or scenarios.
using Names = std::set<std::string>;

// The view after Escape, where it isn't the one below.
const std::map<std::string, std::string> VIEW_AFTER_ESCAPE = {
    {"title", "Popup"},  // asks whether to quit
    {"bubble", "Popup"},
    {"waiting game", "Start"},  // returns to the first half of the title screen
    {"quit", "Popup"},          // a second Escape would end the program
    {"like", "Popup_Comment"},  // "no" asks for a comment
    {"Game", "Game"},           // only its button in the corner leaves a game
    {"game over", "Result"},
    {"Result", "Start"},
    {"drawer up", "Result"},  // closes the drawer
    {"other games", "Result"},
    {"new landmark", "Kesh_StageMap"},  // closes only the message about it
    {"help with landmarks", "Kesh_BuildingUpgrade"},
    {"Kesh_WorldMapPanel", "Kesh_WorldMapPanel"},  // closes after the globe's animation
    {"use a tool", "GameOver"},                    // "no" ends the game
    {"Reorder_Building", "Popup"},
    {"Kesh_Gift", "Kesh_StageMap"},
    {"Wheel", "Wheel"},          // has to be turned first
    {"a tool to keep", "Game"},  // keeps it
    {"Theme_Loading_Game", "Theme_Loading_Game"},
    {"Connecting", "Connecting"},
    {"Logging_In", "Logging_In"},
    {"Kesh_About", "Settings"},
    {"first choice", "Theme"},  // can't be declined
};

// Scenarios in which Enter does the opposite of what the screen's WaitsForChoice says.
const Names ENTER_EXCEPTIONS = {
    "saucer",  // Enter catches it
    "tool",    // Enter uses it
    "drawer up", "other games",
    // The globe is still flying.
    "world map", "map of Russia", "map of the UK", "map of France", "map of Hong Kong", "map of China",
    "first choice",  // nothing to select in these three
    "country for sale", "country to come",
    "double gems",  // no video is available for these three
    "a building at once", "wheel for a video",
    "Kesh_NewAchiDialog",  // opened without a milestone
};

// Screens that use the arrow keys for something else, or are followed by another one too soon.
const Names ARROW_EXCEPTIONS = {"Game",  "Headstart_DC", "Headstart_Upgrade", "game over",
                                "Theme", "CP_Quit",      "drawer up",         "other games"};

// Buttons that are only reachable by touch, by the end of their path.
constexpr std::array TOUCH_ONLY_BUTTONS = {
    "Planet/Ball", "Others/Stages", "Rows/Sensitivity", "Rows/About",   "Close/Reset",  "Sheet/Close",
    "/Info",       "Plate/No",      "Open/Touch",       "Open/Upgrade", "Locked/Touch",
};

class Keys : public GameFixture {
protected:
    static constexpr int UNVEILING_FRAMES = 60;  // frames until a new landmark has appeared
    static constexpr int TRAVEL_FRAMES = 300;    // frames until another country is loaded

    void SetUp() override {
        EnableAllFeatures();
        Settings::Set("advertising.rewarded", "");  // otherwise each game would begin with an offer
        GameFixture::SetUp();
    }
    void TearDown() override {
        GameFixture::TearDown();
        Settings::Load({});
    }
    void Visit(const Scenario& scenario) {
        ASSERT_NO_FATAL_FAILURE(PrepareVisit(scenario));
        if (!scenario.l_steps.empty()) {
            scenario.l_steps.back()();
            Settle();
        }
        if (scenario.s_view != "GameOver") Frames(UNVEILING_FRAMES);  // the result follows by itself
        ASSERT_EQ(View(), scenario.s_view);
    }
    // All but the last step.
    void PrepareVisit(const Scenario& scenario) {
        m_scenario = &scenario;
        const bool isOnTitle = Screens().viewController->l_menuStack().size() == 1 && View() == "Start" &&
                               Session().m_mode == GameMode::Normal && Session().m_state == GameState::Start;
        if (!isOnTitle) Relaunch();
        if (Title().b_showingCont) Title().ShowCont(false);
        SkipTutorials();
        Screens().RemoveAllViews(UIView::DailySignIn);
        Settle();
        for (size_t i = 0; i + 1 < scenario.l_steps.size(); ++i) {
            scenario.l_steps[i]();
            Settle();
        }
    }
    bool IsListed(const Names& names) const {
        return names.contains(m_scenario->s_name) || names.contains(m_scenario->s_view);
    }
    static GenericMenuViewComponent& Top() { return *Screens().FindScreen(Screens().currentViewEnum()); }
    static std::string Board() { return Session().gc_tileMap.self_tileMap.ToIDs(); }

    std::string ExpectedAfterBack() const {
        for (const std::string& name : {m_scenario->s_name, m_scenario->s_view}) {
            if (const auto found = VIEW_AFTER_ESCAPE.find(name); found != VIEW_AFTER_ESCAPE.end()) return found->second;
        }
        return Screens().viewController->l_menuStack().at(1)->view;
    }

    // Returns all buttons that the arrow keys can reach, in any order of presses.
    static std::set<const GenericMenuViewBtn*> ReachableButtons() {
        KeyboardMenu& keys = Top().m_keys;
        std::set<const GenericMenuViewBtn*> reached;
        std::set<int> seen;
        for (std::vector<int> todo = {keys.i_selected}; !todo.empty();) {
            const int from = todo.back();
            todo.pop_back();
            for (const Key arrow : ARROWS) {
                keys.i_selected = from;
                Press(arrow);
                reached.insert(keys.Selected());
                if (seen.insert(keys.i_selected).second) todo.push_back(keys.i_selected);
            }
        }
        return reached;
    }
    static bool CanBeTouched(const GenericMenuViewBtn& button) {
        const auto* area = button.Object().Get<Collider>();
        if (!area || !area->IsActiveAndEnabled() || !area->IsPressable()) return false;
        const Vec3 middle = button.Object().PointToWorld(area->Area().Centre());
        return UiCamera::ColliderAt(UiCamera::Current()->GetCamera()->WorldToScreen(middle)) == area;
    }
    void CheckArrows();
    static bool IsTouchOnly(const std::string& path) {
        return std::ranges::any_of(TOUCH_ONLY_BUTTONS, [&path](std::string_view end) { return path.ends_with(end); });
    }

    const Scenario* m_scenario = nullptr;
};

TEST_F(Keys, EscapeLeadsOneStepBack) {
    for (const Scenario& scenario : AllScenarios()) {
        SCOPED_TRACE(scenario.s_name);
        ASSERT_NO_FATAL_FAILURE(Visit(scenario));
        if (scenario.s_name == "quit") continue;  // Escape would end the program
        const std::string expected = ExpectedAfterBack();
        Press(Key::Escape);
        EXPECT_EQ(View(), expected);
    }
}

TEST_F(Keys, EnterDoesTheMainThing) {
    for (const Scenario& scenario : AllScenarios()) {
        SCOPED_TRACE(scenario.s_name);
        if (scenario.s_name == "leaving among games") continue;  // Enter would end the program
        ASSERT_NO_FATAL_FAILURE(Visit(scenario));
        const std::string view = View();
        const size_t reports = EventRecorder::All().size();
        const bool waits = Top().WaitsForChoice();
        PressEnter();
        if (view == "Theme") Frames(TRAVEL_FRAMES);
        const bool isAnswered = View() != view || EventRecorder::All().size() > reports;
        EXPECT_EQ(isAnswered, waits == ENTER_EXCEPTIONS.contains(scenario.s_name))
            << "WaitsForChoice doesn't match what Enter does; see EXCEPTIONS";
    }
}

// Players look at a screen before they choose a button, but then press the keys quickly.
TEST_F(Keys, EnterCountsAsSoonAsTheScreenCanBeSeen) {
    constexpr int LOOK = 18, MAX_FRAMES = 300;
    for (const int pace : {6, 27}) {
        for (const Scenario& scenario : AllScenarios()) {
            SCOPED_TRACE(fmt::format("{}, {} frames between keys", scenario.s_name, pace));
            if (scenario.l_steps.empty()) continue;
            ASSERT_NO_FATAL_FAILURE(PrepareVisit(scenario));
            if (IsListed(ARROW_EXCEPTIONS)) continue;
            const std::string before = View();
            scenario.l_steps.back()();
            Input::Type("\n");  // this press has opened the screen
            for (int i = 0; i < MAX_FRAMES && (View() == before || !Top().go_root->IsActiveInHierarchy()); ++i)
                Frames(1);
            Frames(LOOK);
            GenericMenuViewBtn* button = nullptr;
            for (const Key arrow : {Key::Down, Key::Right, Key::Up, Key::Left}) {
                Press(arrow);
                Frames(pace - 2);
                button = Top().m_keys.Selected();
                if (button && button->IsPressable() && button->a_callback) break;
            }
            if (!button || !button->IsPressable() || !button->a_callback) continue;
            int presses = 0;
            const auto action = std::exchange(button->a_callback, [&presses] { ++presses; });
            PressEnter();
            EXPECT_EQ(presses, 1) << button->Object().Path();
            button->a_callback = action;
        }
    }
}

void Keys::CheckArrows() {
    for (const Scenario& scenario : AllScenarios()) {
        SCOPED_TRACE(scenario.s_name);
        ASSERT_NO_FATAL_FAILURE(Visit(scenario));
        if (IsListed(ARROW_EXCEPTIONS)) continue;
        const std::string view = View(), board = Board();
        const auto reached = ReachableButtons();
        EXPECT_EQ(View(), view);
        EXPECT_EQ(Board(), board);
        std::vector<std::string> missing;
        for (const GenericMenuViewBtn* button : Top().Object().GetAllInChildren<GenericMenuViewBtn>()) {
            const std::string path = button->Object().Path();
            if (!reached.contains(button) && CanBeTouched(*button) && !IsTouchOnly(path)) missing.push_back(path);
        }
        // A screen with two buttons needs no arrow keys, because Enter and Escape press them.
        constexpr size_t ENTER_AND_ESCAPE = 2;
        const bool hasMenu = reached != std::set<const GenericMenuViewBtn*>{nullptr};
        if (!hasMenu && missing.size() <= ENTER_AND_ESCAPE) continue;
        EXPECT_EQ(missing, std::vector<std::string>());
    }
}

TEST_F(Keys, ArrowsReachTheButtonsAndNothingBelow) { CheckArrows(); }

TEST_F(Keys, ArrowsReachTheButtonsOfWideWindows) {
    Window::SetSize(1280, 720);
    Screen::SetSizeWithoutWindow(1280, 720);
    CheckArrows();
}

}  // namespace
