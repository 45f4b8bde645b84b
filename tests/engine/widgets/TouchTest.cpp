#include "engine/base/Clock.h"
#include "engine/platform/Device.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TextField.h"
#include "tests/engine/widgets/WidgetFixture.h"

#include <SDL.h>

// Replaces SDL's function: input methods show their list of characters below this area of the window.
static SDL_Rect m_listed;
void SDL_SetTextInputRect(const SDL_Rect* area) { m_listed = *area; }

// Records its callbacks.
class TouchDiary : public Component, public TouchListener {
public:
    std::string s_log;
    void OnPress(bool down) override { s_log += down ? "press " : "up "; }
    void OnClick() override { s_log += "click "; }
    void OnDragOver() override { s_log += "over "; }
    void OnDragOut() override { s_log += "out "; }
};
REGISTER_COMPONENT(TouchDiary);

namespace {

class Touches : public WidgetFixture {
protected:
    static TouchDiary& AddButton(const char* name, Vec2 place, SceneObject* parent = nullptr) {
        Widget& widget = Add(name, 100, 100, parent, place);
        widget.Object().Add<Collider>();
        return widget.Object().Add<TouchDiary>();
    }
};

TEST_F(Touches, SlideOffAndBackOnIsAClick) {
    TouchDiary& button = AddButton("Button", {0, 0});
    Finger(TouchPhase::Began, {10, 0});
    Finger(TouchPhase::Moved, {200, 0});
    Finger(TouchPhase::Moved, {190, 0});
    Finger(TouchPhase::Moved, {0, 10});
    Finger(TouchPhase::Ended, {0, 10});
    EXPECT_EQ(button.s_log, "press out over up click ");

    button.s_log.clear();
    Finger(TouchPhase::Began, {10, 0});
    Finger(TouchPhase::Ended, {150, 0});
    EXPECT_EQ(button.s_log, "press out up ") << "released outside";
}

TEST_F(Touches, AButtonKeepsARestingFinger) {
    TouchDiary& button = AddButton("Button", {0, 0});
    TouchDiary& sign = AddButton("Sign", {0, 0}, &button.Object());
    SceneObject& dialog = SceneObject::Make("Dialog");
    dialog.Add<Panel>().SetDepth(1);
    AddButton("Veil", {0, 0}, &dialog);
    const auto press = [&](const std::function<void()>& meanwhile) {
        sign.Object().SetActive(false);
        dialog.SetActive(false);
        button.s_log.clear();
        Finger(TouchPhase::Began, {0, 0});
        meanwhile();
        Finger(TouchPhase::Ended, {4, 0});
        return button.s_log.ends_with("click ");
    };
    EXPECT_TRUE(press([&] { sign.Object().SetActive(true); })) << "a sign grows on it";
    EXPECT_FALSE(press([&] { dialog.SetActive(true); })) << "a dialog opens in front of it";
    EXPECT_TRUE(press([&] { button.Object().SetLocalPosition({200, 0}); })) << "it moves on";
}

class PressDiary : public Component, public TouchListener {
public:
    UiPress m_press;
    void OnClick() override { m_press = UiCamera::CurrentPress(); }
    bool IgnoresHastyTaps() const override { return false; }
};
REGISTER_COMPONENT(PressDiary);

TEST_F(Touches, AreAtTheLastPlaceWithinACentimetre) {
    const float centimetre = Device::DotsPerInch() / 2.54f;
    Widget& widget = Add("Button", 400, 100);
    widget.Object().Add<Collider>();
    const auto& diary = widget.Object().Add<PressDiary>();
    const auto isNear = [&diary](Vec2 place) {
        Tap(place);
        return diary.m_press.b_isRepeated;
    };
    EXPECT_FALSE(isNear({0, 0})) << "there was no previous press";
    EXPECT_TRUE(isNear({0.9f * centimetre, 0}));
    EXPECT_FALSE(isNear({-0.2f * centimetre, 0}));

    const auto enter = [] {
        Input::Type("\n");
        Frames(1);
        return UiCamera::CurrentPress().b_isRepeated;
    };
    EXPECT_FALSE(enter()) << "Enter has no position";
    EXPECT_TRUE(enter()) << "pressing Enter again counts as the same position";
    EXPECT_FALSE(isNear({0, 0}));
}

// What a player can have seen before they pressed Enter decides whether it counts.
TEST_F(Touches, EnterMeansOnlyWhatThePlayerHasSeen) {
    constexpr bool CAREFUL = true;
    const auto enterAfter = [](int frames) {
        Frames(frames);
        Input::Type("\n");
        Frames(1);
        return UiCamera::CurrentPress();
    };
    const auto press = [](Key key) {
        Input::Press(key, true);
        Input::Press(key, false);
        Frames(2);
    };
    double appeared = UiPress::TimeOfChange();
    UiPress enter = enterAfter(12);
    EXPECT_TRUE(enter.CanMean(appeared, !CAREFUL));
    EXPECT_FALSE(enter.CanMean(appeared, CAREFUL)) << "0.2 s after it has appeared by itself";
    appeared = UiPress::TimeOfChange();
    enter = enterAfter(30);
    EXPECT_FALSE(enter.CanMean(appeared, !CAREFUL)) << "the second press of a double press";
    press(Key::Left);
    enter = enterAfter(1);
    EXPECT_TRUE(enter.CanMean(appeared, CAREFUL)) << "another key in between";
    press(Key::Digit2);
    appeared = UiPress::TimeOfChange();
    enter = enterAfter(1);
    EXPECT_TRUE(enter.CanMean(appeared, CAREFUL)) << "the player has asked for it by a key";
}

TEST_F(Touches, KnowTheirBurstAndWhatLayThereBefore) {
    constexpr int QUICK = 38, SLOW = 45;  // frames; a tap lasts two
    Widget& widget = Add("Button", 400, 100);
    widget.Object().Add<Collider>();
    const auto& diary = widget.Object().Add<PressDiary>();
    const auto tapAfter = [&diary](int frames) {
        Frames(frames);
        const double now = Clock::UnscaledGameTime();
        Tap({0, 0});
        return std::pair{now, diary.m_press};
    };
    const double first = tapAfter(SLOW).first;
    for (int i = 0; i < 3; ++i) {
        const UiPress press = tapAfter(QUICK).second;
        EXPECT_NEAR(press.d_burstBegan, first, 0.05) << i;
        EXPECT_EQ(press.d_otherObjectTapped, -UiPress::NEVER);
    }
    EXPECT_EQ(tapAfter(SLOW).second.d_burstBegan, UiPress::NEVER);

    TouchDiary& cover = AddButton("Cover", {0, 0});
    cover.Object().Get<Widget>()->SetDepth(1);
    const double covered = tapAfter(SLOW).first;
    cover.Object().SetActive(false);
    EXPECT_NEAR(tapAfter(QUICK).second.d_otherObjectTapped, covered, 0.05);
    EXPECT_NEAR(tapAfter(SLOW).second.d_otherObjectTapped, covered, 0.05);

    Finger(TouchPhase::Began, {0, 0});
    Finger(TouchPhase::Moved, {0, 300});
    Finger(TouchPhase::Ended, {0, 300});
    const UiPress afterDrag = tapAfter(QUICK).second;
    EXPECT_EQ(afterDrag.d_burstBegan, UiPress::NEVER) << "a drag isn't a tap";
    EXPECT_EQ(afterDrag.d_otherObjectTapped, -UiPress::NEVER) << "the drag may have scrolled";
}

// The taps were meant for the object that has just disappeared.
TEST_F(Touches, HastyOnesDontClickWhatAppears) {
    constexpr int QUICK = 34, SLOW = 45;  // frames
    TouchDiary& below = AddButton("Below", {0, 0});
    TouchDiary& cover = AddButton("Cover", {0, 0});
    cover.Object().Get<Widget>()->SetDepth(1);
    Tap({0, 0});
    EXPECT_EQ(cover.s_log, "press up click ");
    cover.Object().SetActive(false);
    for (int i = 0; i < 2; ++i) {
        Frames(QUICK);
        Tap({0, 0});
        EXPECT_EQ(std::exchange(below.s_log, ""), "press up ") << i;
    }
    Frames(SLOW);
    Tap({0, 0});
    EXPECT_EQ(below.s_log, "press up click ");
}

TEST_F(Touches, TheFrontmostReceivesTheTouch) {
    TouchDiary& back = AddButton("Back", {0, 0});
    TouchDiary& front = AddButton("Front", {20, 0});
    Panel& panel = SceneObject::Make("Panel").Add<Panel>();
    TouchDiary& inPanel = AddButton("InPanel", {40, 0}, &panel.Object());
    const auto told = [&] {
        for (TouchDiary* one : {&back, &front, &inPanel}) one->s_log.clear();
        Tap({0, 0});
        return back.s_log.empty() ? front.s_log.empty() ? "panel" : "front" : "back";
    };
    EXPECT_STREQ(told(), "panel") << "the newest of equal ones";
    panel.SetDepth(-1);
    EXPECT_STREQ(told(), "front");
    back.Object().Get<Widget>()->SetDepth(1);
    EXPECT_STREQ(told(), "back");
    back.Object().Get<Collider>()->SetEnabled(false);
    EXPECT_STREQ(told(), "front") << "no touches without a collider";
    EXPECT_TRUE(UiCamera::HitsAnything({200, 400}));
    EXPECT_FALSE(UiCamera::HitsAnything({5, 5}));
}

// Its collider waits at the final position while the pictures are still on their way.
TEST_F(Touches, ReachAButtonOnlyWhereItCanBeSeen) {
    TouchDiary& behind = AddButton("Behind", {0, 0});
    TouchDiary& button = AddButton("Button", {0, 0});
    const auto isHit = [&] {
        button.s_log = behind.s_log = "";
        Tap({0, 0});
        EXPECT_NE(button.s_log.empty(), behind.s_log.empty());
        return !button.s_log.empty();
    };
    EXPECT_TRUE(isHit()) << "an area without pictures";
    auto& shadow = Add<SpriteWidget>("Shadow", 100, 30, &button.Object(), {0, -40});
    auto& face = Add<SpriteWidget>("Face", 80, 80, &button.Object(), {0, 10});
    EXPECT_TRUE(isHit());
    face.Object().SetLocalScale(0);
    EXPECT_TRUE(isHit()) << "grows at its place";
    face.Object().SetLocalScale(1);
    face.Object().SetLocalPosition({0, 300});
    EXPECT_FALSE(isHit()) << "still falling; only its shadow is there";
    face.Object().SetLocalPosition({0, 10});
    face.SetAlpha(0);
    EXPECT_FALSE(isHit()) << "not faded in yet";
    shadow.Object().SetActive(false);
    face.Object().SetActive(false);
    EXPECT_FALSE(isHit());
    Add<SpriteWidget>("Icon", 30, 30, &button.Object(), {-20, 0});
    Add<SpriteWidget>("Number", 30, 30, &button.Object(), {20, 0});
    EXPECT_TRUE(isHit()) << "between two pictures";
}

TEST_F(Touches, FingersAreIndependentAndDisabledButtonsRelease) {
    TouchDiary& left = AddButton("Left", {-100, 0});
    TouchDiary& right = AddButton("Right", {100, 0});
    Finger(TouchPhase::Began, {-100, 0}, 4);
    Finger(TouchPhase::Began, {100, 0}, 7);
    EXPECT_EQ(UiCamera::TouchPressing(right.Object())->i_id, 7);
    left.Object().SetActive(false);
    Frames(1);
    EXPECT_EQ(left.s_log, "press up ");
    Finger(TouchPhase::Ended, {-100, 0}, 4);
    Finger(TouchPhase::Ended, {100, 0}, 7);
    EXPECT_EQ(left.s_log, "press up ");
    EXPECT_EQ(right.s_log, "press up click ");
}

TEST_F(Touches, ButtonRunsWhatTheSceneFileNames) {
    auto& target = SceneObject::Make("Target").Add<Button>();
    int clicks = 0;
    target.onClick.Add([&clicks] { ++clicks; });
    auto& button = SceneObject::Make("Source").Add<Button>();
    Fields::Set("Source.Button.onClick", R"([{"object": "Target", "component": "Button", "method": "Click"}])");
    button.Click();
    EXPECT_EQ(clicks, 1);
    target.SetEnabled(false);
    button.Click();
    EXPECT_EQ(clicks, 1);

    target.SetEnabled(true);
    auto& copy = *button.Object().Copy().Get<Button>();
    copy.Click();
    EXPECT_EQ(clicks, 2);
    button.onClick.Clear();
    Fields::Set("Source.Button.enabled", "true");
    button.Click();
    EXPECT_EQ(clicks, 2) << "a touch cancelled by code stays cancelled";
}

TEST_F(Touches, SliderFollowsTheFingerAndTheCode) {
    Widget& track = Add("Slider", 200, 20);
    track.Object().Add<Collider>();
    auto& slider = track.Object().Add<Slider>();
    std::vector<float> heard;
    slider.onChange.Add([&] { heard.push_back(slider.Value()); });
    Finger(TouchPhase::Began, {0, 0});
    Finger(TouchPhase::Moved, {50, 300});
    Finger(TouchPhase::Moved, {500, 0});
    Finger(TouchPhase::Ended, {500, 0});
    slider.SetValue(1);
    slider.SetValue(0.25f);
    EXPECT_EQ(heard, (std::vector<float>{0.5f, 0.75f, 1, 0.25f}));
}

TEST_F(Touches, TextFieldTakesWhatFits) {
    Widget& box = Add("Field", 200, 40);
    box.Object().Add<Collider>();
    auto& field = box.Object().Add<TextField>();
    field.SetMaxLength(6);
    std::string submitted;
    field.onSubmit.Add([&] { submitted = field.Text(); });
    Input::Type("before");
    Frames(1);
    EXPECT_EQ(field.Text(), "") << "the field has no focus";

    Tap({0, 0});
    EXPECT_TRUE(field.IsFocused());
    Input::Type("hausß");
    Frames(1);
    Input::Type("\b家よ!");
    Frames(1);
    EXPECT_EQ(field.Text(), "haus");
    Input::Type("家");
    Frames(1);
    EXPECT_EQ(field.Text(), "haus家");
    Input::Press(Key::Home, true);
    Input::Press(Key::Home, false);
    Frames(2);
    Input::Type("1");
    Frames(1);
    EXPECT_EQ(field.Text(), "1haus家");
    Input::Type("\n");
    Frames(1);
    EXPECT_EQ(submitted, "1haus家");
    EXPECT_FALSE(field.IsFocused());
    EXPECT_FALSE(Input::HasTextFocus());
}

// The list must move with the field, for example while a window fades in or is resized.
TEST_F(Touches, AnInputMethodListsItsCharactersBelowTheCursor) {
    SceneObject& field = *Template::MakeFrom("templates/debug/Field");
    field.SetLocalPosition({0, 100, 0});
    Input::SetSizes({200, 400}, {400, 800});  // a screen with two pixels per unit
    Frames(1);
    const auto expect = [&](int x, int top, int height) {
        EXPECT_NEAR(m_listed.x, x, 1);
        EXPECT_EQ(m_listed.y, top);
        EXPECT_EQ(m_listed.h, height);
    };
    field.Get<TextField>()->SetFocused(true);
    expect((200 - 44) / 2, (400 - 100 - 20) / 2, 20);
    field.SetLocalPosition({50, -100, 0});
    field.SetLocalScale({2, 2, 1});
    Frames(1);
    expect((250 - 88) / 2, (400 + 100 - 40) / 2, 40);

    Input::Type("wide enough to scroll the text");
    Frames(2);
    expect((250 + 88) / 2, (400 + 100 - 40) / 2, 40);
}

// --- Lists

class Lists : public Touches {
protected:
    // 20 rows of 50 units in an area of 300. The first row is at the top.
    void SetUp() override {
        Touches::SetUp();
        m_panel = &SceneObject::Make("List").Add<Panel>();
        m_panel->SetClips(true);
        m_panel->SetClipRegion({}, {200, 300});
        m_panel->Object().Add<Collider>();
        m_list = &m_panel->Object().Add<ScrollView>();
        for (int i = 0; i < 20; ++i) {
            Widget& row = Add("Row", 200, 50, &m_panel->Object(), {0, 125 - 50.0f * static_cast<float>(i)});
            row.Object().Add<Collider>();
            l_rows.push_back(&row.Object().Add<TouchDiary>());
        }
    }
    float Scrolled() const { return m_panel->Object().LocalPosition().y; }

    Panel* m_panel = nullptr;
    ScrollView* m_list = nullptr;
    std::vector<TouchDiary*> l_rows;
};

TEST_F(Lists, DragScrollsAndIsNoClick) {
    Finger(TouchPhase::Began, {0, 0});
    Finger(TouchPhase::Moved, {0, 60});
    Finger(TouchPhase::Moved, {30, 100});
    EXPECT_NEAR(Scrolled(), 100, 0.01f);
    EXPECT_TRUE(IsNear(m_panel->ClipOffset(), {0, -100}));
    EXPECT_TRUE(IsNear(m_panel->Object().PointToWorld(m_panel->Area().Centre()), {0, 0}))
        << "the visible area doesn't move";
    Finger(TouchPhase::Ended, {30, 100});
    for (const TouchDiary* row : l_rows) EXPECT_EQ(row->s_log.find("click"), std::string::npos);
    Frames(30);
    EXPECT_GT(Scrolled(), 110) << "momentum";

    Frames(300);
    const int row = (static_cast<int>(Scrolled()) + 25) / 50 + 2;
    Tap({0, 25});
    EXPECT_TRUE(l_rows[static_cast<size_t>(row)]->s_log.ends_with("press up click "));
    Tap({0, 200});  // rows outside the visible area can't be tapped
    EXPECT_FALSE(UiCamera::HitsAnything({200, 600}));
}

TEST_F(Lists, PulledOverTheEdgeItSpringsBack) {
    int stops = 0;
    m_list->onStoppedMoving.Add([&stops] { ++stops; });
    Finger(TouchPhase::Began, {0, 0});
    for (int i = 1; i <= 10; ++i) Finger(TouchPhase::Moved, {0, -20.0f * static_cast<float>(i)});
    EXPECT_LT(Scrolled(), -50);
    EXPECT_GT(Scrolled(), -150) << "resistance beyond the end";
    Finger(TouchPhase::Ended, {0, -200});
    Frames(200);
    EXPECT_NEAR(Scrolled(), 0, 0.2f);
    EXPECT_EQ(stops, 1);
    EXPECT_FALSE(m_list->IsMoving());
}

TEST_F(Lists, ScrollByWheelAndTrackpad) {
    const auto turn = [](Vec2 notches) {
        Input::MoveMouse({200, 400});
        Input::TurnWheel(notches);
        Frames(1);
    };
    turn({0, -1});
    turn({3, 0});
    EXPECT_NEAR(Scrolled(), 60, 0.01f) << "sideways moves nothing here";

    m_list->ResetPosition();
    m_list->m_movement = ScrollMovement::Horizontal;
    for (size_t i = 0; i < l_rows.size(); ++i) l_rows[i]->Object().SetLocalPosition({200 * static_cast<float>(i), 0});
    m_list->ResetPosition();
    const float start = m_panel->Object().LocalPosition().x;
    const auto scrolled = [&] { return start - m_panel->Object().LocalPosition().x; };
    turn({1, 0});
    EXPECT_NEAR(scrolled(), 60, 0.01f) << "two fingers to the right";
    turn({0, -1});
    EXPECT_NEAR(scrolled(), 120, 0.01f) << "a normal wheel";
    int stops = 0;
    m_list->onStoppedMoving.Add([&stops] { ++stops; });
    for (int i = 0; i < 10; ++i) turn({-0.1f, 0.02f});
    EXPECT_NEAR(scrolled(), 60, 0.01f);
    EXPECT_EQ(stops, 0) << "the fingers are still moving";
    Frames(20);
    EXPECT_EQ(stops, 1);
}

TEST_F(Lists, CentringStopsAtTheEdges) {
    m_list->CentreOn(l_rows[10]->Object().Position(), true);
    EXPECT_TRUE(IsNear(l_rows[10]->Object().Position(), {0, 0}));
    m_list->CentreOn(l_rows[19]->Object().Position(), false);
    Frames(200);
    EXPECT_TRUE(IsNear(l_rows[19]->Object().Position(), {0, -125}, 0.2f)) << "aligned with the edge";
    m_list->ResetPosition();
    EXPECT_TRUE(IsNear(l_rows[0]->Object().Position(), {0, 125}));
}

}  // namespace
