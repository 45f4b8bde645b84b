/*
 * Checks the layer that lets game code name views and buttons by enumerators while a controller
 * works with strings. Requests go down to the controller by name, and its changes and clicks come
 * back up, where names without an enumerator are dropped. Several of the delegates are static, so
 * listeners outlive a test unless they are removed. The fixture starts each test with the view
 * Start open and settled.
 */
#include "engine/base/Log.h"
#include "game/ui/GenericMenuViewControllerEnum.h"
#include "tests/game/ui/ScreensFixture.h"

// Counts a click before passing it to the base, so i_clicks tells how many got past the
// interceptors, the veto and the lookup of the name.
class TestViews : public UIViews {
public:
    bool b_canClick = true;
    int i_clicks = 0;
    void onClicked(UIBtn btn) override {
        ++i_clicks;
        UIViews::onClicked(btn);
    }
    bool CanClick() override { return b_canClick; }
    Routine Wait() {
        co_await WaitForBtn(UIBtn::Back);
        co_await WaitForTweenCompletion();
        b_hasWaited = true;
    }
    bool b_hasWaited = false;
};
REGISTER_COMPONENT(TestViews);

namespace {

class ViewFacadeTest : public ScreensFixture {
protected:
    void SetUp() override {
        ScreensFixture::SetUp();
        // Cellar shares the component Game but has no enumerator, which makes it the unknown view
        // of the first test.
        m_controller = &MakeController({View("Start", {"Start"}), View("Game", {"Game"}), View("Cellar", {"Game"})});
        m_views = &m_controller->Object().Add<TestViews>();
        m_start = &MakeScreen(*m_controller, "Start", 0.1f);
        MakeScreen(*m_controller, "Game", 0.1f);
        Frames(1);
        m_views->AddViewOnTop(UIView::Start);
        Settle(*m_controller);
    }
    // The lambdas added to these static delegates hold references to locals of a test, so they
    // must go before the next test runs.
    void TearDown() override {
        UIViews::OnUpdatedView.Remove(this);
        UIViews::OnClick.Remove(this);
        UIViews::OnBeginShowComponent.Remove(this);
        ScreensFixture::TearDown();
    }
    GenericMenuViewController* m_controller = nullptr;
    GenericMenuViewComponent* m_start = nullptr;
    TestViews* m_views = nullptr;
};

TEST_F(ViewFacadeTest, ReportsEnumeratorsAndSkipsUnknownViews) {
    std::vector<UIView> updated;
    std::vector<std::string> shown;
    UIViews::OnUpdatedView.Add(this, [&updated](UIView view) { updated.push_back(view); });
    UIViews::OnBeginShowComponent.Add(this, [&shown](std::string key) { shown.push_back(key); });
    m_views->AddViewOnTop(UIView::Game, HIDE_PREVIOUS);
    Settle(*m_controller);
    EXPECT_EQ(m_views->currentViewEnum(), UIView::Game);

    const int errors = Log::Count(Log::Level::Error);
    m_controller->AddViewOnTop("Cellar", HIDE_PREVIOUS);
    Settle(*m_controller);
    EXPECT_EQ(m_views->currentViewEnum(), UIView::Game);
    // Asked twice, because the failed lookup may be logged only once.
    EXPECT_EQ(m_views->currentViewEnum(), UIView::Game);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    EXPECT_EQ(updated, std::vector{UIView::Game});
    // Cellar uses the component that is already visible, so no second begin is reported.
    EXPECT_EQ(shown, std::vector<std::string>{"Game"});

    m_views->RemoveAllViews();
    EXPECT_EQ(m_views->currentViewEnum(), UIView::Game);  // the last view, although none is open
}

TEST_F(ViewFacadeTest, InterceptorsSwallowClicksInTheirOrder) {
    int clicks = 0;
    std::string asked;
    UIViews::OnClick.Add(this, [&clicks](UIBtn) { ++clicks; });
    // Each interceptor notes its letter and then returns whether it swallows the click; the comma
    // operator does both in one expression.
    m_views->AppendClickDelegate([&asked](UIBtn) { return asked += 'b', true; });
    m_views->AppendClickDelegate([&asked](UIBtn) { return asked += 'c', false; });
    const int first = m_views->PrependClickDelegate([&asked](UIBtn) { return asked += 'a', false; });
    m_controller->Clicked("Generic");
    // The prepended one is asked first and declines, b swallows the click, and c is never reached.
    EXPECT_EQ(asked, "ab");
    EXPECT_EQ(clicks + m_views->i_clicks, 0);

    m_views->DeregisterClickDelegate(first);
    m_views->Clicked(UIBtn::Back);
    EXPECT_EQ(asked, "abb");
}

TEST_F(ViewFacadeTest, ClicksPassTheVetoAndUnknownOnesAreDropped) {
    int actions = 0;
    GenericMenuViewBtn& button = MakeButton(*m_start, "Somewhere");
    button.SetCallback([&actions] { ++actions; });
    Frames(1);
    button.OnClick();
    // The button's type matches no enumerator, so the facade drops the click, but the button's own
    // action runs.
    EXPECT_EQ(m_views->i_clicks, 0);
    EXPECT_EQ(actions, 1);
    m_views->Clicked(UIBtn::Generic);
    m_views->b_canClick = false;
    m_views->Clicked(UIBtn::Generic);
    EXPECT_EQ(m_views->i_clicks, 1);
}

TEST_F(ViewFacadeTest, EachPopResetsTheContinueState) {
    int resets = 0;
    UIViews::a_resetGameContinue = [&resets] { ++resets; };
    m_views->RemoveViewOnTop();  // refused: it is the last view
    // Cleared here because it is static and would go on holding a reference to the local counter.
    UIViews::a_resetGameContinue = nullptr;
    EXPECT_EQ(resets, 1);
    EXPECT_EQ(m_views->currentView(), "Start");
}

TEST_F(ViewFacadeTest, ATimelineWaitsForTheViewThatItOpens) {
    bool wentOn = false;
    Sequence sequence;
    sequence.Append(m_views->AddViewOnTopSequence(sequence, UIView::Game, HIDE_PREVIOUS));
    sequence.AppendCallback([&wentOn] { wentOn = true; });
    // Lets the transition begin, or the loop could end before it has checked anything.
    Frames(2);
    while (m_controller->IsTweening()) {
        EXPECT_FALSE(wentOn);
        Frames(1);
    }
    EXPECT_EQ(m_views->currentView(), "Game");
    Frames(3);
    EXPECT_TRUE(wentOn);
}

TEST_F(ViewFacadeTest, WaitingRoutinesStopListeningWhenTheyEnd) {
    const int before = m_controller->OnFinishedTweening.Count();
    m_views->StartRoutine(m_views->Wait(), "Wait");
    // The routine runs up to its first wait within StartRoutine, so it is listening already.
    EXPECT_EQ(UIViews::OnClick.Count(), 1);
    m_views->StopRoutine("Wait");
    EXPECT_EQ(UIViews::OnClick.Count(), 0);

    m_views->StartRoutine(m_views->Wait(), "Wait");
    m_views->Clicked(UIBtn::Generic);
    Frames(2);
    EXPECT_EQ(UIViews::OnClick.Count(), 1);
    m_views->Clicked(UIBtn::Back);
    Frames(2);
    EXPECT_EQ(UIViews::OnClick.Count(), 0);
    // Back moved the routine on to its second wait, which listens to the controller until a
    // transition ends.
    EXPECT_EQ(m_controller->OnFinishedTweening.Count(), before + 1);
    m_views->AddViewOnTop(UIView::Game, HIDE_PREVIOUS);
    Settle(*m_controller);
    Frames(2);
    EXPECT_TRUE(m_views->b_hasWaited);
    EXPECT_EQ(m_controller->OnFinishedTweening.Count(), before);
}

}  // namespace
