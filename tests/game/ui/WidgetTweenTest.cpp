#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenActive.h"
#include "game/ui/TweenData.h"
#include "game/ui/TweenLabel.h"
#include "game/ui/TweenParticles.h"
#include "game/ui/TweenSlider.h"
#include "tests/support/SceneFixture.h"

#include <limits>

namespace {

class WidgetTweenTest : public SceneFixture {
protected:
    static TweenLabel& MakeCounter(double from, double to) {
        SceneObject& object = SceneObject::Make("counter");
        object.Add<Label>();
        auto& tweener = object.Add<TweenLabel>();
        tweener.SetEnabled(false);
        tweener.from = from;
        tweener.to = to;
        tweener.ResetToBeginning();
        return tweener;
    }
    static void Show(UITweener& tweener, float factor) {
        tweener.SetTweenFactor(factor);
        tweener.Sample(factor, factor == 1);
    }
    static const std::string& TextOf(const TweenLabel& tweener) { return tweener.Object().Get<Label>()->Text(); }
};

TEST_F(WidgetTweenTest, CountsDigitByDigit) {
    struct Case {
        double from, to;
        float at;
        double expected;
    };
    const Case cases[] = {
        {0, 1234, 0.05f, 500}, {0, 1234, 0.1f, 1000}, {0, 1234, 0.3f, 1200}, {0, 1234, 0.6f, 1230},
        {0, 1234, 1, 1234},    {1234, 0, 0.05f, 734}, {1234, 0, 0.1f, 234},  {1234, 0, 0.3f, 34},
        {1234, 0, 0.6f, 4},    {1234, 0, 1, 0},       {5, 5.5, 0.5f, 0},     {7, 1007, 0.5f, 507},
    };
    // The last case differs by less than one, so the label isn't updated.
    for (const Case& c : cases) {
        TweenLabel& tweener = MakeCounter(c.from, c.to);
        tweener.b_CeilToInt = false;
        Show(tweener, c.at);
        EXPECT_NEAR(tweener.Number(), c.expected, 1e-3) << c.from << " to " << c.to << " at " << c.at;
    }
}

TEST_F(WidgetTweenTest, LargeNumbersEndExactlyAndInfiniteOnesDontHang) {
    TweenLabel& tweener = MakeCounter(20'000'001, 20'000'013);
    Show(tweener, 1);
    EXPECT_EQ(TextOf(tweener), "20000013");
    tweener.to = std::numeric_limits<double>::infinity();
    Show(tweener, 0);
    EXPECT_EQ(TextOf(tweener), "20000013");
    tweener.from = -1e300;
    tweener.to = 1e300;
    Show(tweener, 1);
}

TEST_F(WidgetTweenTest, RoundsFormatsPadsAndFrames) {
    TweenLabel& tweener = MakeCounter(41.6, 41.6);
    tweener.i_padding = 5;
    tweener.c_paddingChar = "0";
    tweener.s_format = "x{0}";
    Show(tweener, 1);
    EXPECT_EQ(TextOf(tweener), "x00042");
    tweener.i_padding = 0;
    tweener.s_format.clear();
    tweener.s_toStringFormat = "N0";
    tweener.from = tweener.to = 1234567;
    Show(tweener, 1);
    EXPECT_EQ(TextOf(tweener), "1,234,567");
}

TEST_F(WidgetTweenTest, BarsReportEachLap) {
    SceneObject& object = SceneObject::Make("bar");
    auto& bar = object.Add<ProgressBar>();
    auto& tweener = object.Add<TweenSlider>();
    tweener.SetEnabled(false);
    std::string laps;
    tweener.OnRoundTrip = [&](int lap) { laps += std::to_string(lap); };
    tweener.from = 0.5f;
    tweener.to = 3.25f;
    tweener.ResetToBeginning();
    tweener.Play();
    Frames(80);
    EXPECT_EQ(laps, "123");
    EXPECT_FLOAT_EQ(bar.Value(), 0.25f);
    tweener.from = 0;
    tweener.to = 1;
    Show(tweener, 1);
    EXPECT_EQ(bar.Value(), 1);
    tweener.b_setZeroWhenFull = true;
    Show(tweener, 1);
    EXPECT_EQ(bar.Value(), 0);
}

TEST_F(WidgetTweenTest, WidgetsAreOffWhileTheFactorIsZero) {
    SceneObject& object = SceneObject::Make("o");
    auto& widget = object.Add<Widget>();
    auto& tweener = object.Add<TweenScale>();
    tweener.b_disableAtZero = true;
    Show(tweener, 0);
    EXPECT_FALSE(widget.IsEnabled());
    Show(tweener, 0.001f);
    EXPECT_TRUE(widget.IsEnabled());
}

TEST_F(WidgetTweenTest, ActiveChangesOnlyAtTheEnds) {
    SceneObject& object = SceneObject::Make("o");
    auto& widget = object.Add<Widget>();
    SceneObject& child = SceneObject::Make("child", &object);
    auto& tweener = object.Add<TweenActive>();
    tweener.SetEnabled(false);
    tweener.Begin(0, 0.5f, true, false);
    EXPECT_FALSE(widget.IsEnabled() || child.IsActiveSelf());
    Frames(20);
    EXPECT_FALSE(widget.IsEnabled() || child.IsActiveSelf());
    Frames(20);
    EXPECT_TRUE(widget.IsEnabled() && child.IsActiveSelf());
}

TEST_F(WidgetTweenTest, ColoursEaseTogetherOrAlone) {
    SceneObject& object = SceneObject::Make("o");
    auto& widget = object.Add<Widget>();
    TweenColor* tweener = TweenColor::Begin(object, 0, true, {1, 0, 0, 1}, true, {0, 1, 0, 1}, true, 2);
    EXPECT_EQ(widget.GetColour(), (Colour{1, 0, 0, 1}));
    EXPECT_EQ(widget.BlendColour(), (Colour{0, 1, 0, 1}));
    EXPECT_EQ(widget.Gamma(), 2);
    TweenData_float gamma;
    gamma.from = 1.5f;
    TweenData::SetTweenData(*tweener, 0, 1, Curve(), nullptr, nullptr, &gamma, false);
    EXPECT_EQ(widget.Gamma(), 1.5f);
    EXPECT_EQ(widget.GetColour(), (Colour{1, 0, 0, 1}));
}

TEST_F(WidgetTweenTest, ParticlesPlayWithTheRun) {
    SceneObject& object = SceneObject::Make("o");
    auto& tweener = object.Add<TweenParticles>();
    EXPECT_EQ(tweener.totalDuration(), 1);  // without a particle system nothing happens
    Show(tweener, 1);

    SceneObject& sparks = SceneObject::Make("sparks");
    auto& system = sparks.Add<ParticleSystem>();
    system.m_settings.b_playsWhenEnabled = false;
    system.m_settings.f_duration = 2;
    system.Stop();
    auto& playing = sparks.Add<TweenParticles>();
    playing.SetEnabled(false);
    playing.b_useParticleDuration_NonLoop = true;
    playing.f_useParticleAddedDuration = 0.5f;
    playing.ResetToBeginning();
    EXPECT_EQ(playing.totalDuration(), 2.5f);
    playing.PlayForward();
    EXPECT_TRUE(system.IsPlaying());
}

TEST_F(WidgetTweenTest, PlainPropertiesFollowTheFactor) {
    SceneObject& object = SceneObject::Make("o");
    auto& picture = object.Add<SpriteWidget>();
    auto& camera = object.Add<Camera>();
    const auto half = [&](auto& tweener) {
        tweener.from = 0;
        tweener.to = 0.5f;
        Show(tweener, 0.5f);
    };
    half(object.Add<TweenAlpha>());
    half(object.Add<TweenFillAmount>());
    half(object.Add<TweenFieldOfView>());
    half(object.Add<TweenOrthographicSize>());
    EXPECT_EQ(picture.Alpha(), 0.25f);
    EXPECT_EQ(picture.FillAmount(), 0.25f);
    EXPECT_EQ(camera.f_fieldOfView, 0.25f);
    EXPECT_EQ(camera.f_halfHeight, 0.25f);
}

}  // namespace
