/*
 * Checks what the share dialog copies and the picture postcard it offers. Calls to the desktop are
 * recorded, so the tests compare text instead of touching a real clipboard. Postcards need an open
 * window and real drawing, because they contain a screenshot. Their file is written by another
 * thread, so a test has to wait for it before it looks at the dialog, the file or the reports.
 */
#include "engine/data/Texts.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/PictureFile.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Label.h"
#include "game/screens/share/PhotoFrame.h"
#include "game/screens/share/ShareComponent.h"
#include "game/screens/share/ShareController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/game/screens/GameFixture.h"

#include <chrono>
#include <thread>

namespace {

class Share : public GameFixture {
protected:
    static ShareComponent& Dialog() { return *ShareComponent::Instance; }
    static std::string LastDesktopCall() {
        // The check for an empty list comes first, because back() must not be called on one.
        return Desktop::RecordedCalls().empty() ? "" : Desktop::RecordedCalls().back();
    }
};

TEST_F(Share, CopiesTheSameWordsFromEverywhere) {
    SkipTutorials();
    struct Case {
        void (*share)();
        const char* report;
    };
    // Both entrances lead to the same dialog and the same words but are reported under different
    // names.
    for (const Case& one : {Case{&ShareController::ShareText, "share_title"},
                            Case{[] { ShareController::ShareText_Score(14905); }, "share_score"}}) {
        one.share();
        Settle();
        ASSERT_EQ(View(), "Share");
        EXPECT_EQ(CountReports(one.report), 1u);
        EXPECT_TRUE(Dialog().go_words->IsActiveInHierarchy());
        EXPECT_FALSE(Dialog().btn_show->Object().IsActiveInHierarchy());
        // Read before the click, since the label changes to a confirmation and must return to this
        // text within two seconds.
        const std::string before = Dialog().lbl_copy->Text();
        Dialog().btn_copy->clicked();
        EXPECT_EQ(LastDesktopCall(), "copy " + Texts::Get("share_msg"));
        EXPECT_EQ(Dialog().lbl_copy->Text(), Texts::Get("share_copied"));
        Frames(60 * 2);
        EXPECT_EQ(Dialog().lbl_copy->Text(), before);
        Press(Key::Escape);
        Settle();
        EXPECT_EQ(View(), "Start");
    }
}

// Uses a window, because a postcard contains a screenshot.
class Postcards : public Share {
protected:
    void SetUp() override {
        ASSERT_TRUE(Window::Open({.i_width = 180, .i_height = 320}));
        Window::SetSize(180, 320);
        Share::SetUp();
        // Makes each frame really draw, so that there is something to capture. TearDown removes it
        // again for tests without a window.
        Frame::GetSteps().m_draw = Renderer::DrawFrame;
        SkipTutorials();
        Session().Play(false);
        Settle();
        // The score is set before the game is finished, so the postcard shows it; one test expects
        // it as 14,905.
        Session().gc_score.score = 14905;
        Session().Finish();
        Settle();
    }
    void TearDown() override {
        Frame::GetSteps().m_draw = nullptr;
        Share::TearDown();
    }
    static void WaitForPicture() {  // written by a background thread
        const auto& corners = ShareController::Instance->frame;
        // The frame isn't closed yet right after the click, so at least 20 frames pass before an
        // open frame counts as done. The limit of 2000 keeps a failed save from hanging the test.
        for (int i = 0; i < 2000 && (i < 20 || corners->IsClosed()); ++i) {
            Frames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        Settle();
    }
};

TEST_F(Postcards, AreMadeOncePerClick) {
    ShareController::ShareScreenshot();
    // Three frames are too few for the picture to be ready, so the second click falls into the
    // making of the first.
    Frames(3);
    ShareController::ShareScreenshot();  // a double click
    WaitForPicture();
    EXPECT_EQ(View(), "Share");
    EXPECT_EQ(CountReports("share_screenshot"), 1u);
    EXPECT_EQ(ShareController::Instance->lbl_score->Text(), "14,905");
    const Image picture = Image::LoadPng((m_folder / "ss.png").string());
    EXPECT_EQ(picture.Width(), 1080);
    EXPECT_EQ(picture.Height(), 1350);
    Dialog().btn_show->clicked();
    EXPECT_EQ(LastDesktopCall(), "show " + (m_folder / "ss.png").string());
}

// At the end of a game, the sun sets within a second.
TEST_F(Postcards, ThePostmarkCanBeReadWhenNightFallsAfterTheClick) {
    using enum EnvironmentController_Base::TimeOfDay;
    // SetUp has already finished one game, so a new one is begun to start from daylight.
    Session().Reset(true);
    Session().Play(false);
    Frames(60 * 5);
    Session().Finish();
    const EnvironmentController_Base& place = *EnvironmentController_Base::Instance;
    // Stops just before night, or after 300 frames at the latest. The assertion below then makes
    // sure that it is still dusk at the click.
    for (int i = 0; i < 300 && place.sky->current < 3.9f; ++i) Frames(1);
    ASSERT_EQ(place.currentTimeOfDay, Dusk);
    ShareController::ShareScreenshot();
    WaitForPicture();
    ASSERT_EQ(place.currentTimeOfDay, Night);
    // The ink must be white, as suits the night, although the click came at dusk. Setting alpha to
    // 1 leaves just the colour to compare.
    EXPECT_EQ(Dialog().card->l_ink.front()->GetColour().WithAlpha(1), Colour::Hex(0xFFFFFF));
}

TEST_F(Postcards, FailureToSaveIsReported) {
    // A folder that isn't empty takes the place of the file and can't be replaced by it. The
    // temporary file must be cleaned up all the same, and no share may be reported.
    std::filesystem::create_directories(m_folder / "ss.png" / "taken");  // makes writing the file impossible
    ShareController::ShareScreenshot();
    WaitForPicture();
    EXPECT_EQ(View(), "Popup");
    EXPECT_EQ(CountReports("share_screenshot"), 0u);
    EXPECT_FALSE(std::filesystem::exists(m_folder / "ss.png.new"));
    Press(Key::Escape);
    Settle();
    EXPECT_NE(View(), "Popup");
}

}  // namespace
