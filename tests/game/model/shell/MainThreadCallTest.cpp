/*
 * Checks how actions reach the main thread. Callback runs an action at once if it is called there
 * and otherwise queues it; the MainThreadCall component empties the queue during a frame. Tests
 * note each call's number in l_calls through m_note, then run frames and compare the order.
 */
#include "game/model/shell/Callback.h"

#include "engine/base/Log.h"
#include "tests/support/SceneFixture.h"

#include <thread>

namespace {

using Tarvik::Utils::Callback;

class MainThreadCallTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        SceneObject::Make("MainThread").Add<MainThreadCall>();
        // Lets the component run once before a test queues something.
        Frames(1);
    }
    template <class Work>
    static void RunOnThread(Work work) {
        // Waits for the thread to end, so l_calls can be read afterwards without a lock, and a
        // call that isn't in it is still queued.
        std::thread(work).join();
    }

    std::vector<int> l_calls;
    std::function<void(int)> m_note = [this](int value) { l_calls.push_back(value); };
};

TEST_F(MainThreadCallTest, RunsAtOnceHereAndInOrderFromElsewhere) {
    Callback(m_note, -1);
    EXPECT_EQ(l_calls, std::vector{-1});

    l_calls.clear();
    RunOnThread([this] {
        for (int i = 0; i < 1000; ++i) Callback(m_note, i);  // captures the current value of i
        // An empty function from another thread must neither fail nor disturb the others; the
        // count below stays at 1000.
        Callback(std::function<void()>());
    });
    EXPECT_TRUE(l_calls.empty());
    Frames(1);
    ASSERT_EQ(l_calls.size(), 1000u);
    EXPECT_TRUE(std::ranges::is_sorted(l_calls));
}

TEST_F(MainThreadCallTest, CallsWaitUntilTheComponentExists) {
    // With 0 as the ID no thread is recognised as the main one, so even this call is queued. The
    // old value is put back below because the member is static.
    const int known = MainThreadCall::MainThreadID.exchange(0);
    Callback(m_note, 1);
    EXPECT_TRUE(l_calls.empty());
    Frames(1);
    MainThreadCall::MainThreadID = known;
    EXPECT_EQ(l_calls, std::vector{1});
}

TEST_F(MainThreadCallTest, DelayedCallsThatFallDueTogetherRunNewestFirst) {
    MainThreadCall::SafeWaitCallback([this] { m_note(1); }, 0.1f);
    MainThreadCall::SafeWaitCallback([this] { m_note(2); }, 0.15f);
    MainThreadCall::SafeWaitCallback([this] { m_note(3); }, 0);
    // One step of 0.2 seconds makes all three delays fall due in the same frame.
    Clock::SetManualStep(0.2);
    EXPECT_TRUE(l_calls.empty());
    MainThreadCall::AddCall([this] { m_note(0); });
    Frames(1);
    // Plain calls come before delayed ones. The delayed ones run in reverse order of being added,
    // not by their times, which would give 3, 1, 2.
    EXPECT_EQ(l_calls, (std::vector{0, 3, 2, 1}));
}

TEST_F(MainThreadCallTest, AFailingActionStopsNoOtherAndWhatItQueuesWaits) {
    const int errors = Log::Count(Log::Level::Error);
    // The inner call is queued while the queue is being run, so it waits for the next frame. The
    // exception thrown after it doesn't undo it, and is logged as one error.
    MainThreadCall::AddCall([this] {
        MainThreadCall::AddCall([this] { m_note(2); });
        throw std::runtime_error("broken");
    });
    MainThreadCall::AddCall([this] { m_note(1); });
    Frames(1);
    EXPECT_EQ(l_calls, std::vector{1});
    Frames(1);
    EXPECT_EQ(l_calls, (std::vector{1, 2}));
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
}

}  // namespace
