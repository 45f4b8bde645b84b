/*
 * Tests of the tweener base class and of several tweeners built on it. ProbeTween keeps what it is
 * sampled with, so easing, steps, styles, delays and callbacks can be checked without any visible
 * effect. Some cases call Sample directly for exact values, others play a tweener over frames, at
 * 60 a second. The later ones check the tweeners for scale, value and transform on real objects.
 */
#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Widget.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenScale.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/TweenUtils.h"
#include "game/ui/TweenValue.h"
#include "tests/support/Allocations.h"
#include "tests/support/SceneFixture.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

// Records the values that it is sampled with.
class ProbeTween : public UITweener {
public:
    // Starts outside 0 to 1, so a probe that hasn't been sampled can be told from one at either
    // end.
    float f_lastFactor = -1;
    bool b_finished = false;
    int i_samples = 0;

protected:
    // Gets the factor after easing and stepping, not the plain progress in time.
    void OnUpdate(float factor, bool isFinished) override {
        f_lastFactor = factor;
        b_finished = isFinished;
        ++i_samples;
    }
};
REGISTER_COMPONENT(ProbeTween);

// Target for the message that a tweener sends at its end. Texts are appended, so a message sent
// twice would show.
class Receiver : public Component {
public:
    void Hear(const std::string& tweener) { s_log += tweener; }
    // Messages are found by this string, so it must match the tweener's callWhenFinished.
    void Bind(Binder& binder) override { binder.Method("Hear", this, &Receiver::Hear); }
    std::string s_log;
};
REGISTER_COMPONENT(Receiver);

class TweenerTest : public SceneFixture {
protected:
    // A new tweener runs by itself in the next frames. A disabled one waits for the test to call
    // Play or Sample.
    static ProbeTween& MakeIdle() {
        auto& tweener = SceneObject::Make("probe").Add<ProbeTween>();
        tweener.SetEnabled(false);
        return tweener;
    }
};

TEST_F(TweenerTest, EachMethodHasItsShape) {
    using Method = UITweener::Method;
    struct Case {
        Method method;
        bool steeper;
        float at;
        float expected;
    };
    // At 0.25 EaseIn gives 1 - sin(67.5°) = 0.07612 and EaseOut sin(22.5°) = 0.38268. Steeper
    // curves square the distance from the flat end: 0.07612² = 0.00579 and 1 - (1 - 0.38268)² =
    // 0.61892. BounceIn at 0.3 is 7.5685 * 0.09 = 0.681165, and the tolerance of 1e-5 leaves no
    // room for a slightly different factor. The last case makes sure that the end is reached.
    const Case cases[] = {
        {Method::Linear, false, 0.25f, 0.25f},      {Method::EaseIn, false, 0.25f, 0.07612f},
        {Method::EaseOut, false, 0.25f, 0.38268f},  {Method::EaseInOut, false, 0.25f, 0.09085f},
        {Method::EaseIn, true, 0.25f, 0.00579f},    {Method::EaseOut, true, 0.25f, 0.61892f},
        {Method::EaseInOut, true, 0.25f, 0.01651f}, {Method::BounceOut, false, 0.25f, 0.02734f},
        {Method::BounceIn, false, 0.3f, 0.681165f}, {Method::EaseInOut, true, 1, 1},
    };
    ProbeTween& tweener = MakeIdle();
    for (const Case& c : cases) {
        tweener.method = c.method;
        tweener.steeperCurves = c.steeper;
        tweener.Sample(c.at, false);
        EXPECT_NEAR(tweener.f_lastFactor, c.expected, 1e-5) << static_cast<int>(c.method) << c.steeper;
    }
}

TEST_F(TweenerTest, RunsReportTheirStartOnceAndEndDisabled) {
    auto& tweener = SceneObject::Make("probe").Add<ProbeTween>();
    std::string heard;
    tweener.delay = 0.1f;
    tweener.duration = 0.5f;
    tweener.AddOnStarted([&] { heard += 's'; });
    tweener.AddOnFinishedOneShot([&] { heard += '1'; });
    // A '?' would mean that the tweener is still enabled during its finish call, which would spoil
    // a restart from there.
    tweener.AddOnFinished([&] { heard += tweener.IsEnabled() ? '?' : 'f'; });
    Frames(60);
    // Order matters: the start, then the one-shot call, then the lasting one.
    EXPECT_EQ(heard, "s1f");
    EXPECT_TRUE(tweener.b_finished);
    EXPECT_FALSE(tweener.IsEnabled());
    EXPECT_EQ(UITweener::current.Get(), &tweener);
    tweener.PlayReverse();
    Frames(60);
    // The second run reports its start again, but the one-shot call is used up.
    EXPECT_EQ(heard, "s1fsf");
    EXPECT_EQ(tweener.f_lastFactor, 0);
}

TEST_F(TweenerTest, SlowMovementsChangeInStepsAndStillArrive) {
    auto& tweener = SceneObject::Make("probe").Add<ProbeTween>();
    tweener.duration = 1;
    tweener.step = 0.25f;
    std::vector<float> shown;
    for (int i = 0; i < 70; ++i) {
        Frames(1);
        // Collects changes only. A smooth run would give about 60 values; steps of 0.25 leave a
        // handful, and the last must be exactly 1 although the value is rounded to steps.
        if (shown.empty() || shown.back() != tweener.f_lastFactor) shown.push_back(tweener.f_lastFactor);
    }
    EXPECT_GE(shown.size(), 4u);
    EXPECT_LE(shown.size(), 6u);
    EXPECT_EQ(shown.back(), 1);
    EXPECT_TRUE(tweener.b_finished);
}

TEST_F(TweenerTest, AFinishCallMayPlayAgainOrDestroyTheObject) {
    ProbeTween& tweener = MakeIdle();
    tweener.duration = 0.1f;
    int runs = 0;
    // Both outcomes happen inside the tweener's own finish call: it may be running again or be
    // gone when the call returns, so it can't simply carry on with its old state.
    tweener.AddOnFinished([&] {
        if (++runs == 3) return tweener.Object().DestroyNow();
        tweener.ResetToBeginning();
        tweener.Play();
    });
    tweener.Play();
    // Three runs of 0.1 s take about 18 frames, so a fourth would have time to show.
    Frames(40);
    EXPECT_EQ(runs, 3);
}

TEST_F(TweenerTest, SendsItsMessageToTheReceiver) {
    ProbeTween& tweener = MakeIdle();
    auto& receiver = SceneObject::Make("receiver").Add<Receiver>();
    tweener.duration = 0;
    tweener.eventReceiver = &receiver.Object();
    tweener.callWhenFinished = "Hear";
    tweener.Play();
    // No frame has passed: with a duration of 0 the run ends within Play. The argument is the
    // object's name and the type of the tweener.
    EXPECT_EQ(receiver.s_log, "probe.ProbeTween");
    tweener.callWhenFinished = "Unknown";  // a message without a receiver is fine
    tweener.Play();
}

TEST_F(TweenerTest, StylesKeepTheFactorInItsBounds) {
    struct Case {
        UITweener::Style style;
        float duration;
        float expected;
    };
    // After about 1.5 s a loop of 1 s is half-way through its second round, and a ping-pong is
    // half-way back. The synchronised styles get a length of zero, which must give 0 rather than a
    // division by zero.
    const Case cases[] = {
        {UITweener::Style::Loop, 1, 0.5f},
        {UITweener::Style::PingPong, 1, 0.5f},
        {UITweener::Style::SynchronizedLoop, 0, 0},
        {UITweener::Style::SynchronizedPingPong, 0, 0},
    };
    for (const Case& c : cases) {
        ProbeTween& tweener = MakeIdle();
        tweener.style = c.style;
        tweener.duration = c.duration;
        tweener.Play();
        // The tolerance of 0.04 below covers a little more than two frames of 1 / 60 s.
        Frames(89);
        EXPECT_NEAR(tweener.tweenFactor(), c.expected, 0.04) << static_cast<int>(c.style);
        EXPECT_TRUE(tweener.IsEnabled());
    }
}

TEST_F(TweenerTest, SynchronisedOnesAgreeWheneverTheyBegan) {
    ProbeTween& one = MakeIdle();
    ProbeTween& two = MakeIdle();
    one.style = two.style = UITweener::Style::SynchronizedPingPong;
    one.duration = two.duration = 0.3f;
    one.Play();
    // 22 frames are 0.37 s, no multiple of the 0.3 s length, so factors counted from each
    // tweener's own start would differ.
    Frames(22);
    two.Play();
    for (int i = 0; i < 50; ++i) {
        Frames(1);
        // Compared exactly, since both must derive the factor from the same clock and not add up
        // steps of their own.
        ASSERT_EQ(one.tweenFactor(), two.tweenFactor());
    }
}

TEST_F(TweenerTest, BeginReusesOnlyGroupZero) {
    SceneObject& object = SceneObject::Make("o");
    auto& grouped = object.Add<TweenScale>();
    grouped.tweenGroup = 3;
    TweenScale* begun = TweenScale::Begin(object, 0.2f, {2, 2, 2});
    ASSERT_NE(begun, &grouped);
    // Finds the tweener of the first call and passes over the one in group 3. A length of 0
    // applies the end value at once and leaves it disabled.
    EXPECT_EQ(TweenScale::Begin(object, 0, {3, 3, 3}), begun);
    EXPECT_EQ(object.LocalScale(), Vec3(3, 3, 3));
    EXPECT_FALSE(begun->IsEnabled());
}

TEST_F(TweenerTest, TweenValueWithoutLengthShowsStartAndEndAtOnce) {
    auto& tweener = SceneObject::Make("o").Add<TweenValue>();
    std::vector<float> set;
    std::pair<float, bool> last;
    tweener.init([] { return 9.0f; }, [&](float v) { set.push_back(v); },
                 [&](float v, bool finished) { last = {v, finished}; });
    // The end value comes before the start value: 5 is the goal and 1 the start. As a start is
    // given, the 9 from the getter doesn't appear.
    tweener.Begin(0, 0, 5, 1);
    EXPECT_EQ(set, (std::vector<float>{1, 5}));
    EXPECT_EQ(last, std::make_pair(5.0f, true));
    EXPECT_FALSE(tweener.IsEnabled());
}

TEST_F(TweenerTest, TransformTweensFlyBetweenObjects) {
    SceneObject& from = SceneObject::Make("from");
    SceneObject& to = SceneObject::Make("to");
    SceneObject& moved = SceneObject::Make("moved");
    from.SetPosition({0, 10, 0});
    to.SetPosition({10, 0, 0});
    to.SetLocalScale(3);
    TweenTransform* tweener = TweenTransform::Begin(moved, 1, &from, &to);
    tweener->Sample(0.5f, false);
    // Half-way between the two places, and between a scale of 1 and one of 3.
    EXPECT_EQ(moved.Position(), Vec3(5, 5, 0));
    EXPECT_EQ(moved.LocalScale(), Vec3(2, 2, 2));
    tweener->parentWhenFinished = true;
    Frames(70);
    EXPECT_EQ(moved.Parent(), &to);
    to.DestroyNow();  // must not leave dangling references
    Frames(2);
}

// A screen's first frame moves its objects before it is laid out.
TEST_F(TweenerTest, TransformTweensBeginWhereAnchorsWillPlaceTheStart) {
    SceneObject& window = SceneObject::Make("window");
    SceneObject& above = SceneObject::Make("above", &window);
    window.Add<Widget>().SetSize(100, 200);
    auto& place = above.Add<Widget>();
    place.SetSize(2, 2);
    // Only the upper edge is anchored: the window's top is at 100, plus 51 gives 151. With a
    // height of 2 the centre is at 150. No frame has run yet, so the tween must work this out
    // before the layout does.
    place.SetAnchors({}, {}, {}, {&window, 1, 51});
    SceneObject& moved = SceneObject::Make("moved");
    TweenTransform::Begin(moved, 1, &above, &window)->Sample(0, false);
    EXPECT_EQ(moved.Position(), Vec3(0, 150, 0));
}

TEST_F(TweenerTest, ChildrenAreInactiveWhileTheFactorIsZero) {
    SceneObject& object = SceneObject::Make("o");
    SceneObject& child = SceneObject::Make("child", &object);
    auto& tweener = object.Add<TweenScale>();
    tweener.b_disableAtZero = tweener.b_includeChildrenDisableAtZero = true;
    // Both calls are needed: Sample shows a value but doesn't store its factor, which is what
    // SetTweenFactor does.
    tweener.SetTweenFactor(0);
    tweener.Sample(0, false);
    EXPECT_FALSE(child.IsActiveSelf());
    // The smallest step away from zero is enough to bring the child back.
    tweener.SetTweenFactor(0.001f);
    tweener.Sample(0.001f, false);
    EXPECT_TRUE(child.IsActiveSelf());
}

}  // namespace
