/*
 * Drives the ImGui panels as a person would, by moving the mouse, clicking and typing, and checks
 * their effect on the game. WithPanels adds this to any game fixture: Items scans a window for
 * things that react to the mouse, and Rows, Press and PressAll build on its result to choose
 * points for Tap. Frames have to pass after input, since ImGui works out what is hovered or
 * pressed while it draws. The tests cover buttons, fields, shortcuts and a whole match.
 */
#include "engine/base/Enums.h"
#include "engine/draw/Camera.h"
#include "engine/platform/DebugGui.h"
#include "game/debug/panels/DebugPages.h"
#include "game/debug/panels/FieldPanel.h"
#include "game/rules/tuning/DebugOptions.h"
#include "tests/game/screens/matches/MultiplayerFixture.h"

#include <imgui.h>
#include <imgui_internal.h>

namespace {

// Operates the developers' panels by mouse, with and without a window.
template <class Game>
class WithPanels : public Game {
protected:
    void SetUp() override {
        Game::SetUp();
        DebugGui::SetOpen(true);
        Game::Frames(3);
        // Counting starts once the panels have been drawn, so messages from setting up the game
        // don't matter.
        i_errorsBefore = Log::Count(Log::Level::Error);
    }
    void TearDown() override {
        // Open pages and the switches below aren't part of the game object, so they are reset
        // before the game is taken down.
        for (const DebugPages::Entry& page : DebugPages::All()) {
            if (page.m_isOpen()) page.m_setOpen(false);
        }
        DebugGui::SetOpen(false);
        DebugOptions::b_mpMirror = DebugOptions::b_mpLog = false;
        DebugOptions::b_stressTest = DebugOptions::b_stressTestAlwaysRetry = false;
        Game::TearDown();
    }
    void ExpectNoErrors() const { EXPECT_EQ(Log::Count(Log::Level::Error), i_errorsBefore) << Log::LastText(); }

    static void Open(const char* panel) {
        const DebugPages::Entry* page = DebugPages::Find(panel);
        // A failed ASSERT leaves only this function, and the test goes on after the call.
        ASSERT_TRUE(page) << panel;
        page->m_setOpen(true);
        Game::Frames(3);
    }
    static Vec2 ToPixels(ImVec2 place) {
        // ImGui measures y downwards from the top and the game's input upwards from the bottom. In
        // a display 1000 high, y = 260 becomes 740, which is then scaled to pixels.
        return Vec2{place.x, ImGui::GetIO().DisplaySize.y - place.y} * DebugGui::Scale();
    }
    static void Tap(ImVec2 place) {
        Input::MoveMouse(ToPixels(place));
        // ImGui needs a frame with the mouse in place to know what is hovered before the click
        // comes.
        Game::Frames(1);
        Input::Press(MouseButton::Primary, true);
        Input::Press(MouseButton::Primary, false);
        Game::Frames(3);
    }
    // All items of a window that react to the mouse, each with a point on it. They are found by moving the mouse over
    // the whole window, because ImGui doesn't tell where it has drawn them.
    static std::map<ImGuiID, ImVec2> Items(const char* window) {
        // An item smaller than a step may lie between two points and be missed. Smaller steps cost
        // time, as each point takes a frame: an inner area of 480 by 480 already needs 20 * 34 =
        // 680.
        constexpr float STEP_X = 24, STEP_Y = 14;
        std::map<ImGuiID, ImVec2> items;
        const ImGuiWindow* panel = ImGui::FindWindowByName(window);
        if (!panel) return items;
        const ImRect area = panel->InnerRect;
        for (float y = area.Min.y + 4; y < area.Max.y; y += STEP_Y) {
            for (float x = area.Min.x + 16; x < area.Max.x; x += STEP_X) {
                Input::MoveMouse(ToPixels({x, y}));
                Game::Frames(1);
                // An id of 0 means nothing is under the mouse. Later hits on the same item are
                // ignored, so its first point in the topmost scanned line stays.
                if (const ImGuiID found = ImGui::GetCurrentContext()->HoveredId) items.try_emplace(found, x, y);
            }
        }
        return items;
    }
    // The first item of each row, from top to bottom.
    static std::vector<ImVec2> Rows(const char* window) {
        // Items of one row can be hit first on neighbouring scan lines, 14 apart. From a row at
        // 100, a hit at 114 still belongs to it, while one at 128 starts the next.
        constexpr float MIN_HEIGHT = 24;
        std::set<std::pair<float, float>> places;  // sorted by row
        for (const auto& [id, place] : Items(window)) places.emplace(place.y, place.x);
        std::vector<ImVec2> rows;
        for (const auto& [y, x] : places) {
            if (rows.empty() || y > rows.back().y + MIN_HEIGHT) rows.emplace_back(x, y);
        }
        return rows;
    }
    static void Press(const char* window, const char* button) {
        const auto items = Items(window);
        // The id is made from the window and the label, so this finds only buttons drawn directly
        // in the window, not those under a further ImGui id.
        const auto found = items.find(ImGui::FindWindowByName(window)->GetID(button));
        ASSERT_NE(found, items.end()) << button;
        Tap(found->second);
    }
    static size_t PressAll(const char* window) {
        const auto items = Items(window);
        // The points are collected before the first click, so a click that rearranges the window
        // doesn't change where the later ones go. The result is the number of items found.
        for (const auto& [id, place] : items) Tap(place);
        return items.size();
    }

private:
    int i_errorsBefore = 0;
};

// One field of each editable type.
enum class Weather { Sun, Rain, Snow };
// The parameter only picks the overload for the enum's type; the names follow the order of the
// enumerators.
constexpr EnumNames<Weather> NamesOf(Weather) { return {"Sun", "Rain", "Snow"}; }

class Kinds : public Component {
public:
    bool flag = false;
    // Numbers start in the middle of their range, so that dragging to the right gives a clear
    // increase.
    int whole = 5;
    float part = 5;
    double exact = 5;
    std::string text = "five";
    Vec3 place{5, 5, 5};
    Colour colour{0.5f, 0.5f, 0.5f, 1};
    Weather weather = Weather::Sun;
    Ref<SceneObject> other;

    // The order here decides the order of the rows in the panel, and the test pairs them with its
    // own list of names by position.
    void Bind(Binder& binder) override {
        FIELD(flag);
        FIELD(whole);
        FIELD(part);
        FIELD(exact);
        FIELD(text);
        FIELD(place);
        FIELD(colour);
        FIELD(weather);
        FIELD(other);
    }
};
REGISTER_COMPONENT(Kinds);

class PanelsTest : public WithPanels<GameFixture> {};
class MatchPanelTest : public WithPanels<MultiplayerFixture> {};

TEST_F(PanelsTest, EveryButtonCanBePressed) {
    StartGame();
    for (const auto& [panel, least] : {std::pair{"Stress test and match log", 6u}, std::pair{"Objects", 10u}}) {
        Open(panel);
        EXPECT_GE(PressAll(panel), least) << panel;
        // Closed before the next panel opens, so that it can't cover it while the mouse scans.
        DebugPages::Find(panel)->m_setOpen(false);
        ExpectNoErrors();
    }
    // This panel isn't opened by the test. If it weren't there, Items would find no window and the
    // count would be 0.
    EXPECT_GE(PressAll("Cheats"), 8u);
    ExpectNoErrors();
}

TEST_F(PanelsTest, ClicksOnPanelsDontReachTheGame) {
    StartGame();
    const int gems = PlayerData::Instance().i_coins;
    // ImGui takes the id from ### onwards, so the text before it is only what the button shows.
    Press("Cheats", "add\ngem###add gem");
    EXPECT_EQ(PlayerData::Instance().i_coins, gems + 400000);

    // Drags diagonally over the board in ten steps of 30, 300 each way, and tells whether any tile
    // has changed. Sixty frames leave time for the move to finish.
    const auto swipeFrom = [](float x) {
        const std::string before = Session().gc_tileMap.self_tileMap.ToIDs();
        Input::MoveMouse(ToPixels({x, 260}));
        Frames(1);
        Input::Press(MouseButton::Primary, true);
        for (int i = 1; i <= 10; ++i) {
            Input::MoveMouse(ToPixels({x + float(i) * 30, 260 + float(i) * 30}));
            Frames(1);
        }
        Input::Press(MouseButton::Primary, false);
        Frames(60);
        return before != Session().gc_tileMap.self_tileMap.ToIDs();
    };
    // Both swipes make the same gesture, so only the starting point differs: the first begins on a
    // panel, the second beside it.
    EXPECT_FALSE(swipeFrom(60));
    EXPECT_TRUE(swipeFrom(300));
}

TEST_F(PanelsTest, EveryKindOfFieldCanBeChanged) {
    static constexpr const char* WINDOW = "kinds";
    // Static, so that the drawing callback can use it without a capture.
    static Ref<Kinds> kinds;
    kinds = &SceneObject::Make("kinds").Add<Kinds>();
    const Tracked drawer;
    DebugGui::OnPanels.Add(&drawer, [] {
        // A fixed place and size keep the rows where the scan finds them. Without NoResize the
        // window's grips would react to the mouse and be counted as items.
        ImGui::SetNextWindowPos({200, 200});
        ImGui::SetNextWindowSize({500, 500});
        ImGui::Begin(WINDOW, nullptr, ImGuiWindowFlags_NoResize);
        FieldPanel::Draw(*kinds);
        ImGui::End();
    });
    Frames(2);
    const std::vector<ImVec2> rows = Rows(WINDOW);
    constexpr std::array NAMES{"flag", "whole", "part", "exact", "text", "place", "colour", "weather", "other"};
    // Has to stop the test, because the loop below reads rows by the index of each name.
    ASSERT_EQ(rows.size(), NAMES.size());
    std::map<std::string_view, ImVec2> fields;
    for (size_t i = 0; i < NAMES.size(); ++i) fields[NAMES[i]] = rows[i];

    const auto drag = [](ImVec2 from) {
        Input::MoveMouse(ToPixels(from));
        Frames(1);
        // The button is held for two frames before the mouse moves, so that ImGui has made the
        // field active and takes the movement as a drag.
        Input::Press(MouseButton::Primary, true);
        Frames(2);
        Input::MoveMouse(ToPixels({from.x + 60, from.y}));
        Frames(2);
        Input::Press(MouseButton::Primary, false);
        Frames(2);
    };
    const auto write = [](ImVec2 where, const char* text) {
        Tap(where);
        Input::Type(text);
        Frames(2);
        PressEnter();
    };
    Tap(fields["flag"]);
    for (const char* number : {"whole", "part", "exact", "place", "colour"}) drag(fields[number]);
    write(fields["text"], "six");
    Tap(fields["weather"]);
    // ImGui itself gives this name to the popup of a combo box that isn't nested in another.
    const auto choices = Items("##Combo_00");  // opens above or below, depending on the available space
    ASSERT_FALSE(choices.empty());
    // The lowest entry on the screen is the last one, so it differs from the first, Sun, which was
    // selected.
    Tap(std::ranges::max_element(choices, {}, [](const auto& choice) { return choice.second.y; })->second);
    // A reference is entered by the object's name, and the component sits on the object called
    // kinds.
    write(fields["other"], "kinds");
    EXPECT_TRUE(kinds->flag);
    EXPECT_GT(kinds->whole, 5);
    EXPECT_GT(kinds->part, 5);
    EXPECT_GT(kinds->exact, 5);
    // The tap puts the cursor somewhere in the old text, so six needn't replace five.
    EXPECT_NE(kinds->text.find("six"), std::string::npos) << kinds->text;
    EXPECT_GT(kinds->place.x, 5);
    EXPECT_GT(kinds->colour.r, 0.5f);
    EXPECT_NE(kinds->weather, Weather::Sun);
    EXPECT_EQ(kinds->other.Get(), &kinds->Object());
}

TEST_F(PanelsTest, ControlAndShiftAndDCloseThemAndOpenThem) {
    const auto strike = [] {
        for (const Key key : {Key::Control, Key::Shift, Key::D}) Input::Press(key, true);
        for (const Key key : {Key::D, Key::Shift, Key::Control}) Input::Press(key, false);
        Frames(4);
    };
    // SetUp has opened the panels, so the first stroke closes them and the second opens them
    // again.
    strike();
    EXPECT_FALSE(DebugGui::IsOpen());
    strike();
    EXPECT_TRUE(DebugGui::IsOpen());
}

// Clicks on a panel must not reach the game.
TEST_F(PanelsTest, ControlClickSelectsAnObject) {
    SceneObject* chosen = nullptr;
    const Tracked listener;
    FieldPanel::OnReferenceChosen.Add(&listener, [&chosen](SceneObject* object) { chosen = object; });
    const Camera* camera = nullptr;
    for (const Camera* one : Camera::All()) {
        // Only a camera without a target draws to the screen, and only one that sees the button's
        // layer gives its place there.
        if (one->Sees(Title().btn_sp->Object().Layer()) && !one->Target()) camera = one;
    }
    ASSERT_TRUE(camera);
    const Vec2 place = camera->WorldToScreen(Title().btn_sp->Object().Position());
    Input::Press(Key::Control, true);
    Input::MoveMouse(place);
    Frames(1);
    Input::Press(MouseButton::Primary, true);
    Input::Press(MouseButton::Primary, false);
    Frames(3);
    // Control is held until the click has been handled, because it is what turns the click into a
    // selection.
    Input::Press(Key::Control, false);
    EXPECT_EQ(View(), "Start");
    EXPECT_TRUE(DebugPages::Find("Objects")->m_isOpen());
    ASSERT_TRUE(chosen);
    // The click may meet a part of the button, such as its label, so any object below the button
    // will do.
    EXPECT_TRUE(chosen->IsInTreeOf(Title().btn_sp->Object())) << chosen->Path();
}

TEST_F(MatchPanelTest, ControlsAWholeMatch) {
    OpenMultiplayer();
    constexpr const char* PANEL = "Match session";
    Open(PANEL);
    Press(PANEL, "host private");
    // Each step needs the result of the one before: one player after hosting, four once the seats
    // are filled, then a started match. Joining and starting take frames, so the test waits
    // instead of checking at once.
    ASSERT_TRUE(WaitUntil([] { return Match().l_players.size() == 1; }));
    Press(PANEL, "send");
    Press(PANEL, "fill seats");
    ASSERT_TRUE(WaitUntil([] { return Match().l_players.size() == 4; }));
    Press(PANEL, "start");
    ASSERT_TRUE(WaitUntil([] { return Match().b_started; }));

    // Puts the other players out of the match, which leaves this player as the winner.
    Session().d_FinishAI();
    EXPECT_TRUE(Match().selfPlayer()->b_win) << "all others are out";
    // The match has ended by now, and pressing each button that is left must not log an error in
    // that state either.
    EXPECT_GE(PressAll(PANEL), 15u);
    ExpectNoErrors();
}

}  // namespace
