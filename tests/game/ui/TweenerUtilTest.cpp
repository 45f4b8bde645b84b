/*
 * Tests of helpers that put tweeners into timelines. They check how long the resulting pieces
 * last, that a timeline can wait for tweeners and end with them, and that sequences can be queued
 * in one variable. Sequences start by themselves here, so the tests just let frames pass, at 60 a
 * second. The last case pins some named curves.
 */
#include "game/ui/MyAnimationCurvePreset.h"
#include "game/ui/TweenScale.h"
#include "game/ui/TweenerUtil.h"
#include "tests/support/SceneFixture.h"

namespace {

using TweenerExtension::TweenerExtensions;
using TweenerExtension::TweenerUtil;

class TweenerUtilTest : public SceneFixture {
protected:
    // Left disabled, so that the set, the PlayTween or the timeline under test decides when it
    // runs.
    static TweenScale& MakeMember(SceneObject& object, float duration) {
        auto& tweener = object.Add<TweenScale>();
        tweener.SetEnabled(false);
        tweener.duration = duration;
        return tweener;
    }
};

TEST_F(TweenerUtilTest, PiecesLastAsLongAsWhatTheyPlay) {
    SceneObject& object = SceneObject::Make("o");
    auto& sets = object.Add<UITweenerAnimation>();
    sets.d_New("Show", 0);
    sets.l_animations[0].twns.push_back(&MakeMember(object, 0.5f));
    Frames(1);
    // Two frames are added to the longest tweener: 0.5 + 2 / 60 = 0.53333. The last argument adds
    // another 0.02. An unknown name or a null set gives an empty piece instead of failing.
    EXPECT_NEAR(TweenerUtil::DOPlayTweenAnimation(&sets, "Show", true, true, false).Duration(), 0.53333, 1e-4);
    EXPECT_NEAR(TweenerUtil::DOPlayTweenAnimation(&sets, "Show", true, true, true).Duration(), 0.55333, 1e-4);
    EXPECT_EQ(TweenerUtil::DOPlayTweenAnimation(&sets, "none", true, true, false).Duration(), 0);
    EXPECT_EQ(TweenerUtil::DOPlayTweenAnimation(nullptr, "Show", true, true, false).Duration(), 0);
    Frames(2);
    EXPECT_TRUE(sets.IsPlaying("Show"));

    Sequence sequence = Sequence().AppendInterval(1);
    TweenerExtensions::Append(sequence, Sequence::Make());
    // Even an empty sequence takes 0.02 s when appended. The cast keeps the rounding of the float,
    // which an exact comparison of doubles would notice.
    EXPECT_DOUBLE_EQ(sequence.Duration(), 1 + static_cast<double>(0.02f));

    Sequence joined;
    // The two pieces run side by side, so the longer one counts: 2 and not 3. An empty list adds
    // nothing.
    TweenerUtil::AppendAndJoin(joined, {Sequence().AppendInterval(1), Sequence().AppendInterval(2)});
    TweenerUtil::AppendAndJoin(joined, {});
    EXPECT_EQ(joined.Duration(), 2);
}

TEST_F(TweenerUtilTest, TheTimelineWaitsForThePlayAndThenEnds) {
    SceneObject& object = SceneObject::Make("o");
    MakeMember(object, 1);
    MakeMember(object, 3);
    auto& play = object.Add<PlayTween>();
    Sequence main;
    bool skipped = true, completed = false;
    TweenerUtil::SetWithPlayTween(main, play, true);
    // The interval of 5 s is longer than the longest member, 3 s. When the members are done the
    // rest is dropped, so the callback must not run and the timeline completes one frame later.
    main.AppendInterval(5).InsertCallback(3, [&] { skipped = false; }).OnComplete([&] { completed = true; });
    int frames = 0, finishedAt = 0;
    play.onFinished.Add([&] { finishedAt = frames; });
    // The limit ends the test with a failure if the timeline never completes.
    while (!completed && frames < 1000) {
        // Counted before the frame runs, so that `finishedAt` gets the number of the current
        // frame.
        ++frames;
        Frames(1);
    }
    EXPECT_NEAR(finishedAt, 180, 2);
    EXPECT_EQ(frames, finishedAt + 1);
    EXPECT_TRUE(skipped);
}

TEST_F(TweenerUtilTest, SequencesQueueUpInOneVariable) {
    std::string heard;
    Sequence queue;
    TweenerUtil::SequenceRef(queue).AppendInterval(0.1).AppendCallback([&] { heard += '1'; });
    // Joins the sequence that the first call put into `queue`. One of its own would let '2' be
    // heard at once, before the 0.1 s are over.
    TweenerUtil::SequenceRef(queue).AppendCallback([&] { heard += '2'; });
    Frames(5);
    EXPECT_EQ(heard, "");
    Frames(5);
    EXPECT_EQ(heard, "12");
}

TEST_F(TweenerUtilTest, TheEndOfFrameTweenCompletesInItsFrame) {
    bool completed = false;
    // The tween is made in the middle of a frame and must still complete before that frame ends.
    Sequence().AppendCallback([&] { TweenerUtil::YieldReturn0().OnComplete([&] { completed = true; }); });
    Frames(1);
    EXPECT_TRUE(completed);
    EXPECT_FALSE(TweenerUtil::KillTweenIfActive(Tween(), true));
}

TEST_F(TweenerUtilTest, PlaceholderTweensPlayTheirTweener) {
    TweenScale& tweener = MakeMember(SceneObject::Make("o"), 0.5f);
    tweener.to = {2, 2, 2};
    Sequence().AppendInterval(0.1).Append(TweenerUtil::DOUITween(tweener, true, true));
    // 0.05 s, still within the interval before the tweener's turn. Making the placeholder must not
    // start it early.
    Frames(3);
    EXPECT_FALSE(tweener.IsEnabled());
    Frames(40);
    EXPECT_EQ(tweener.value(), Vec3(2, 2, 2));
}

TEST_F(TweenerUtilTest, CurvePresets) {
    struct Case {
        const char* name;
        float time, expected;
    };
    // Two names differ just in case: "ease out" is already at 0.75 half-way, while "Ease out"
    // starts slowly, with 3 * 0.25² - 2 * 0.25³ = 0.15625.
    for (const Case& c : {Case{"ease out", 0.5f, 0.75f},
                          {"dou", 0.2f, 0.5f},
                          {"dou", 0.7f, 1},
                          {"Ease out", 0.25f, 0.15625f},
                          {"", 0.5f, 0.5f}}) {
        EXPECT_FLOAT_EQ(MyAnimationTool::MyAnimationCurvePreset::Get(c.name).At(c.time), c.expected) << c.name;
    }
}

}  // namespace
