/*
 * Tests the developers' overlay inside a running game: its switches, rows of numbers, pages, video
 * rewards, number display and automatic play. The tests press the overlay's own buttons or set its
 * fields, let frames pass and then compare the static debug switches, the player's data or the
 * shown texts. Much of this state is static and outlives a game, so the fixtures and tests put
 * back what they change. The derived fixtures add a row bound to a test value and a game with
 * rewarded clips.
 */
#include "engine/data/Settings.h"
#include "engine/platform/DebugGui.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Panel.h"
#include "game/board/InputController.h"
#include "game/debug/labels/TestStatUI.h"
#include "game/debug/overlay/PagesHost.h"
#include "game/debug/panels/DebugPages.h"
#include "game/model/ads/AdsController.h"
#include "game/rules/tuning/DebugOptions.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/screens/ads/clips/ClipCover.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"

namespace {

class OverlayTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        DebugGui::SetOpen(true);
        // The overlay's instance is checked only after a few frames with the debug GUI open, and
        // Overlay() dereferences it without a check of its own.
        Frames(3);
        ASSERT_TRUE(PagesHost::Instance);
    }
    void TearDown() override {
        DebugGui::SetOpen(false);
        // These switches are static and would let the next test's game play by itself.
        DebugOptions::b_stressTest = DebugOptions::b_stressTestAlwaysRetry = false;
        DebugSettings::LoadDebugSettings();
        GameFixture::TearDown();
    }
    static DebugTestUIController& Overlay() { return *DebugTestUIController::Instance; }
    static SettingsPage::SettingsOptBtns& Switches() { return Overlay().p_settings.opts; }
    // Runs the button's click handlers directly, without the mouse, and returns the label's text
    // afterwards, so the caller sees the new state. A button without a label gives an empty text.
    static std::string Press(const Ref<UIButtonColors>& button) {
        button->onClick.Run();
        const Label* label = button->Object().GetInChildren<Label>(true);
        return label ? label->Text() : "";
    }
    static bool IsEveryPageClosed() {
        // Only pages of the group "Game" count; others may be open.
        return std::ranges::none_of(DebugPages::All(),
                                    [](const auto& page) { return page.s_group == "Game" && page.m_isOpen(); });
    }
};

TEST_F(OverlayTest, TheButtonTogglesThePanelWithoutSideEffects) {
    EXPECT_FALSE(Overlay().p_settings.parent->IsActiveSelf());
    Press(Overlay().btn_debug);
    EXPECT_TRUE(Overlay().p_settings.parent->IsActiveSelf());
    // The number of rows is kept to show that opening the panel a second time doesn't add them
    // again.
    const int rows = Overlay().p_settings.grid->Object().ChildCount();
    EXPECT_GE(rows, 5);
    Press(Overlay().btn_debug);
    EXPECT_FALSE(Overlay().p_settings.parent->IsActiveSelf());
    Press(Overlay().btn_debug);
    EXPECT_EQ(Overlay().p_settings.grid->Object().ChildCount(), rows);
    // Opening and closing the panel must leave the switches for saving, ads and input detection
    // off.
    EXPECT_FALSE(PlayerData::d_disableSave || AdsController::d_disable || InputController::d_disableDetection);
}

TEST_F(OverlayTest, SwitchesShowTheirStateAndToggle) {
    Overlay().ToggleDebug();
    const float step = Clock::FIXED_STEP;
    EXPECT_EQ(Press(Switches().btn_timestep), "timestep:\n0.02");
    EXPECT_FLOAT_EQ(Clock::FIXED_STEP, 0.02f);
    EXPECT_EQ(Press(Switches().btn_timestep), "timestep:\n0.1");
    EXPECT_FLOAT_EQ(Clock::FIXED_STEP, 0.1f);
    // The step is static and is used by later frames. The checks above are of the kind that
    // carries on after a failure, so this line is reached either way.
    Clock::FIXED_STEP = step;

    EXPECT_EQ(Press(Switches().btn_gc), "GC:\nfrequent");
    EXPECT_EQ(Press(Switches().btn_gc), "GC:\nnon-frequent");
    // One button governs two flags, and both have to change together in each direction.
    EXPECT_EQ(Press(Switches().btn_save), "save:\noff");
    EXPECT_TRUE(PlayerData::d_disableSave && GC::GC_Save::d_disable);
    EXPECT_EQ(Press(Switches().btn_save), "save:\non");
    EXPECT_FALSE(PlayerData::d_disableSave || GC::GC_Save::d_disable);
}

TEST_F(OverlayTest, HiddenObjectsAreRestoredExactly) {
    // Lists particle systems whose own object is switched on. The search includes hidden ones, and
    // the filter looks at the object's own switch, not at its parents.
    const auto shown = [] {
        std::vector<SceneObject*> objects;
        for (ParticleSystem* one : Scenes::FindAll<ParticleSystem>(true)) {
            if (one->Object().IsActiveSelf()) objects.push_back(&one->Object());
        }
        return objects;
    };
    Overlay().ToggleDebug();
    const auto before = shown();
    // Without any visible particles the checks below would pass without proving anything.
    ASSERT_FALSE(before.empty());
    Press(Switches().btn_particle);
    EXPECT_TRUE(shown().empty());
    Overlay().RefreshReferences();  // runs after a change of country
    EXPECT_TRUE(shown().empty());
    Press(Switches().btn_particle);
    // The lists must match exactly, so systems that were already off before the first press may
    // not be switched on by the second.
    EXPECT_EQ(shown(), before);

    const auto& play = *StartComponent::Instance->btn_sp;
    // Asks the panel that holds the play button whether it shows the button's position, because
    // hiding the UI needn't deactivate the button's object.
    const auto isSeen = [&play] { return Panel::Of(play.Object())->Shows(play.Object().Position()); };
    EXPECT_TRUE(isSeen());
    Press(Switches().btn_UI);
    EXPECT_FALSE(isSeen());
    SkipTutorials();
    Screens().Title_New();  // the controllers of the hidden screens keep working
    Settle();
    Session().Finish();
    Settle();
    Press(Switches().btn_UI);
    EXPECT_TRUE(isSeen());
    // The game went from the title to its end while the UI was hidden, and the screen that appears
    // must be the current one.
    EXPECT_EQ(View(), "GameOver");
}

// --- Rows of numbers

class SliderRowTest : public OverlayTest {
protected:
    // Adds a row whose getter and setter work on f_value and count the calls. The row keeps
    // lambdas that refer to this test object. Places is the number of decimals shown.
    DebugUISliderItem& Row(float value, float from, float to, int places) {
        f_value = value;
        i_calls = 0;
        DebugUISliderItem* row = Overlay().p_settings.AddSettingsItem(
            "row", from, to, [this] { return f_value; },
            [this](float now) {
                f_value = now;
                ++i_calls;
            },
            places);
        return *row;
    }
    static void Type(const Ref<TextField>& input, const char* text) {
        input->SetText(text);
        input->Submit();
    }
    float f_value = 0;
    int i_calls = 0;
};

TEST_F(SliderRowTest, BoundsExtendToTheValue) {
    DebugUISliderItem& row = Row(5, 0, 3, 0);
    // The value 5 lies above the upper bound of 3, so the bound becomes 5 and the slider stands at
    // its right end, (5 - 0) / (5 - 0) = 1.
    EXPECT_EQ(row.input_to->Text(), "5");
    EXPECT_FLOAT_EQ(row.slider->Value(), 1);
    // Building the row only reads the value; writing it back would count as a change.
    EXPECT_EQ(i_calls, 0);
}

TEST_F(SliderRowTest, ChangesBelowTheShownPrecisionAreIgnored) {
    DebugUISliderItem& row = Row(0.4f, 0, 1, 1);
    // With one decimal 0.43 still reads 0.4, so the setter isn't called. 0.46 reads 0.5 and is
    // passed on unrounded.
    row.slider->SetValue(0.43f);
    EXPECT_EQ(i_calls, 0);
    row.slider->SetValue(0.46f);
    EXPECT_FLOAT_EQ(f_value, 0.46f);
    EXPECT_EQ(row.input_exact->Text(), "0.5");
}

TEST_F(SliderRowTest, TypedNumbersMoveTheSliderAndOtherTextDoesNot) {
    DebugUISliderItem& row = Row(0.4f, 0.1f, 2, 1);
    Type(row.input_exact, "0.7");
    EXPECT_FLOAT_EQ(f_value, 0.7f);
    // The slider holds the share of the range: (0.7 - 0.1) / (2 - 0.1) is about 0.316.
    EXPECT_NEAR(row.slider->Value(), 0.316f, 0.001f);
    // Common number parsers accept nan and inf, and read 1x as 1, so a successful parse alone
    // isn't enough to take a text.
    for (const char* text : {"nan", "inf", "-inf", "", "1x"}) Type(row.input_exact, text);
    for (const char* text : {"nan", "inf"}) Type(row.input_to, text);
    EXPECT_FLOAT_EQ(f_value, 0.7f);
    EXPECT_NEAR(row.slider->Value(), 0.316f, 0.001f);
    Type(row.input_from, "1.5");
    // A lower bound of 1.5 would leave the value 0.7 outside the range, so the bound stops at the
    // value.
    EXPECT_FLOAT_EQ(row.f_from, 0.7f);
}

TEST_F(SliderRowTest, TheOpponentsStayWithinWhatAHostFinds) {
    Overlay().ToggleDebug();
    const std::vector<DebugUISliderItem*> rows =
        Overlay().p_settings.grid->Object().GetAllInChildren<DebugUISliderItem>(true);
    ASSERT_EQ(rows.size(), 5u);
    rows[0]->slider->SetValue(0.3f);
    // The setting is a whole number, so 2.6 is rounded to 3.
    Type(rows[0]->input_exact, "2.6");
    EXPECT_EQ(DebugSettings::Instance().i_maxAI, 3);
    EXPECT_NE(Preferences::Text("DebugSettings"), "");
    // Typed numbers are held within the limits of the setting: 12 becomes 7 and -5 becomes -1.
    Type(rows[2]->input_exact, "12");
    EXPECT_EQ(DebugSettings::Instance().i_AI_0, 7);
    Type(rows[2]->input_exact, "-5");
    EXPECT_EQ(DebugSettings::Instance().i_AI_0, -1);
}

// --- Pages

TEST_F(OverlayTest, EveryPageOpensRunsAndCloses) {
    StartGame();
    ASSERT_TRUE(IsEveryPageClosed());
    for (const DebugPages::Entry& page : DebugPages::All()) {
        if (page.s_group != "Game") continue;
        page.m_setOpen(true);
        EXPECT_TRUE(page.m_isOpen()) << page.s_name;
        // Half a second of frames, counted at 60 a second, lets the page update while it is open.
        Frames(30);
        page.m_setOpen(false);
        Frames(2);
        EXPECT_TRUE(IsEveryPageClosed()) << page.s_name;
    }
}

TEST_F(OverlayTest, CancelledToolsIgnoreSelections) {
    StartGame();
    PlayerData::Instance().remove_count = 2;
    PowerPage& page = Overlay().p_power;
    Overlay().RefreshReferences();
    page.Open();
    page.Remove();
    ASSERT_TRUE(page.b_confirm);
    EXPECT_FALSE(page.btn_confirm->Object().IsActiveSelf()) << "no cell is selected";
    InputController::Instance->SelectedCell(1, 1);
    EXPECT_TRUE(page.btn_confirm->Object().IsActiveSelf());
    Press(page.btn_confirm_cancel);
    EXPECT_FALSE(page.b_confirm);
    // After cancelling, a selected cell must not bring the confirmation back.
    InputController::OnCellSelected(2, 2);
    EXPECT_FALSE(page.b_confirm);

    page.Remove();
    InputController::Instance->SelectedCell(1, 1);
    Press(page.btn_confirm);
    // Confirming empties the selected cell and also ends the selection mode.
    EXPECT_TRUE(Session().gc_tileMap.self_tileMap.GetTile(1, 1).b_empty());
    EXPECT_FALSE(Session().gc_power.b_openedSelection);
}

// --- Videos

class PagesWithFilmsTest : public OverlayTest {
protected:
    void SetUp() override {
        // The setting is made before the game is set up and cleared only after the game has been
        // taken down.
        Settings::Set("advertising.rewarded", "clips");
        OverlayTest::SetUp();
        SkipTutorials();
    }
    void TearDown() override {
        OverlayTest::TearDown();
        Settings::Load({});
    }
    template <class Condition>
    static bool RunUntil(Condition condition, int seconds) {
        // Checks the condition before each frame, so nothing runs if it already holds. The final
        // call also counts a condition that became true in the last frame.
        for (int i = 0; i < seconds * 60 && !condition(); ++i) Frames(1);
        return condition();
    }
    static void Click(const char* path) {
        Scenes::FindFirst<ClipCover>()->Object().Find(path)->Get<Button>()->Click();
        Frames(2);
    }
    // Returns the gems earned by the video.
    static int Watch(const Ref<UIButtonColors>& button, bool toTheEnd) {
        const int before = PlayerData::Instance().i_coins;
        Press(button);
        // Five seconds into the video it can be closed early; closing asks a question, and Stop
        // confirms it.
        Frames(5 * 60);
        if (!toTheEnd) {
            Click("View/Around/Close");
            Click("View/Around/Question/Plate/Stop");
        }
        // The game is covered while the video runs. The 30 frames after it leave time for the
        // reward to arrive.
        EXPECT_TRUE(RunUntil([] { return !Frame::IsCovered(); }, 60));
        Frames(30);
        return PlayerData::Instance().i_coins - before;
    }
};

TEST_F(PagesWithFilmsTest, OnlyCompletedVideosAreRewarded) {
    const auto open = [](const char* page) {
        EXPECT_TRUE(RunUntil(AdsController::CanShowIncentivizedAd, 15));
        DebugPages::Find(page)->m_setOpen(true);
    };
    open("Shop");
    EXPECT_EQ(Watch(Overlay().p_shop.btn_AD, true), 500);
    open("Saucer");
    EXPECT_EQ(Watch(Overlay().p_ufo.btn_AD, true), 1000);
    // The Saucer page is still open from the second video, so only the next ad has to be awaited.
    EXPECT_TRUE(RunUntil(AdsController::CanShowIncentivizedAd, 15));
    EXPECT_EQ(Watch(Overlay().p_ufo.btn_AD, false), 0);
}

TEST_F(OverlayTest, FrameTimesRunThroughTheirRow) {
    FPSPage& page = Overlay().p_fps;
    page.Update(0.016f);
    page.Update(0.018f);
    page.Update(0.021f);
    const auto colour = [&](size_t i) { return page.lbl_deltaTime[i]->GetColour(); };
    EXPECT_EQ(page.lbl_deltaTime[1]->Text(), "18");
    EXPECT_EQ(colour(0), Colour::Hex(0x5FE08A));
    EXPECT_EQ(colour(1), Colour::Hex(0xFFD23F));
    EXPECT_EQ(colour(2), Colour::Hex(0xFF5D5D));
    // These 18 updates make 21 in total. The row has started again by then, so the first label
    // holds the latest time and the second, which showed 18, is blank.
    for (int i = 3; i < 21; ++i) page.Update(0.016f);
    EXPECT_EQ(page.f_deltaTime.size(), 11u);
    EXPECT_EQ(page.lbl_deltaTime[1]->Text(), "");
    EXPECT_EQ(page.lbl_deltaTime[0]->Text(), "16");
}

// --- Numbers without allocations

std::string Shown(const TestStatUINumField& field) {
    std::string text;
    // Each place has ten glyphs, one for each digit, and the glyph at height 0 is the visible one.
    // Reading the places in order gives the number; a place without a visible glyph adds nothing,
    // so 10 reads "10" without leading zeros.
    const TestStatUINumField::Glyphs* digits[] = {&field.l_0, &field.l_1, &field.l_2, &field.l_3, &field.l_4,
                                                  &field.l_5, &field.l_6, &field.l_7, &field.l_8, &field.l_9};
    for (size_t place = 0; place < field.l_0.size(); ++place) {
        for (size_t digit = 0; digit < 10; ++digit) {
            if ((*digits[digit])[place]->LocalPosition().y == 0) text += char('0' + digit);
        }
    }
    return text;
}

TEST_F(OverlayTest, NumbersUpdateWithoutAllocating) {
    Switches().go_stat->SetActive(true);
    Frames(1);
    TestStatUINumField& field = *Scenes::FindFirst<TestStatUI>()->nf_gc;
    // The field is looked up before counting, so only Display is measured, with lengths from one
    // digit to the ten of the largest int.
    const long before = Allocations::Count();
    for (const int value : {99999, 2147483647, 0, 1234}) field.Display(value);
    EXPECT_EQ(Allocations::Count(), before);
    for (const char* number : {"99999", "1234", "0", "10", "2147483647"}) {
        field.Display(std::stoi(number));
        EXPECT_EQ(Shown(field), number);
    }
    // With lists of only three places 12345 doesn't fit. The third place then shows a 9 instead of
    // the 3.
    for (auto* digits : {&field.l_0, &field.l_9}) digits->resize(3);
    field.Display(12345);
    EXPECT_EQ(field.l_9[2]->LocalPosition().y, 0);
}

// --- Automatic play

TEST_F(OverlayTest, StressTestMovesAtItsIntervalForEver) {
    StartGame();
    DebugOptions::b_stressTest = DebugOptions::b_stressTestAlwaysRetry = true;
    DebugOptions::f_stressTestInputInterval = 0.25f;
    int moves = 0;
    const Tracked listener;
    GameController::OnMove.Add(&listener, [&moves](const MoveEvent&) { ++moves; });
    Frames(600);
    // At 60 frames a second, 600 frames are 10 seconds, and one move every 0.25 seconds makes 40.
    EXPECT_NEAR(moves, 40, 1);
    Frames(6000);
    // Counting starts anew after a long run, to show that play still goes on and hasn't stopped at
    // the end of a game.
    moves = 0;
    Frames(600);
    EXPECT_GT(moves, 30);
}

}  // namespace
