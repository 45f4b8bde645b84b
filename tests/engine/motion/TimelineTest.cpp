#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Scenes.h"
#include "tests/support/Allocations.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>

namespace {

// 60 frames a second, advanced by the test. Timelines are built between frames, as in a component's per-frame hook, and
// advanced afterwards.
class TimelineTest : public testing::Test {
protected:
    void SetUp() override {
        Timelines::KillAll();
        Clock::Reset();
        Clock::UseManual(0);
        Clock::BeginFrame();
    }
    void TearDown() override {
        Timelines::KillAll();
        Clock::Reset();
    }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            Clock::BeginFrame();
            Timelines::Step();
        }
    }
    // Runs one frame of the given length.
    static void LongFrame(double seconds) {
        Clock::BeginFrame();
        Timelines::StepBy(seconds, seconds);
    }
    MotionCall Recorder(char c) {
        return [this, c] { s_log += c; };
    }

    std::string s_log;
};

TEST_F(TimelineTest, AnIntervalNeverEndsEarlyNorAFrameLate) {
    Sequence().AppendCallback(Recorder('0')).AppendInterval(0.5).AppendCallback(Recorder('A'));
    EXPECT_EQ(s_log, "");
    Timelines::Step();  // in the frame of its creation, no time has passed yet
    EXPECT_EQ(s_log, "0");
    Frames(29);
    EXPECT_EQ(s_log, "0");
    Frames(1);
    EXPECT_EQ(s_log, "0A");
}

TEST_F(TimelineTest, OneLongFrameRunsTheSameCallsInTheSameOrderAsManyShortOnes) {
    const auto build = [this] {
        const Sequence inner =
            Sequence().AppendInterval(0.25).AppendCallback(Recorder('i')).SetLoops(3).OnComplete(Recorder('I'));
        const Sequence swing = Sequence()
                                   .AppendCallback(Recorder('a'))
                                   .AppendInterval(0.2)
                                   .AppendCallback(Recorder('b'))
                                   .AppendInterval(0.1)
                                   .SetLoops(2, LoopKind::BackAndForth);
        Sequence()
            .AppendInterval(0.25)
            .Append(inner)
            .Join(Tween::Float(0, 1, 0.5, [](float) {}).SetDelay(0.1).OnStart(Recorder('s')).OnComplete(Recorder('c')))
            .Join(swing)
            .AppendCallback(Recorder('x'))
            .InsertCallback(0.75, Recorder('y'))
            .AppendInterval(0.4)
            .AppendCallback(Recorder('z'))
            .OnComplete(Recorder('.'));
        Timelines::Step();
    };
    build();
    LongFrame(2);
    const std::string atOnce = std::exchange(s_log, "");
    build();
    Frames(120);
    EXPECT_EQ(atOnce, s_log);
    EXPECT_EQ(atOnce, "asbibiycaiIxz.");
}

TEST_F(TimelineTest, KillingItselfDropsAllThatIsPending) {
    Sequence sequence;
    sequence.AppendInterval(0.1).AppendCallback([&] {
        s_log += '1';
        sequence.Kill();
    });
    sequence.AppendCallback(Recorder('2')).AppendCallback(Recorder('3')).OnComplete(Recorder('C'));
    Frames(30);
    EXPECT_EQ(s_log, "1");
    EXPECT_FALSE(sequence.IsActive());
}

TEST_F(TimelineTest, ANestedCallbackCanPauseTheParent) {
    Sequence parent;
    const Sequence nested = Sequence().AppendCallback(Recorder('a')).OnStart([&] {
        s_log += 's';
        parent.Pause();
    });
    parent.Append(nested).AppendCallback(Recorder('b')).AppendInterval(0.1).AppendCallback(Recorder('c'));
    Frames(10);
    EXPECT_EQ(s_log, "s");
    parent.Play();
    Frames(10);
    EXPECT_EQ(s_log, "sabc");
}

TEST_F(TimelineTest, OrdersByIdReachAllOfThatIdButNoAppendedOne) {
    Tracked owner;
    Sequence().AppendInterval(0.1).AppendCallback(Recorder('1')).SetId("tiles");
    Sequence().AppendInterval(0.1).AppendCallback(Recorder('2')).SetId("hud");
    Sequence().AppendInterval(0.1).AppendCallback(Recorder('3')).SetId("tiles");
    Sequence().AppendInterval(0.1).AppendCallback(Recorder('4')).SetTarget(&owner);
    Sequence().Append(Sequence().AppendInterval(0.1).AppendCallback(Recorder('5')).SetId("tiles"));
    Timelines::Kill("tiles");
    Timelines::Pause(&owner);
    Frames(10);
    EXPECT_EQ(s_log, "25");
    Timelines::Play(&owner);
    Frames(10);
    EXPECT_EQ(s_log, "254");
}

TEST_F(TimelineTest, AnOldHandleNeverTouchesANewTimeline) {
    const Sequence old = Sequence().AppendCallback(Recorder('o'));
    Frames(1);
    EXPECT_FALSE(old.IsActive());
    int ended = 0;
    for (int i = 0; i < 1000; ++i) {
        Sequence().AppendCallback([&ended] { ++ended; });
        old.Kill();
        old.Complete();
        old.Pause();
        old.GoTo(9);
        Frames(1);
    }
    EXPECT_EQ(ended, 1000);
    EXPECT_EQ(s_log, "o");
}

TEST_F(TimelineTest, CompleteRunsWhatIsAheadOnceAndAnEndlessLoopEndsWithItsPass) {
    const Sequence once = Sequence()
                              .AppendCallback(Recorder('a'))
                              .AppendInterval(1)
                              .AppendCallback(Recorder('b'))
                              .OnComplete(Recorder('B'));
    const Sequence endless = Sequence()
                                 .AppendCallback(Recorder('e'))
                                 .AppendInterval(0.1)
                                 .AppendCallback(Recorder('f'))
                                 .SetLoops(ENDLESS)
                                 .OnComplete(Recorder('E'));
    Frames(9);  // the endless one is in its second loop
    EXPECT_EQ(std::exchange(s_log, ""), "aefe");
    once.Complete();
    once.Complete();
    endless.Complete();
    Frames(20);
    EXPECT_EQ(s_log, "bBfE");
}

TEST_F(TimelineTest, SkippedPartsDontRun) {
    float value = 0;
    const Sequence sequence =
        Sequence()
            .AppendCallback(Recorder('a'))
            .AppendInterval(1)
            .Append(Tween::Float(0, 10, 1, [&](float v) { value = v; }).SetEase(Ease::Linear).OnStart(Recorder('s')))
            .AppendCallback(Recorder('b'));
    sequence.GoTo(1.5);
    Timelines::Step();
    EXPECT_NEAR(value, 5, 1e-4);
    Frames(30);
    EXPECT_EQ(s_log, "b");
    EXPECT_EQ(value, 10);
}

TEST_F(TimelineTest, TweensGoByGetterEaseDelayAndLoops) {
    float value = 3;
    int whole = 0;
    Tween::Float([&] { return value; }, [&](float v) { value = v; }, 7, 1).SetDelay(0.5).SetEase(Ease::Linear);
    Tween::Int(0, 100, 1, [&](int v) { whole = v; }).SetLoops(3, LoopKind::BackAndForth);
    value = 5;  // the getter is read when the tween starts, not when it is created
    Timelines::Step();
    Frames(30);
    EXPECT_EQ(whole, 75);  // default ease: 1 - (1 - t)^2
    Frames(30);
    EXPECT_NEAR(value, 6, 1e-4);
    Frames(30);
    EXPECT_EQ(value, 7);
    EXPECT_EQ(whole, 75);  // on its way back
    Frames(90);
    EXPECT_EQ(whole, 100);
    EXPECT_EQ(Timelines::CountActive(), 0);
}

TEST_F(TimelineTest, EndsSilentlyWithItsTarget) {
    auto target = std::make_unique<Tracked>();
    Sequence()
        .SetTarget(target.get())
        .AppendCallback([&] { target.reset(); })
        .AppendCallback(Recorder('a'))
        .OnComplete(Recorder('b'));
    Sequence()
        .AppendCallback(Recorder('1'))
        .Append(Tween::Float(0, 1, 0.1, [](float) {}).SetTarget(target.get()).OnStart(Recorder('2')))
        .AppendCallback(Recorder('3'));
    Frames(10);
    EXPECT_EQ(s_log, "13");
    EXPECT_EQ(Timelines::CountActive(), 0);
}

TEST_F(TimelineTest, LateAdditionsAreRejectedAndLogged) {
    Sequence sequence = Sequence().AppendInterval(0.1);
    Frames(1);
    const int errors = Log::Count(Log::Level::Error);
    sequence.Append(Tween::Float(0, 1, 0.1, [this](float) { s_log += 'x'; }));
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    Frames(20);
    EXPECT_EQ(s_log, "");
}

TEST_F(TimelineTest, AFailingCallbackStopsNothingElse) {
    Sequence().AppendCallback([] { throw std::runtime_error("broken"); }).AppendCallback(Recorder('a'));
    Sequence().AppendCallback(Recorder('b'));
    Frames(2);
    EXPECT_EQ(s_log, "ab");
}

TEST_F(TimelineTest, UnscaledTimeGoesOnWhileTheGameStands) {
    Clock::SetTimeScale(0);
    Sequence().AppendInterval(0.1).AppendCallback(Recorder('g'));
    Sequence().AppendInterval(0.1).AppendCallback(Recorder('u')).SetUnscaled();
    Frames(20);
    EXPECT_EQ(s_log, "u");
}

TEST_F(TimelineTest, AShakeSwingsToBothSidesAndEndsWhereTheObjectStood) {
    SceneObject& object = SceneObject::Make("board");
    object.SetLocalEuler({0, 0, 30});
    const Quat start = object.LocalRotation();
    Tween::ShakeRotation(object, 0.5, {0, 0, 10}, 10, 90, false);
    float least = 90, most = 0;
    for (int i = 0; i < 29; ++i) {
        Frames(1);
        least = std::min(least, object.LocalEuler().z);
        most = std::max(most, object.LocalEuler().z);
        EXPECT_NEAR(object.LocalEuler().z, 30, 10.01f);
    }
    EXPECT_LT(least, 26);
    EXPECT_GT(most, 34);
    Frames(2);
    EXPECT_EQ(object.LocalRotation(), start);
    Tween::ShakeRotation(object, 0.5, {0, 0, 10});
    object.DestroyNow();
    Frames(1);
    EXPECT_EQ(Timelines::CountActive(), 0);
}

TEST_F(TimelineTest, AllocatesNothingOnceWarm) {
    struct Owner : Tracked {
        float f_value = 0;
        int i_calls = 0;
    } owner;
    const Ref<Owner> held(&owner);
    const auto play = [held] {
        Sequence sequence = Sequence().SetId("tiles").SetTarget(held);
        for (int i = 0; i < 3; ++i) {
            sequence.Append(
                Tween::Float([held] { return held->f_value; }, [held](float v) { held->f_value = v; }, 1, 0.05));
            sequence.AppendInterval(0.05).AppendCallback([held] { ++held->i_calls; });
        }
        sequence.Join(Sequence().AppendCallback([held] { ++held->i_calls; }));
        Frames(60);
    };
    play();
    const long before = Allocations::Count();
    play();
    EXPECT_EQ(Allocations::Count(), before);
    EXPECT_EQ(owner.i_calls, 8);
}

TEST_F(TimelineTest, CompleteAllThenClear) {
    Sequence().AppendInterval(1).AppendCallback(Recorder('A')).OnComplete([this] {
        s_log += 'B';
        Sequence().AppendCallback(Recorder('n'));
    });
    Sequence paused = Sequence().AppendCallback(Recorder('p'));
    paused.Pause();
    Frames(1);
    Timelines::CompleteAllAndClear();
    EXPECT_EQ(s_log, "AB");
    EXPECT_EQ(Timelines::CountActive(), 0);
    Frames(2);
    EXPECT_EQ(s_log, "AB");
}

}  // namespace
