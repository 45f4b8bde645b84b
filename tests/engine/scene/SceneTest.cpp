#include "engine/base/Clock.h"
#include "engine/scene/Cover.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace {

std::string s_callbackLog;

// Records its callbacks and runs the test's functions in them.
class Probe : public Component {
public:
    void OnCreate() override {
        Note("c");
        if (m_onCreate) m_onCreate();
    }
    void OnEnable() override { Note("e"); }
    void OnFirstFrame() override { Note("s"); }
    void OnFrame() override {
        Note("f");
        if (m_onFrame) m_onFrame();
    }
    void OnLateFrame() override { Note("l"); }
    void OnDisable() override {
        Note("d");
        if (m_onDisable) m_onDisable();
    }
    void OnDestroy() override { Note("x"); }
    void OnPause(bool paused) override { Note(paused ? "p" : "r"); }
    void OnQuit() override { Note("q"); }

    std::function<void()> m_onCreate, m_onFrame, m_onDisable;

private:
    void Note(const char* hook) { s_callbackLog += Object().Name() + hook + ' '; }
};
REGISTER_COMPONENT(Probe);

class EarlyProbe : public Probe {};
REGISTER_COMPONENT_ORDERED(EarlyProbe, -1);

class Listener : public Component {
public:
    static inline Event<> OnCalled;
    void OnCreate() override { Listen(OnCalled, &Listener::Hear); }
    void OnEnable() override { Listen(OnCalled, &Listener::Hear); }
    void Hear() { s_callbackLog += Object().Name(); }
};
REGISTER_COMPONENT(Listener);

struct NoteEnd {
    std::string s_text;
    ~NoteEnd() { s_callbackLog += s_text; }
};

class Walker : public Component {
public:
    Routine Steps(int count) {
        NoteEnd end{"end "};
        for (int i = 0; i < count; ++i) {
            s_callbackLog += std::to_string(Clock::FrameCount()) + ' ';
            co_await NextFrame{};
        }
        s_callbackLog += std::to_string(Clock::FrameCount()) + ' ';
    }
    Routine Wait(double seconds) {
        co_await Seconds{seconds};
        s_callbackLog += std::to_string(Clock::FrameCount()) + ' ';
    }
    Routine Outer() {
        co_await Steps(1);
        s_callbackLog += "outer ";
        co_await EndOfFrame{};
        s_callbackLog += std::to_string(Clock::FrameCount()) + "e ";
    }
    Routine StopsItself() {
        StopAllRoutines();
        s_callbackLog += "goes on ";
        co_await Steps(1);
        s_callbackLog += "never ";
    }
    Routine Fails() {
        co_await NextFrame{};
        throw std::runtime_error("broken");
    }
};
REGISTER_COMPONENT(Walker);

class SceneTest : public testing::Test {
protected:
    void SetUp() override {
        Scenes::Clear();
        Clock::Reset();
        Clock::UseManual(0);
        s_callbackLog.clear();
    }
    void TearDown() override { Scenes::Clear(); }

    static std::string TakeLog() { return std::exchange(s_callbackLog, ""); }
    static void Frames(int count) {
        while (count-- > 0) Frame::Run();
    }
};

TEST_F(SceneTest, HooksFollowTheStateInTheHierarchy) {
    SceneObject& parent = SceneObject::Make("P");
    SceneObject& child = SceneObject::Make("C", &parent, false);
    auto& probe = child.Add<Probe>();
    Frames(1);
    EXPECT_EQ(TakeLog(), "");
    child.SetActive(true);
    EXPECT_EQ(TakeLog(), "Cc Ce ");
    Frames(2);
    EXPECT_EQ(TakeLog(), "Cs Cf Cl Cf Cl ");
    parent.SetActive(false);
    EXPECT_TRUE(child.IsActiveSelf());
    EXPECT_FALSE(child.IsActiveInHierarchy());
    Frames(1);
    EXPECT_EQ(TakeLog(), "Cd ");
    parent.SetActive(true);
    probe.SetEnabled(false);
    Frames(1);
    probe.SetEnabled(true);
    Frames(1);
    EXPECT_EQ(TakeLog(), "Ce Cd Ce Cf Cl ");
    child.Destroy();
    EXPECT_EQ(parent.ChildCount(), 1);
    EXPECT_TRUE(child.IsDestroyed());
    Ref<Probe> held = &probe;
    Frames(1);
    EXPECT_EQ(TakeLog(), "Cf Cl Cd Cx ");
    EXPECT_EQ(parent.ChildCount(), 0);
    EXPECT_FALSE(held);
}

TEST_F(SceneTest, EventsAreHeardWhileEnabled) {
    auto& a = SceneObject::Make("a").Add<Listener>();
    auto& b = SceneObject::Make("b").Add<Listener>();
    const auto call = [] {
        s_callbackLog.clear();
        Listener::OnCalled();
        return s_callbackLog;
    };
    EXPECT_EQ(call(), "ab");
    a.Object().SetActive(false);
    EXPECT_EQ(call(), "b");
    a.Object().SetActive(true);
    EXPECT_EQ(call(), "ba");
    b.SetEnabled(false);
    a.Object().DestroyNow();
    EXPECT_EQ(call(), "");
    EXPECT_EQ(Listener::OnCalled.Count(), 0);
}

TEST_F(SceneTest, ObjectsDisabledByAnEarlierHookDontRun) {
    SceneObject& top = SceneObject::Make("T", nullptr, false);
    SceneObject& late = SceneObject::Make("B", &top);
    late.Add<Probe>();
    SceneObject::Make("A", &top).Add<EarlyProbe>().m_onCreate = [&] { late.SetActive(false); };
    top.SetActive(true);
    Frames(1);
    EXPECT_EQ(TakeLog(), "Ac Ae As Af Al ");
    late.SetActive(true);
    EXPECT_EQ(TakeLog(), "Bc Be ");
    late.DestroyNow();
    EXPECT_EQ(TakeLog(), "Bd Bx ");
}

TEST_F(SceneTest, NewObjectsStartInTheNextFrame) {
    auto& maker = SceneObject::Make("A").Add<Probe>();
    maker.m_onFrame = [&] {
        maker.m_onFrame = nullptr;
        SceneObject::Make("B").Add<Probe>();
        SceneObject::Make("C").Add<Probe>().Object().DestroyNow();
        throw std::runtime_error("a broken screen");
    };
    Frames(1);
    EXPECT_EQ(TakeLog(), "Ac Ae As Af Bc Be Cc Ce Cd Cx Al ");
    Frames(1);
    EXPECT_EQ(TakeLog(), "Bs Af Bf Al Bl ");
}

TEST_F(SceneTest, ObjectsThatDestroyThemselvesAreSafeUntilTheFrameEnds) {
    auto& probe = SceneObject::Make("A").Add<Probe>();
    probe.m_onFrame = [&probe] {
        probe.Object().DestroyNow();
        s_callbackLog += probe.Object().Name() + "! ";
    };
    Frames(2);
    EXPECT_EQ(TakeLog(), "Ac Ae As Af Ad Ax A! ");
}

TEST_F(SceneTest, HooksMayDetachChildrenOfADestroyedObject) {
    SceneObject& pool = SceneObject::Make("Pool");
    SceneObject& board = SceneObject::Make("Board", &pool);
    SceneObject& tile = SceneObject::Make("T", &board);
    tile.Add<Probe>();
    board.Add<Probe>().m_onDisable = [&] {
        tile.SetParent(&pool);
        pool.SetActive(false);
        pool.SetActive(true);  // doesn't enable objects that are being destroyed
    };
    TakeLog();
    board.Destroy();
    Frames(1);
    EXPECT_EQ(TakeLog(), "Td Boardd Te Td Te Boardx ");
    EXPECT_EQ(pool.ChildCount(), 1);
    Frames(1);
    EXPECT_EQ(TakeLog(), "Ts Tf Tl ");
}

TEST_F(SceneTest, ChildrenMayMoveWhileIterating) {
    SceneObject& from = SceneObject::Make("From");
    SceneObject& to = SceneObject::Make("To");
    from.SetLocalPosition({10, 0});
    from.SetLocalEuler({0, 0, 90});
    from.SetLocalScale(2);
    for (const char* name : {"a", "b", "b"}) SceneObject::Make(name, &from).SetLocalPosition({1, 0});
    SceneObject* second = from.Find("b#2");
    for (SceneObject* child : from.Children()) child->SetParent(&to);
    EXPECT_EQ(from.ChildCount(), 0);
    ASSERT_EQ(to.ChildCount(), 3);
    EXPECT_EQ(to.Child(2), second);
    EXPECT_NEAR(second->LocalPosition().x, 10, 1e-5);
    EXPECT_NEAR(second->LocalPosition().y, 2, 1e-5);
    EXPECT_NEAR(second->LocalScale().x, 2, 1e-5);
    EXPECT_NEAR(second->LocalEuler().z, 90, 1e-3);
    to.SetParent(second);  // refused: it would be its own ancestor
    EXPECT_EQ(to.Parent(), nullptr);
}

TEST_F(SceneTest, PlaceVersionGrowsWithEveryMoveAbove) {
    SceneObject& parent = SceneObject::Make("P");
    SceneObject& child = SceneObject::Make("C", &parent);
    for (int i = 1; i < 4; ++i) {
        const uint32_t before = child.TransformVersion();
        EXPECT_EQ(child.TransformVersion(), before);
        parent.SetLocalPosition({static_cast<float>(i), 0});
        EXPECT_NE(child.TransformVersion(), before);
    }
    EXPECT_EQ(child.Position(), Vec3(3, 0));
}

TEST_F(SceneTest, RoutinesStepOnceAFrameAndDieWithTheirObject) {
    auto& walker = SceneObject::Make("W").Add<Walker>();
    SceneObject::Make("A").Add<Probe>().m_onFrame = [&] {
        if (Clock::FrameCount() == 1) walker.StartRoutine(walker.Steps(3), "Steps");
    };
    Frames(1);
    TakeLog();
    walker.Object().SetActive(false);
    EXPECT_EQ(TakeLog(), "end ");
    walker.Object().SetActive(true);
    const Ref<Tracked> handle = walker.StartRoutine(walker.Steps(3), "Steps");
    walker.SetEnabled(false);  // disabling doesn't stop routines
    EXPECT_TRUE(walker.IsRunning(handle));
    SceneObject::Make("x");
    Scenes::FindObject("A")->DestroyNow();
    TakeLog();
    Frames(4);
    EXPECT_EQ(TakeLog(), "2 3 4 end ");
    EXPECT_FALSE(walker.IsRunning(handle));
}

TEST_F(SceneTest, RoutinesWaitForOthersForTimeAndForTheEnd) {
    auto& walker = SceneObject::Make("W").Add<Walker>();
    walker.StartRoutine(walker.Outer());
    EXPECT_EQ(TakeLog(), "0 ");
    Frames(2);
    EXPECT_EQ(TakeLog(), "1 end outer 1e ");
    walker.StartRoutine(walker.StopsItself());
    EXPECT_EQ(TakeLog(), "goes on ");
    walker.StartRoutine(walker.Wait(0));
    walker.StartRoutine(walker.Wait(1));
    walker.StartRoutine(walker.Fails());
    Frames(61);
    EXPECT_EQ(TakeLog(), "3 62 ");
    Clock::SetTimeScale(0);
    walker.StartRoutine(walker.Wait(0.1));
    Frames(100);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(SceneTest, DelayedCallsOutliveSwitchingOff) {
    auto& walker = SceneObject::Make("W").Add<Walker>();
    walker.CallLater("once", 0.05, [] { s_callbackLog += "once "; });
    walker.CallRepeatedly("tick", 0, 0.05, [] { s_callbackLog += std::to_string(Clock::FrameCount()) + ' '; });
    walker.Object().SetActive(false);
    Frames(8);
    EXPECT_EQ(TakeLog(), "1 once 3 6 ");
    EXPECT_FALSE(walker.IsCallPending("once"));
    walker.Object().DestroyNow();
    Frames(8);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(SceneTest, PauseStopsFramesAndQuittingSavesFirst) {
    SceneObject::Make("A").Add<Probe>();
    Frames(1);
    TakeLog();
    Frame::ReportPause(true);
    Frame::ReportPause(true);
    Frames(3);
    Frame::ReportPause(false);
    EXPECT_EQ(TakeLog(), "Ap Ar ");
    Frame::Shutdown();
    EXPECT_EQ(TakeLog(), "Ap Aq Ad Ax ");
}

TEST_F(SceneTest, TheFirstFrameAfterAPauseIsntLonger) {
    Frames(1);
    const float usual = Clock::FrameTime();
    Frame::ReportPause(true);
    Clock::AdvanceManual(60);
    Frame::ReportPause(false);
    Frames(1);
    EXPECT_FLOAT_EQ(Clock::FrameTime(), usual);
}

class CoverProbe : public Cover {
public:
    void OnCoverFrame() override { s_callbackLog += "f "; }
    void OnCoverQuit() override {
        s_callbackLog += "q ";
        Frame::SetCover(nullptr);
    }
    void OnPause(bool paused) override { s_callbackLog += paused ? "p " : "r "; }
};
REGISTER_COMPONENT(CoverProbe);

TEST_F(SceneTest, TheGamePausesBelowACover) {
    SceneObject::Make("A").Add<Probe>();
    auto& cover = SceneObject::Make("C").Add<CoverProbe>();
    Frames(1);
    TakeLog();
    const double before = Clock::GameTime();
    Frame::SetCover(&cover);
    Frames(2);
    Frame::ReportPause(true);  // minimised: now the cover is paused, too
    Frames(2);
    Frame::ReportPause(false);
    Frames(1);
    EXPECT_EQ(TakeLog(), "Ap f f p r f ");
    EXPECT_EQ(Clock::GameTime(), before);

    Frame::ReportPause(true);
    Frame::SetCover(nullptr);  // still minimised, so the game stays paused
    EXPECT_EQ(TakeLog(), "p ");
    Frame::ReportPause(false);
    EXPECT_EQ(TakeLog().substr(0, 3), "Ar ");

    Frame::SetCover(&cover);
    cover.Object().Destroy();  // a destroyed cover doesn't leave the game paused
    Frames(2);
    EXPECT_FALSE(Frame::IsCovered());
}

TEST_F(SceneTest, CoversEndBeforeTheGameIsSaved) {
    SceneObject::Make("A").Add<Probe>();
    auto& cover = SceneObject::Make("C").Add<CoverProbe>();
    Frames(1);
    Frame::SetCover(&cover);
    Frames(1);
    Frame::ReportPause(true);  // closed while minimised
    TakeLog();
    Frame::Shutdown();
    EXPECT_EQ(TakeLog().substr(0, 8), "q Ar Ap ");
}

}  // namespace
