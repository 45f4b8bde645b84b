#include "engine/draw/ColourMatrix.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/DebugGui.h"
#include "engine/platform/Window.h"
#include "game/debug/galleries/TableMatch.h"
#include "game/debug/panels/DebugPages.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/share/ShareController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/game/screens/GameFixture.h"

#include <chrono>
#include <thread>

namespace {

// Only the changed parts of the screen are redrawn. Code that doesn't report a change leaves a stale rectangle, so the
// game's picture is compared with a complete redraw again and again.
class PictureParts : public GameFixture {
protected:
    static constexpr int FRAMES_PER_SECOND = 10;

    void SetUp() override {
        GameFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
        Window::SetSize(720, 1280);
        SkipTutorials();
        Clock::SetManualStep(1.0 / FRAMES_PER_SECOND);  // more changes between two frames
    }
    void TearDown() override {
        GameFixture::TearDown();
        ThemeController::s_theme = RulesSession::sceneTheme = "US";
        Window::SetSize(720, 1280);
    }
    // Compares at random intervals, because stale parts may become visible only after a while.
    void Watch(float seconds, const char* what) {
        SCOPED_TRACE(what);
        for (int frames = int(seconds * FRAMES_PER_SECOND); frames > 0; --frames) {
            Frames(1);
            Renderer::DrawFrame();
            if (--i_untilCheck > 0 && frames > 1) continue;
            i_untilCheck = Random::Effects().Int(5, 60);
            if (!Renderer::LastStats().b_isFrozen) Compare();
        }
    }

private:
    void Compare() {
        const Window::Pixels parts = Window::ReadPixels();
        Renderer::DrawAllAgain();
        const Window::Pixels whole = Window::ReadPixels();
        ASSERT_EQ(parts.l_bytes.size(), whole.l_bytes.size());
        for (size_t i = 0; i < parts.l_bytes.size(); ++i) {
            if (parts.l_bytes[i] == whole.l_bytes[i]) continue;
            const int pixel = int(i / 4);
            FAIL() << "at " << pixel % parts.i_width << ", " << pixel / parts.i_width << ", frame "
                   << Clock::FrameCount() << ": " << int(parts.l_bytes[i]) << ", expected " << int(whole.l_bytes[i]);
        }
    }
    int i_untilCheck = 0;
};

TEST_F(PictureParts, PartialRedrawsMatchFullRedraws) {
    Watch(3, "title");
    StartGame();
    UIGradientAnimation& sky = *EnvironmentController_Base::Instance->sky;
    constexpr std::array<Key, 4> ARROWS{Key::Down, Key::Left, Key::Up, Key::Right};
    for (size_t second = 0; second < 60; ++second) {
        Press(ARROWS[second % 4]);
        Watch(1, "play");
    }
    for (const float hour : {3.4f, 5.0f}) {
        sky.SetIndex(hour);
        Press(Key::Down);
        Watch(4, "dusk and night");
    }
    Screens().AddViewOnTop(UIView::Settings, false, false);
    Watch(2, "a dialog opens");
    Screens().Back();
    Watch(2, "and closes");
    Window::SetSize(1280, 720);
    Watch(2, "a wide window");
    Window::SetSize(720, 1280);
    auto* mix = Scenes::FindAll<ColourMatrix>(true).front();
    mix->SetEnabled(true);
    Watch(1, "all in other colours");
    mix->SetEnabled(false);
    Watch(1, "and in their own");
    ThemeController::ConfirmSwitchMap("CN", false);
    Watch(8, "another country");
}

TEST_F(PictureParts, PostcardMatchesFullRedraws) {
    StartGame();
    Session().Finish();
    Settle();
    ShareController::ShareScreenshot();
    for (int i = 0; i < 5000 && View() != "Share"; ++i) {  // a background thread writes the picture
        Watch(0.3f, "a postcard is made");
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    ASSERT_EQ(View(), "Share");
    Watch(2, "and shown");
    Screens().Back();
    Watch(2, "and put away");
}

TEST_F(PictureParts, DevelopersPagesMatchFullRedraws) {
    StartGame();
    for (int times = 0; times < 2; ++times) {
        DebugGui::SetOpen(true);
        Frames(2);
        DebugPages::Find("Objects")->m_setOpen(true);
        Press(Key::Left);
        Watch(2, "the pages open");
        const Window::Pixels pages = Window::ReadPixels();
        DebugGui::SetOpen(false);
        Renderer::DrawFrame();
        EXPECT_NE(Window::ReadPixels().l_bytes, pages.l_bytes);
        Watch(2, "and close");
    }
}

TEST_F(PictureParts, MultiplayerMatchesFullRedraws) {
    ThemeController::Instance->AddMPScene(0);
    while (!ThemeController::b_mp) Frames(1);
    Frames(2);
    TableMatch::Begin({"c1", "c6", "c7", "c8"}, 1);
    constexpr std::array<Key, 4> ARROWS{Key::Down, Key::Left, Key::Up, Key::Right};
    for (size_t second = 0; second < 30; ++second) {
        Press(ARROWS[second % 4]);
        Watch(1, "a match");
    }
}

}  // namespace
