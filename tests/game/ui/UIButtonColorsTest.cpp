/*
 * Exercises a coloured button through simulated touches and direct calls, and checks the blend,
 * gamma and colour of its widget together with the callbacks it fires. A sprite carries both the
 * collider and the button component, so a touch at the sprite's place reaches the button, which
 * changes the look of the widget beside it. Lighting up and fading take several frames, so the
 * tests run frames before they check them, while disabling has to show at once.
 */
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "game/ui/UIButtonColors.h"
#include "tests/engine/widgets/WidgetFixture.h"

namespace {

class UIButtonColorsTest : public WidgetFixture {
protected:
    // The sprite stands at the origin unless a place is given, and there Tap({}) hits it. At 100
    // by 100, a second button 200 away does not overlap it.
    template <class T>
    T& MakeButton(Colour colour, Vec2 place = {}) {
        SpriteWidget& sprite = Add<SpriteWidget>("Button", 100, 100, nullptr, place);
        sprite.SetColour(colour);
        sprite.Object().Add<Collider>();
        return sprite.Object().Add<T>();
    }
};

TEST_F(UIButtonColorsTest, APressBrightensAndLeavesTheColour) {
    const Colour red{1, 0, 0};
    auto& colours = MakeButton<UIButtonColors>(red);
    Widget& widget = *colours.Object().Get<Widget>();
    Frames(1);
    Finger(TouchPhase::Began, {});
    Frames(2);
    EXPECT_FLOAT_EQ(widget.BlendColour().a, 32 / 255.0f);
    EXPECT_FLOAT_EQ(widget.Gamma(), 1.064f);
    EXPECT_EQ(widget.GetColour(), red);
    Finger(TouchPhase::Ended, {});
    // The two waits bracket the fade: after 6 frames gamma is still above 1, after 14 it is
    // exactly 1 again.
    Frames(6);
    EXPECT_GT(widget.Gamma(), 1);  // still fading
    Frames(8);
    EXPECT_EQ(widget.Gamma(), 1);

    Finger(TouchPhase::Began, {});
    colours.SetEnabled(false);  // disabled while pressed
    // No frame has run since the disabling, so the call itself must reset the brightness.
    EXPECT_EQ(widget.Gamma(), 1);
    Frames(5);
    EXPECT_EQ(widget.Gamma(), 1);
}

TEST_F(UIButtonColorsTest, AClickMayDestroyItsScreenWithoutBlockingOthers) {
    auto& first = MakeButton<UIButtonColors>({});
    auto& second = MakeButton<UIButtonColors>({}, {0, 200});
    int clicks = 0;
    first.SetCallback([&] {
        second.OnClick();  // ignored within another button's click
        first.Object().DestroyNow();
    });
    second.SetCallback([&clicks] { ++clicks; });
    Frames(1);
    Tap({});
    EXPECT_EQ(clicks, 0);
    // The first button was destroyed inside its own callback, so this tap shows that the block on
    // nested clicks was lifted all the same.
    Tap({0, 200});
    EXPECT_EQ(clicks, 1);
}

// A button can be disabled through either component. Its look, touch area and callbacks must always agree.
TEST_F(UIButtonColorsTest, DisabledButtonsNeitherLightUpNorClick) {
    auto& colours = MakeButton<UIButtonColors>({});
    auto& button = colours.Object().Add<Button>();
    const Widget& widget = *colours.Object().Get<Widget>();
    int clicks = 0;
    button.onClick.Add([&clicks] { ++clicks; });
    colours.SetCallback([&clicks] { ++clicks; });
    Frames(1);
    for (const bool tellsTheLook : {false, true}) {
        if (tellsTheLook)
            colours.SetState(UIButtonColors::State::Disabled, true);
        else
            button.SetPressable(false);
        const Colour grey = widget.BlendColour();
        EXPECT_EQ(grey.a, 0.5f);
        Tap({});
        Frames(20);
        button.Click();
        colours.OnClick();
        colours.Object().SetActive(false);  // as when its screen closes and opens again
        colours.Object().SetActive(true);
        Frames(2);
        EXPECT_EQ(widget.BlendColour(), grey);
        EXPECT_EQ(clicks, 0);
        button.SetPressable(true);
        EXPECT_EQ(widget.BlendColour().a, 0);
        Tap({});
        // One tap counts twice, once for each of the two callbacks, and the exchange zeroes the
        // count for the second pass.
        EXPECT_EQ(std::exchange(clicks, 0), 2);
        Frames(20);
    }
}

// For example the button "Go", which disables itself at the first press.
TEST_F(UIButtonColorsTest, AButtonMayDisableItselfWhilePressed) {
    auto& colours = MakeButton<UIButtonColors>({});
    int releases = 0;
    colours.SetOnPress([&colours] { colours.SetPressable(false); });
    colours.SetOnRelease([&releases] { ++releases; });
    Frames(1);
    Tap({});
    Frames(20);
    // The release is still heard although the button was disabled between press and release.
    EXPECT_EQ(releases, 1);
    EXPECT_EQ(colours.state(), UIButtonColors::State::Disabled);
}

TEST_F(UIButtonColorsTest, LabelsHaveAColourOfTheirOwn) {
    auto& colours = MakeButton<UIButtonColors2>({});
    Label* labels[] = {&Add<Label>("1", 50, 20, &colours.Object()), &Add<Label>("2", 50, 20, &colours.Object())};
    colours.l_entries.emplace_back();
    colours.l_entries[0].b_tweenColor = true;
    colours.l_entries[0].disabled_lbcolor = {0, 0, 1};
    Frames(1);
    colours.SetState(UIButtonColors2::State::Disabled, true);
    // Both labels take the disabled colour of the single entry, with no blend on top; the half
    // blend goes to the sprite.
    for (const Label* label : labels) {
        EXPECT_EQ(label->GetColour(), Colour(0, 0, 1));
        EXPECT_EQ(label->BlendColour().a, 0);
    }
    EXPECT_EQ(colours.Object().Get<SpriteWidget>()->BlendColour().a, 0.5f);
}

}  // namespace
