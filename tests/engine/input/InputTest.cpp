#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/input/InputAbove.h"
#include "engine/input/SystemKeyboard.h"
#include "engine/platform/SdlVersion.h"
#include "engine/platform/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace {

class InputTest : public testing::Test {
protected:
    void SetUp() override {
        Input::Reset();
        Input::SetSizes({360, 640}, {720, 1280});
    }
    void TearDown() override { Input::Reset(); }

    static void SendKey(SDL_Keycode code, bool down, bool repeat = false, int modifiers = KMOD_NONE) {
        SDL_Event event{};
        event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
        event.key.state = down ? SDL_PRESSED : SDL_RELEASED;
        event.key.keysym.sym = code;
        event.key.keysym.scancode = SDL_SCANCODE_UNKNOWN;
        event.key.keysym.mod = static_cast<Uint16>(modifiers);
        event.key.repeat = repeat;
        Input::Handle(event);
    }
    static void SendMouseButton(Uint32 type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        event.button.state = type == SDL_MOUSEBUTTONDOWN ? SDL_PRESSED : SDL_RELEASED;
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
        event.button.y = y;
        Input::Handle(event);
    }
};

TEST_F(InputTest, AKeyPressedAndReleasedBetweenFramesIsSeenOnce) {
    SendKey(SDLK_KP_7, true, false, KMOD_NUM);
    SendKey(SDLK_KP_7, false, false, KMOD_NUM);
    Input::BeginFrame();
    EXPECT_TRUE(Input::WentDown(Key::Digit7));
    EXPECT_TRUE(Input::IsHeld(Key::Digit7));
    Input::BeginFrame();
    EXPECT_FALSE(Input::WentDown(Key::Digit7));
    EXPECT_TRUE(Input::WentUp(Key::Digit7));
    EXPECT_FALSE(Input::HasPending());
}

TEST_F(InputTest, WithoutNumLockTheNumberPadHasArrows) {
    SendKey(SDLK_KP_4, true);
    Input::BeginFrame();
    EXPECT_TRUE(Input::WentDown(Key::Left));
    EXPECT_FALSE(Input::IsHeld(Key::Digit4));
}

// SDL reports a key, then its character. Here two keys arrive in the same frame.
TEST_F(InputTest, PlusIsWhereThePlayerTypesIt) {
    if (IsSdl3()) GTEST_SKIP() << "it only takes text from real keyboards";
    ASSERT_TRUE(Window::Open({.i_width = 200, .i_height = 120}));
    SystemKeyboard::Start();
    Input::SetTextFocus(false);
    const auto press = [](SDL_Keycode code, const char* character) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.state = SDL_PRESSED;
        event.key.keysym.sym = code;
        SDL_PushEvent(&event);
        event = {};
        event.type = SDL_TEXTINPUT;
        std::snprintf(event.text.text, sizeof event.text.text, "%s", character);
        if (SDL_IsTextInputActive()) SDL_PushEvent(&event);
    };
    press(SDLK_1, "+");  // Swiss
    press(SDLK_2, "\"");
    press(SDLK_SEMICOLON, ";");
    for (SDL_Event event; SDL_PollEvent(&event);) Input::Handle(event);
    Input::BeginFrame();
    EXPECT_TRUE(Input::WentDown(Key::Plus));
    EXPECT_FALSE(Input::WentDown(Key::Digit1));
    EXPECT_TRUE(Input::WentDown(Key::Digit2)) << "with Shift, too";
    EXPECT_EQ(Input::TypedText(), "") << "no text field";
    EXPECT_FALSE(SDL_IsTextInputActive()) << "an input method would take the next key";
}

TEST_F(InputTest, KeyRepeatIsNotASecondPress) {
    SendKey(SDLK_LEFT, true);
    Input::BeginFrame();
    SendKey(SDLK_LEFT, true, true);
    Input::BeginFrame();
    EXPECT_FALSE(Input::WentDown(Key::Left));
    EXPECT_TRUE(Input::IsHeld(Key::Left));
}

TEST_F(InputTest, EnterIsExactlyALineFeed) {
    Input::Type("ab");
    SendKey(SDLK_KP_ENTER, true);
    SendKey(SDLK_KP_ENTER, true, true);  // held
    SendKey(SDLK_KP_ENTER, false);
    Input::Type("c");
    std::vector<std::string> typed;
    for (int frame = 0; frame < 4; ++frame) {
        Input::BeginFrame();
        typed.push_back(Input::TypedText());
    }
    EXPECT_EQ(typed, (std::vector<std::string>{"ab", "\n", "c", ""}));
}

TEST_F(InputTest, LettersAreNotKeysWhileATextFieldHasFocus) {
    Input::SetTextFocus(true);
    for (const SDL_Keycode code : {SDLK_h, SDLK_1, SDLK_ESCAPE}) SendKey(code, true);
    Input::BeginFrame();
    EXPECT_FALSE(Input::WentDown(Key::H));
    EXPECT_FALSE(Input::WentDown(Key::Digit1));
    EXPECT_TRUE(Input::WentDown(Key::Escape));
}

TEST_F(InputTest, PastedTextIsTypedAsOneLine) {
    ASSERT_TRUE(Window::Open({.i_width = 200, .i_height = 120}));
    SDL_SetClipboardText("Room\n83491\r\n");
    for (const bool isTextField : {false, true}) {
        Input::SetTextFocus(isTextField);
        SendKey(SDLK_v, true, false, KMOD_LCTRL);
        Input::BeginFrame();
        EXPECT_EQ(Input::TypedText(), isTextField ? "Room 83491  " : "");
    }
}

// Otherwise Ctrl+H would leave the game, and Alt+2 would use a tool.
TEST_F(InputTest, ShortcutsOfOtherProgramsAreNotKeys) {
    for (const auto& [modifiers, isSeen] : {std::pair<int, bool>{KMOD_NONE, true},
                                            {KMOD_LSHIFT, true},
                                            {KMOD_NUM | KMOD_CAPS, true},
                                            {KMOD_LCTRL, false},
                                            {KMOD_LALT, false},
                                            {KMOD_LGUI, false},
                                            {KMOD_LCTRL | KMOD_LSHIFT, true}}) {
        SendKey(SDLK_h, true, false, modifiers);
        Input::BeginFrame();
        EXPECT_EQ(Input::WentDown(Key::H), isSeen) << modifiers;
        SendKey(SDLK_h, false, false, modifiers);
        Input::BeginFrame();
    }
}

// The window manager reports the focus before the press, or after it. Who returns by the keyboard plays on with the
// next press.
TEST_F(InputTest, APressThatActivatesTheWindowIsOnlyForWidgets) {
    const auto focus = [](Uint8 event) {
        SDL_Event change{};
        change.type = SDL_WINDOWEVENT;
        change.window.event = event;
        Input::Handle(change);
    };
    const auto expectPress = [](bool activates, const char* when) {
        SendMouseButton(SDL_MOUSEBUTTONDOWN, 10, 10);
        SendMouseButton(SDL_MOUSEBUTTONUP, 10, 10);
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::BeginFrame();
            ASSERT_EQ(Input::Pointers().size(), 1u) << when;
            EXPECT_EQ(Input::Pointers()[0].m_phase, phase) << when;
            EXPECT_EQ(Input::Pointers()[0].b_activatesWindow, activates) << when;
            EXPECT_EQ(Input::IsHeld(MouseButton::Primary), !activates && phase == TouchPhase::Began) << when;
            EXPECT_EQ(Input::WentUp(MouseButton::Primary), !activates && phase == TouchPhase::Ended) << when;
        }
        Input::BeginFrame();
    };
    focus(SDL_WINDOWEVENT_FOCUS_GAINED);
    expectPress(false, "the window has just opened");
    focus(SDL_WINDOWEVENT_FOCUS_LOST);
    focus(SDL_WINDOWEVENT_FOCUS_GAINED);
    expectPress(true, "with the focus");
    expectPress(false, "the next one");
    focus(SDL_WINDOWEVENT_FOCUS_LOST);
    expectPress(true, "before the focus");
    focus(SDL_WINDOWEVENT_FOCUS_GAINED);
    expectPress(false, "after it");
    focus(SDL_WINDOWEVENT_FOCUS_LOST);
    focus(SDL_WINDOWEVENT_FOCUS_GAINED);
    Clock::UseManual(0);
    for (int i = 0; i < 10; ++i) Clock::BeginFrame();
    expectPress(false, "long after it");
    Clock::Reset();
}

TEST_F(InputTest, AMouseClickKeepsItsPlaceAndOrder) {
    SendMouseButton(SDL_MOUSEBUTTONDOWN, 90, 160);
    SendMouseButton(SDL_MOUSEBUTTONUP, 180, 160);
    Input::BeginFrame();
    EXPECT_TRUE(Input::WentDown(MouseButton::Primary));
    EXPECT_EQ(Input::MousePosition(), (Vec2{180, 960})) << "in pixels from the bottom left";
    ASSERT_EQ(Input::Pointers().size(), 1u);
    EXPECT_EQ(Input::Pointers()[0].m_phase, TouchPhase::Began);
    EXPECT_TRUE(Input::Touches().empty()) << "the mouse doesn't count as a touch";

    Input::BeginFrame();
    EXPECT_TRUE(Input::WentUp(MouseButton::Primary));
    EXPECT_EQ(Input::Pointers().at(0).m_phase, TouchPhase::Ended);
    EXPECT_EQ(Input::Pointers().at(0).v2_position, (Vec2{360, 960}));
    Input::BeginFrame();
    EXPECT_TRUE(Input::Pointers().empty());
}

TEST_F(InputTest, AFastFlickShowsItsBeginningAndItsEnd) {
    Input::HandleTouch(7, TouchPhase::Began, {10, 10});
    Input::HandleTouch(7, TouchPhase::Moved, {20, 10});
    Input::HandleTouch(7, TouchPhase::Moved, {30, 10});
    Input::HandleTouch(7, TouchPhase::Ended, {40, 10});
    Input::BeginFrame();
    EXPECT_EQ(Input::Touches().at(0).m_phase, TouchPhase::Began);
    EXPECT_EQ(Input::Touches().at(0).v2_position, (Vec2{10, 10}));
    Input::BeginFrame();
    EXPECT_EQ(Input::Touches().at(0).m_phase, TouchPhase::Ended);
    EXPECT_EQ(Input::Touches().at(0).v2_position, (Vec2{40, 10}));
    Input::BeginFrame();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, OnlyTheFirstFingerIsTheMouseUntilThatIsSwitchedOff) {
    Input::HandleTouch(1, TouchPhase::Began, {10, 10});
    Input::HandleTouch(2, TouchPhase::Began, {50, 50});
    Input::BeginFrame();
    EXPECT_TRUE(Input::IsHeld(MouseButton::Primary));
    EXPECT_EQ(Input::MousePosition(), (Vec2{10, 10}));
    EXPECT_EQ(Input::Pointers().size(), 2u) << "the first finger doesn't count twice";
    Input::HandleTouch(1, TouchPhase::Ended, {10, 10});
    Input::HandleTouch(2, TouchPhase::Moved, {60, 50});
    Input::BeginFrame();
    EXPECT_TRUE(Input::WentUp(MouseButton::Primary));
    EXPECT_EQ(Input::Touches().at(1).m_phase, TouchPhase::Moved);

    Input::SetMouseFromTouch(false);
    Input::HandleTouch(2, TouchPhase::Ended, {60, 50});
    Input::BeginFrame();
    Input::HandleTouch(3, TouchPhase::Began, {1, 1});
    Input::BeginFrame();
    EXPECT_FALSE(Input::IsHeld(MouseButton::Primary));
}

TEST_F(InputTest, LosingTheFocusReleasesEverything) {
    SendKey(SDLK_LEFT, true);
    Input::HandleTouch(1, TouchPhase::Began, {10, 10});
    Input::ReleaseAll();
    Input::BeginFrame();
    EXPECT_TRUE(Input::WentDown(Key::Left)) << "a short press isn't lost";
    Input::BeginFrame();
    EXPECT_FALSE(Input::IsHeld(Key::Left));
    EXPECT_EQ(Input::Touches().at(0).m_phase, TouchPhase::Cancelled);
    Input::BeginFrame();
    EXPECT_TRUE(Input::Touches().empty());
}

// Panels keep a touch or key that they received when it went down until it is released. All other input goes to the
// game.
TEST_F(InputTest, PanelsAboveTheGameTakeTouchesAndKeys) {
    static InputAbove::Captured captured;
    const auto before = std::exchange(InputAbove::ask, [] { return captured; });
    captured = {.b_pointers = true, .b_keys = true};
    Input::HandleTouch(1, TouchPhase::Began, {10, 10});
    Input::Press(Key::Left, true);
    Input::Type("a");
    Input::BeginFrame();
    EXPECT_TRUE(Input::Touches().empty());
    EXPECT_FALSE(Input::WentDown(Key::Left));
    EXPECT_EQ(Input::TypedText(), "");

    captured = {};
    Input::HandleTouch(1, TouchPhase::Moved, {90, 90});
    Input::HandleTouch(2, TouchPhase::Began, {50, 50});
    Input::Press(Key::Right, true);
    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].i_fingerId, 2);
    EXPECT_FALSE(Input::IsHeld(Key::Left));
    EXPECT_TRUE(Input::IsHeld(Key::Right));

    Input::HandleTouch(1, TouchPhase::Ended, {90, 90});
    Input::Press(Key::Left, false);
    Input::BeginFrame();
    Input::HandleTouch(1, TouchPhase::Began, {10, 10});
    Input::Press(Key::Left, true);
    Input::BeginFrame();
    EXPECT_EQ(Input::Touches().size(), 2u);
    EXPECT_TRUE(Input::WentDown(Key::Left));
    InputAbove::ask = before;
}

}  // namespace
