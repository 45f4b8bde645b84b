/*
 * Checks the short films that present the characters' skills, and the view that shows them. The
 * first test draws the films directly and counts allocations and logged errors; the others go
 * through UIController_MP and look at the view on top. Opening a film replaces the one before it,
 * and IDs without a film lead to a page, a popup or nothing but a log entry.
 */
#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "engine/platform/Platform.h"
#include "game/match/rooms/ConnectionTester.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/matches/films/SkillFilmScene.h"
#include "game/screens/matches/films/WebviewComponent.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"

namespace {

class SkillFilms : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        ThemeController::Instance->AddMPScene(0);
        Frames(60);
        Settle();
        // The controller comes with the scene added above. If it is missing, this fatal failure
        // keeps the test body from running.
        ASSERT_TRUE(UIController_MP::Instance);
    }
    static void Open(const std::string& id) {
        UIController_MP::Instance->Char_SkillPreview(id);
        Settle();
    }
};

TEST_F(SkillFilms, HaveAllPicturesAndDontAllocate) {
    // Compared at the end, so errors logged by earlier tests don't count.
    const int errors = Log::Count(Log::Level::Error);
    for (int character = 1; character <= 8; ++character) {
        const std::string id = fmt::format("skill_c{}", character);
        const FilmFunction play = Films::FindFunction(id);
        ASSERT_TRUE(play) << id;
        Film film;
        film.Open(SceneObject::Make(id), SkillFilmScene::Pictures());
        const auto run = [&] {
            // Plays the film from start to end in steps of a twentieth of a second.
            for (double second = 0; second < SkillFilmScene::SECONDS; second += 0.05) film.Play(play, second, 320, 240);
        };
        // The first run may allocate; the second goes through the same moments and must not.
        run();
        const long before = Allocations::Count();
        run();
        EXPECT_EQ(Allocations::Count(), before) << id;
    }
    EXPECT_EQ(Log::Count(Log::Level::Error), errors) << Log::LastText();
}

TEST_F(SkillFilms, OneAtATimeUntilEscape) {
    Open("skill_c1");
    ASSERT_EQ(View(), "Webview");
    // This reference becomes empty when its object is destroyed, which is how the test sees that
    // the second film has replaced the first.
    const Ref<SceneObject> first = WebViewHandler::webViewObject;
    ASSERT_TRUE(first);
    WebViewHandler::OpenVideo(*first->Parent(), "skill_c2", {});
    EXPECT_FALSE(first);
    EXPECT_TRUE(WebViewHandler::webViewObject);
    Press(Key::Escape);
    EXPECT_FALSE(WebViewHandler::webViewObject);
    // Escape has already closed the film, so this call finds nothing open and must do no harm.
    WebViewHandler::CloseWebView();
    Settle();
    EXPECT_NE(View(), "Webview");
}

TEST_F(SkillFilms, UnknownOnesArePages) {
    const std::string before = View();
    for (const std::string& id : {std::string("../x"), std::string("a\"b"), std::string(65, 'a'), std::string()}) {
        // Errors and warnings are added up, so a rejected ID must leave exactly one line, at
        // either level.
        const int lines = Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning);
        Open(id);
        EXPECT_EQ(View(), before) << id;
        EXPECT_EQ(Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning), lines + 1) << id;
    }
    // This ID is well formed but has no film, so the view opens with its notice instead.
    Open("dQ-4_x");
    ASSERT_EQ(View(), "Webview");
    EXPECT_TRUE(WebviewComponent::Instance->go_comingSoon->IsActiveInHierarchy());
    Press(Key::Escape);
    Settle();

    Settings::Set("videos.address", "https://films.example");
    Http::SetReachability(Reachability::None);
    // The new reachability takes effect through another test of the connection. With an address
    // set but no network, a popup comes instead of the page.
    ConnectionTester::Instance->TestAgain();
    Open("dQ-4_x");
    EXPECT_EQ(View(), "Popup");
    Settings::Set("videos.address", "");
}

TEST(WebViewHandler, LiesWithinItsFrame) {
    // The frame starts at 100, 50 and is 300 by 200. Each margin lies 15 further in: 100 + 15 =
    // 115, 1920 - 50 - 200 + 15 = 1685, 1080 - 100 - 300 + 15 = 695 and 50 + 15 = 65.
    EXPECT_EQ(WebViewHandler::MarginsOf({100, 50, 300, 200}, {1080, 1920}),
              (WebViewHandler::Margins{115, 1685, 695, 65}));
}

}  // namespace
