/*
 * Steps each screen transition frame by frame, presses a key part-way through and then checks that
 * the game settled into one consistent state. The fixture counts show and hide events from UIViews
 * in d_shown, and CheckAll compares those counts with the view stack, the active screens, the
 * board and the session state. The parameterised test brings the game to a starting point, starts
 * the transition, runs some frames, presses the key and settles. It repeats this with one more
 * frame each time until the transition has finished.
 */
#include "game/board/TileViewController.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

// Keys pressed during transitions must not leave the view stack, the screens, the board and the reported events
// inconsistent.
class Interruptions : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        UIViews::OnBeginShowView.Add(&m_listener, [this](UIView view) { ++d_shown[Name(view)]; });
        UIViews::OnBeginHideView.Add(&m_listener, [this](UIView view) { --d_shown[Name(view)]; });
        // The listeners are added after the base set-up, so the opening of the title isn't
        // counted. Without this entry, its first hide event would take the count to -1.
        d_shown["Start"] = 1;
    }
    void TearDown() override {
        // The callbacks capture this fixture, so they have to go before it is torn down.
        UIViews::OnBeginShowView.Remove(&m_listener);
        UIViews::OnBeginHideView.Remove(&m_listener);
        GameFixture::TearDown();
    }

    static std::string Name(UIView view) { return std::string(NamesOf(view)[static_cast<size_t>(view)]); }
    template <Key KEY>
    static void Send() {
        Input::Press(KEY, true);
        Input::Press(KEY, false);
    }
    // Works from whatever state the last key left behind: it leaves a running game first, then
    // goes back view by view until the title is on top.
    static void GoToTitle() {
        if (Session().m_state != GameState::Start) Screens().Game_Home();
        Settle();
        while (View() != "Start") {
            Screens().Back();
            Settle();
        }
        if (Title().b_showingCont) Title().ShowCont(false);
        Settle();
    }
    static void GoToGame() {
        GoToTitle();
        Screens().Title_Continue();
        Settle();
    }

    void CheckAll() {
        const GenericMenuViewController& views = *Screens().viewController;
        const auto shown = views.getExistingShowViews();
        const auto components = views.getExistingShowingComponents();
        for (const GenericMenuViewClass& view : views.l_menuViewClasses) {
            const bool isShown = std::ranges::count(shown, view.menuView) != 0;
            EXPECT_EQ(view.showing, isShown) << view.menuView;
            // The count is compared with 0 or 1, so a view reported as shown twice, or hidden
            // twice, fails as well.
            EXPECT_EQ(d_shown[view.menuView], isShown) << view.menuView << " doesn't match the reported events";
        }
        for (const auto& [key, screen] : views.d_allMenuViewComponent()) {
            if (!screen) continue;
            const bool isShown = std::ranges::count(components, key) != 0;
            EXPECT_EQ(screen->isShowing(), isShown) << key;
            EXPECT_EQ(screen->go_root->IsActiveSelf(), isShown) << key;
        }
        EXPECT_EQ(Screens().tileView->go_parent->IsActiveInHierarchy(), views.ContainsView("Game"));
        EXPECT_EQ(Session().m_state == GameState::Playing, views.ContainsView("Game"));
    }

    Tracked m_listener;
    std::map<std::string, int> d_shown;
};

struct Transition {
    const char* s_name;
    void (*m_from)();
    void (*m_start)();
};

class InterruptedTransition : public Interruptions, public testing::WithParamInterface<int> {
protected:
    static const Transition& Get(int index) {
        // The last transition starts with Settings added by HIDE_PREVIOUS, so that Back is the
        // only step under test.
        static const std::array<Transition, 5> TRANSITIONS{{
            {"title to game", &GoToTitle, [] { Screens().Title_Continue(); }},
            {"game to title", &GoToGame, [] { Screens().Game_Home(); }},
            {"settings over the title", &GoToTitle, [] { Screens().AddViewOnTop(UIView::Settings); }},
            {"settings over the game", &GoToGame, [] { Screens().AddViewOnTop(UIView::Settings); }},
            {"back to the game",
             [] {
                 GoToGame();
                 Screens().AddViewOnTop(UIView::Settings, HIDE_PREVIOUS);
                 Settle();
             },
             [] { Screens().Back(); }},
        }};
        return TRANSITIONS.at(static_cast<size_t>(index));
    }
};

TEST_P(InterruptedTransition, KeysAtEachFrameKeepTheStateConsistent) {
    const std::pair<const char*, void (*)()> keys[] = {{"Escape", &Send<Key::Escape>},
                                                       {"Enter", [] { Input::Type("\n"); }},
                                                       {"H", &Send<Key::H>},
                                                       {"S", &Send<Key::S>}};
    const Transition& transition = Get(GetParam());
    for (const auto& [name, press] : keys) {
        bool isChanging = true;
        for (int frame = 0; isChanging && !HasFailure(); ++frame) {
            SCOPED_TRACE(std::string(transition.s_name) + ", " + name + " after frames: " + std::to_string(frame));
            transition.m_from();
            transition.m_start();
            Frames(frame);
            // Frames 0 and 1 are tried in any case. From 2 on, the first frame count at which
            // nothing is tweening is still tested, then the loop ends. A failure stops the
            // remaining keys too.
            isChanging = frame < 2 || Screens().viewController->IsTweening();
            press();
            Settle();
            CheckAll();
        }
    }
}

// The end is exclusive, giving the indices 0 to 4. A new transition needs a larger array and a
// larger range.
INSTANTIATE_TEST_SUITE_P(Screens, InterruptedTransition, testing::Range(0, 5));

}  // namespace
