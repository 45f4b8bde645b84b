/*
 * Checks named sets of tweens that are played together: how long a set lasts, in which order its
 * members start, when the middle and end actions run, and what happens when a callback restarts,
 * stops or destroys the set during Play. All sets live in one component, and AddMember fills them.
 * Play starts the members and returns the length of the set, and the tests then run frames to
 * reach its middle or end.
 */
#include "game/ui/TweenScale.h"
#include "game/ui/UITweenerAnimation.h"
#include "tests/support/Allocations.h"
#include "tests/support/SceneFixture.h"

namespace {

class TweenSetTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        m_sets = &SceneObject::Make("sets").Add<UITweenerAnimation>();
    }
    // Creates the set on the first use of its name. The member starts disabled so that it does not
    // run before the set is played.
    TweenScale& AddMember(const char* set, float duration, float delay = 0) {
        SceneObject& object =
            SceneObject::Make("member" + std::to_string(m_sets->Object().ChildCount()), &m_sets->Object());
        auto& member = object.Add<TweenScale>();
        member.SetEnabled(false);
        member.duration = duration;
        member.delay = delay;
        member.from = {};
        UITweenerCollection* found = nullptr;
        for (UITweenerCollection& entry : m_sets->l_animations) {
            if (entry.s_name == set) found = &entry;
        }
        if (!found) {
            m_sets->d_New(set, 0);
            found = &m_sets->l_animations.back();
        }
        found->twns.push_back(&member);
        return member;
    }

    UITweenerAnimation* m_sets = nullptr;
};

TEST_F(TweenSetTest, LastsAsLongAsItsLongestMemberThatCounts) {
    AddMember("Show", 0.2f);
    AddMember("Show", 0.5f).b_ignored = true;
    AddMember("Show", 0.2f, 0.1f);
    AddMember("Show", 9).Object().DestroyNow();  // leaves a null entry in the list
    // Delay counts with duration, so the third member gives 0.2 + 0.1. The ignored and the
    // destroyed member are longer but do not count.
    EXPECT_FLOAT_EQ(m_sets->Duration("Show"), 0.3f);
    EXPECT_FLOAT_EQ(m_sets->Play("Show"), 0.3f);
    EXPECT_TRUE(m_sets->IsPlaying("Show"));
    Frames(40);
    EXPECT_FALSE(m_sets->IsPlaying("Show"));
    m_sets->SetDurationBaches("Show", 0.25f);
    // The new duration replaces 0.2 but keeps the delay: 0.25 + 0.1.
    EXPECT_FLOAT_EQ(m_sets->Duration("Show"), 0.35f);
}

TEST_F(TweenSetTest, ResetTurnsTheOrderRound) {
    std::string order;
    for (const float duration : {0.2f, 0.1f, 0.3f}) {
        // Names each member by its tenths of a second, so "123" means from the shortest to the
        // longest.
        const char name = static_cast<char>('0' + Maths::RoundToInt(duration * 10));
        AddMember("Show", duration).AddOnStarted([&order, name] { order += name; });
    }
    struct Case {
        bool forward, reset;
        const char* expected;
    };
    for (const Case& c : {Case{true, false, "123"}, {true, true, "321"}, {false, false, "321"}, {false, true, "123"}}) {
        m_sets->Stop("Show");
        order.clear();
        m_sets->Play("Show", c.forward, c.reset);
        EXPECT_EQ(order, c.expected) << c.forward << c.reset;
    }
}

TEST_F(TweenSetTest, TimedActionsRunEvenIfStoppedOrPaused) {
    // The second pass stops the scaled clock, yet the same frames must give the same result: 30
    // frames reach the middle of one second and 30 more its end.
    for (const float timeScale : {1.0f, 0.0f}) {
        Clock::SetTimeScale(timeScale);
        TweenScale& member = AddMember("Show", 1);
        std::string heard;
        m_sets->Play("Show", true, [&] { heard += 'm'; }, [&] { heard += 'e'; });
        Frames(29);
        EXPECT_EQ(heard, "");
        Frames(1);
        EXPECT_EQ(heard, "m");
        EXPECT_NEAR(member.value().x, 0.5f, 0.06f);
        m_sets->Stop("Show");
        Frames(30);
        EXPECT_EQ(heard, "me");
    }
}

TEST_F(TweenSetTest, UnknownNamesStillCallBack) {
    std::string heard;
    m_sets->Play("none", true, [&] { heard += 'm'; }, [&] { heard += 'e'; });
    m_sets->Play("none", true, [&] { heard += 'x'; });
    m_sets->Play("none", true, nullptr);
    // No frame has run, so the actions were called within Play itself.
    EXPECT_EQ(heard, "mex");
    EXPECT_EQ(m_sets->Play("none"), 0);
    EXPECT_FALSE(m_sets->Contains("none"));
}

// Play runs the first step immediately, so a member of zero length finishes within the call.
TEST_F(TweenSetTest, FinishCallbacksMayRestartTheSet) {
    TweenScale& first = AddMember("Show", 0);
    TweenScale& second = AddMember("Show", 0.5f);
    // One-shot, because the nested Play finishes this member again, and a lasting callback would
    // call Play without end.
    first.AddOnFinishedOneShot([&] { m_sets->Play("Show", false, false); });
    m_sets->Play("Show", true, false);
    // The inner Play ran backwards and must win: the outer one may not go on to turn this member
    // forwards.
    EXPECT_EQ(second.direction(), -1);
    first.AddOnFinishedOneShot([&] { m_sets->Stop("Show"); });
    m_sets->Play("Show", true, false);
    EXPECT_FALSE(m_sets->IsPlaying("Show"));
    first.AddOnFinishedOneShot([&] { m_sets->Object().DestroyNow(); });
    m_sets->Play("Show", true, false);
    Frames(2);
}

TEST_F(TweenSetTest, ReplayingAllocatesNothing) {
    for (int i = 0; i < 8; ++i) AddMember("Show", 0.1f * static_cast<float>(8 - i));
    const auto replay = [this] {
        m_sets->Play("Show");
        Frames(60);
    };
    // Two replays come first, so that buffers which grow on first use have their size before the
    // count is taken.
    replay();
    replay();
    const long before = Allocations::Count();
    replay();
    EXPECT_EQ(Allocations::Count(), before);
}

}  // namespace
