/*
 * Checks how a stack of named views is turned into screens that open and close. Pushing and
 * popping change the stack at once, and the controller carries out the difference in the frames
 * that follow: what leaves is hidden first, then the background changes, then the new screens
 * open. Most tests change the stack, let Settle run the frames and compare the trace, a list of
 * events that TakeTrace returns and empties. The last tests drive buttons, whose clicks depend on
 * the view on top and on whether a transition is running.
 */
#include "game/ui/UIView.h"
#include "tests/game/ui/ScreensFixture.h"

namespace {

using Trace = std::vector<std::string>;

class ViewStackTest : public ScreensFixture {};

TEST_F(ViewStackTest, OneAnimatedChangeIsReportedInItsOrder) {
    GenericMenuViewController& controller = MakeController();
    MakeScreen(controller, "A", 0.1f);
    MakeScreen(controller, "B", 0.1f);
    Frames(1);
    controller.AddViewOnTop("A");
    Settle(controller);
    TakeTrace();

    controller.AddViewOnTop("B", HIDE_PREVIOUS);
    // Runs after "finished tweening". An action added from within an action waits for the next
    // transition, here the pop of B.
    controller.OnTweenCompletion([&] {
        l_trace.push_back("action");
        controller.OnTweenCompletion([&] { l_trace.push_back("later action"); });
    });
    Settle(controller);
    EXPECT_EQ(TakeTrace(), (Trace{"added B", "updated B", "begin hide A", "begin hide component A", "finished hide A",
                                  "hidden component A", "background", "begin show B", "begin show component B",
                                  "finished show B", "shown component B", "finished tweening", "action"}));
    controller.RemoveViewOnTop(true);
    Settle(controller);
    EXPECT_EQ(l_trace.back(), "later action");
}

TEST_F(ViewStackTest, WithoutTweensAChangeTakesThreePasses) {
    GenericMenuViewController& controller = MakeController();
    MakeScreen(controller, "A");
    MakeScreen(controller, "B");
    Frames(1);
    controller.AddViewOnTop("A");
    Settle(controller);
    TakeTrace();
    controller.AddViewOnTop("B", HIDE_PREVIOUS);
    Frames(1);
    // Index 0 holds "added B". Each frame then takes one stage: the update, the background, the
    // end.
    EXPECT_EQ(l_trace[1], "updated B");
    Frames(1);
    EXPECT_EQ(l_trace.back(), "background");
    Frames(1);
    EXPECT_EQ(l_trace.back(), "finished tweening");
}

TEST_F(ViewStackTest, VisibilityIsDecidedFromTheTop) {
    struct Row {
        bool hidesPrevious[3], hidesAll[3];
        Trace visible;
    };  // for the views A, B and C
    // In the first row C hides only the view directly below it, so A shows. In the second B hides
    // A although B is hidden itself. In the fourth B hides everything below it, but not C above.
    // The result lists the views from the top down.
    const Row rows[] = {{{false, false, true}, {}, {"C", "A"}},
                        {{false, true, true}, {}, {"C"}},
                        {{}, {false, false, true}, {"C"}},
                        {{}, {false, true, false}, {"C", "B"}},
                        {{}, {}, {"C", "B", "A"}}};
    const char* views[] = {"A", "B", "C"};
    for (const Row& row : rows) {
        GenericMenuViewController& controller = MakeController();
        for (int i = 0; i < 3; ++i) controller.AddViewOnTop(views[i], row.hidesPrevious[i], row.hidesAll[i]);
        EXPECT_EQ(controller.getExistingShowViews(), row.visible);
    }
}

TEST_F(ViewStackTest, NoEventsWithoutAChange) {
    GenericMenuViewController& controller = MakeController();
    MakeScreen(controller, "A");
    MakeScreen(controller, "B");
    Frames(1);
    controller.AddViewOnTop("A");
    Settle(controller);
    Frames(4);
    TakeTrace();

    controller.AddViewOnTop("A", HIDE_PREVIOUS, HIDE_ALL);  // already on top
    controller.AddViewOnTop("unknown", HIDE_PREVIOUS, HIDE_ALL);
    controller.RemoveViewOnTop(true);  // refused: it is the last view
    Frames(4);
    EXPECT_EQ(TakeTrace(), Trace());
    EXPECT_EQ(controller.currentGameView(), "A");

    controller.AddViewOnTop("B");
    controller.RemoveViewOnTop(true);
    Settle(controller);
    // B came and went before a frame ran, so both changes are reported but nothing is hidden or
    // shown, because A stayed visible.
    EXPECT_EQ(TakeTrace(), (Trace{"added B", "removed B", "updated A", "background", "finished tweening"}));
}

TEST_F(ViewStackTest, AnEntryHiddenByALaterPushIsShownBeforeItCanBePopped) {
    GenericMenuViewController& controller = MakeController();
    for (const char* view : {"A", "B", "C"}) controller.AddViewOnTop(view, HIDE_PREVIOUS);
    controller.RemoveViewOnTop(false);
    // Removing C with false leaves B on top but still hidden, so this call shows B instead of
    // popping it.
    controller.RemoveViewOnTop(true);
    EXPECT_EQ(controller.currentGameView(), "B");
    EXPECT_TRUE(controller.FindView("B")->showing);
    controller.SwitchView("C", false, true, false);
    EXPECT_EQ(controller.lastGameView(), "A");
    // With a name, only the entries of that view go; without one, the whole stack does.
    controller.RemoveAllViews("C");
    EXPECT_EQ(controller.currentGameView(), "A");
    controller.RemoveAllViews();
    EXPECT_FALSE(controller.ContainsView("A"));
}

TEST_F(ViewStackTest, ASharedComponentStaysWhileItsViewsChange) {
    GenericMenuViewController& controller =
        MakeController({View("Start", {"Title", "Top"}), View("Game", {"Page", "Top"})});
    for (const char* key : {"Title", "Page", "Top"}) MakeScreen(controller, key, 0.1f);
    Frames(1);
    controller.AddViewOnTop("Start");
    Settle(controller);
    TakeTrace();
    controller.AddViewOnTop("Game", HIDE_PREVIOUS);
    // A frame has to run before the first check of IsTweening, because the controller notices the
    // change only then.
    do {
        Frames(1);
        EXPECT_TRUE(controller.FindComponent("Top")->go_root->IsActiveSelf());
    } while (controller.IsTweening());
    // Top belongs to both views, so it gets neither a hide nor a show event.
    for (const std::string& line : l_trace) EXPECT_EQ(line.find("Top"), std::string::npos) << line;
}

TEST_F(ViewStackTest, ScreensOpenInRealTime) {
    // Stops the scaled clock, so the screen can open only if its tweens follow real time.
    Clock::SetTimeScale(0);
    GenericMenuViewController& controller = MakeController();
    GenericMenuViewComponent& screen = MakeScreen(controller, "A", 0.3f);
    Frames(1);
    controller.AddViewOnTop("A");
    int frames = 0;
    for (; !screen.go_root->IsActiveSelf(); ++frames) Frames(1);
    EXPECT_EQ(frames, 4);  // one frame that notices the new view, and three more
    // Measured from the moment the screen appears, as the frames before that belong to the earlier
    // stages and not to its animation.
    const double begin = Clock::RealTime();
    while (!screen.hasFinishedShowing()) Frames(1);
    EXPECT_NEAR(Clock::RealTime() - begin, 0.3, 0.02);
    EXPECT_EQ(screen.twn_open[0]->tweenFactor(), 1);
}

TEST_F(ViewStackTest, DestroyedScreensDontBlockTransitions) {
    enum class Loss { Destroyed, SwitchedOff, Disabled };
    for (const Loss loss : {Loss::Destroyed, Loss::SwitchedOff, Loss::Disabled}) {
        GenericMenuViewController& controller = MakeController();
        GenericMenuViewComponent& old = MakeScreen(controller, "A", 0.5f);
        MakeScreen(controller, "B");
        Frames(1);
        controller.AddViewOnTop("A");
        Settle(controller);
        controller.AddViewOnTop("B", HIDE_PREVIOUS);
        // Stops part of the way through A's half second. The 4 frames after the loss are too few
        // to finish it, so the transition must end because the screen is gone or switched off.
        Frames(10);
        ASSERT_TRUE(controller.IsTweening());
        if (loss == Loss::Destroyed) old.Object().Destroy();
        if (loss == Loss::SwitchedOff) old.Object().SetActive(false);
        if (loss == Loss::Disabled) old.SetEnabled(false);
        Frames(4);
        EXPECT_FALSE(controller.IsTweening());
        controller.Object().Destroy();
    }
}

TEST_F(ViewStackTest, ANewChangeReplacesARunningOne) {
    GenericMenuViewController& controller = MakeController();
    GenericMenuViewComponent& a = MakeScreen(controller, "A", 0.3f);
    GenericMenuViewComponent& b = MakeScreen(controller, "B", 0.3f);
    Frames(1);
    controller.AddViewOnTop("A");
    Settle(controller);
    controller.AddViewOnTop("B", HIDE_PREVIOUS);
    Frames(8);  // A is closing
    controller.RemoveViewOnTop(true);
    Settle(controller);
    // Long enough for remains of the abandoned transition to show, such as a late closing of A or
    // opening of B.
    Frames(60);
    EXPECT_TRUE(a.isShowing() && a.go_root->IsActiveSelf());
    EXPECT_FALSE(b.isShowing() || b.go_root->IsActiveSelf());
}

TEST_F(ViewStackTest, ViewsHiddenBeforeOpeningNeverAppear) {
    GenericMenuViewController& controller = MakeController();
    for (const char* key : {"A", "B", "C"}) MakeScreen(controller, key, 0.1f);
    Frames(1);
    controller.AddViewOnTop("A");
    Settle(controller);
    controller.AddViewOnTop("B", HIDE_PREVIOUS);
    // A is still closing, so B is on the stack but not yet open when C hides it.
    Frames(5);
    controller.AddViewOnTop("C", HIDE_PREVIOUS);
    do {
        Frames(1);
        // Checked in each frame, since a screen that flashed up briefly would not show in the
        // final state.
        EXPECT_FALSE(controller.FindComponent("B")->go_root->IsActiveSelf());
    } while (controller.IsTweening());
    EXPECT_TRUE(controller.FindComponent("C")->isShowing());
}

TEST_F(ViewStackTest, AssignedStacksApplyAtOnce) {
    GenericMenuViewController& controller = MakeController();
    GenericMenuViewComponent& a = MakeScreen(controller, "A", 0.3f);
    MakeScreen(controller, "B", 0.1f);
    Frames(1);
    controller.AddViewOnTop("A");
    Settle(controller);
    // A snapshot with A alone, taken before B is pushed.
    const GenericMenuViewStacks stack = controller.l_menuStack();
    controller.AddViewOnTop("B", HIDE_PREVIOUS);
    Frames(6);  // A is closing
    for (int i = 0; i < 10; ++i) controller.UpdateStacks(stack);
    // No frame has run yet, so this is the work of the calls alone. The 60 frames below show that
    // the cancelled closing does not switch A off later.
    EXPECT_TRUE(a.go_root->IsActiveSelf());
    Frames(60);
    EXPECT_TRUE(a.go_root->IsActiveSelf());
    TakeTrace();

    controller.AddViewOnTop("B", HIDE_PREVIOUS);
    Settle(controller);
    for (const char* line :
         {"begin hide component A", "hidden component A", "begin show component B", "shown component B"}) {
        // Each event comes once, although the stack was assigned ten times before.
        EXPECT_EQ(std::count(l_trace.begin(), l_trace.end(), line), 1) << line;
    }
}

TEST_F(ViewStackTest, RemovedViewsAreReportedBeforeTheirControllerIsDestroyed) {
    GenericMenuViewController& controller = MakeController();
    MakeScreen(controller, "A");
    MakeScreen(controller, "B");
    Frames(1);
    controller.AddViewOnTop("A");
    controller.AddViewOnTop("B");
    Settle(controller);
    controller.RemoveAllViews("A");
    TakeTrace();
    // A controller that is about to be destroyed gets no more frames, so this call reports the
    // pending hiding at once. Settle must then not report it a second time.
    controller.ReportRemovedViews();
    EXPECT_EQ(TakeTrace(), (Trace{"begin hide A", "finished hide A"}));
    Settle(controller);  // if it isn't destroyed
    EXPECT_EQ(std::count(l_trace.begin(), l_trace.end(), "begin hide A"), 0);
}

TEST_F(ViewStackTest, ScreensCanMoveToANewController) {
    GenericMenuViewController& old = MakeController();
    GenericMenuViewComponent& screen = MakeScreen(old, "A");
    Frames(1);
    old.Object().Destroy();
    Frames(1);
    GenericMenuViewController& controller = MakeController();
    // The screen outlives its first controller and has to be handed to the new one before its view
    // is pushed.
    controller.SetMenuViewActive(screen);
    controller.AddViewOnTop("A");
    Settle(controller);
    EXPECT_TRUE(screen.isShowing());
    EXPECT_EQ(screen.menuViewController.Get(), &controller);
}

// --- Buttons

class MenuButtonTest : public ScreensFixture {
protected:
    // Starts with A open, B known but not on the stack, and an empty trace, so Clicks counts from
    // zero.
    void SetUp() override {
        ScreensFixture::SetUp();
        m_controller = &MakeController();
        m_screenA = &MakeScreen(*m_controller, "A", 0.1f);
        m_screenB = &MakeScreen(*m_controller, "B", 0.1f);
        m_buttonOnA = &MakeButton(*m_screenA, "onA");
        m_buttonOnB = &MakeButton(*m_screenB, "onB");
        Frames(1);
        m_controller->AddViewOnTop("A");
        Settle(*m_controller);
        TakeTrace();
    }
    // Reads the trace without emptying it, so counts add up over a test.
    int Clicks(const std::string& type) {
        return static_cast<int>(std::count(l_trace.begin(), l_trace.end(), "clicked " + type));
    }

    GenericMenuViewController* m_controller = nullptr;
    GenericMenuViewComponent *m_screenA = nullptr, *m_screenB = nullptr;
    GenericMenuViewBtn *m_buttonOnA = nullptr, *m_buttonOnB = nullptr;
};

TEST_F(MenuButtonTest, OnlyTheTopViewClicksAndEachPressIsHeard) {
    int sounds = 0;
    m_buttonOnA->OnGenericSFX.Add(this, [&sounds] { ++sounds; });
    m_buttonOnA->OnClick();
    EXPECT_EQ(Clicks("onA"), 1);
    m_controller->AddViewOnTop("B");  // A stays visible
    Settle(*m_controller);
    m_buttonOnA->OnClick();
    // B is on top now, so the click is refused and the count stays at 1, but the sound plays for
    // both presses.
    EXPECT_EQ(Clicks("onA"), 1);
    EXPECT_EQ(sounds, 2);
}

TEST_F(MenuButtonTest, ClicksDuringATransitionArePostponed) {
    int first = 0, second = 0;
    GenericMenuViewBtn& other = MakeButton(*m_screenB, "other");
    m_buttonOnB->SetCallback([&first] { ++first; });
    other.SetCallback([&second] { ++second; });
    // Stops while B is visible but still opening, the time in which clicks are put off.
    m_controller->AddViewOnTop("B", HIDE_PREVIOUS);
    while (!m_screenB->go_root->IsActiveSelf()) Frames(1);
    Frames(1);
    ASSERT_TRUE(m_controller->IsTweening());
    m_buttonOnB->OnClick();
    // Only one click is kept pending, and this one replaces the click on onB.
    other.OnClick();
    EXPECT_EQ(second, 0);
    Settle(*m_controller);
    EXPECT_EQ(Clicks("onB") + first, 0);
    // One line in the trace and one run of the button's own action.
    EXPECT_EQ(Clicks("other") + second, 2);

    // Another change of views discards the pending click.
    m_controller->RemoveViewOnTop(true);
    while (!m_screenA->go_root->IsActiveSelf()) Frames(1);
    Frames(1);
    m_buttonOnA->OnClick();
    m_controller->AddViewOnTop("B");
    Settle(*m_controller);
    m_controller->RemoveViewOnTop(true);
    Settle(*m_controller);
    // A is on top again after settling, yet the click made before B was pushed does not come back.
    EXPECT_EQ(Clicks("onA"), 0);
}

TEST_F(MenuButtonTest, ARefusedClickStillRunsTheButtonsAction) {
    int actions = 0;
    m_buttonOnA->SetCallback([&actions] { ++actions; });
    m_controller->CanClickDelegate.Add(this, [] { return true; });
    m_controller->CanClickDelegate.Add(this, [] { return false; });  // the last delegate decides
    m_buttonOnA->OnClick();
    EXPECT_EQ(Clicks("onA"), 0);
    EXPECT_EQ(actions, 1);
}

}  // namespace
