#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Collider.h"
#include "game/screens/ads/clips/films/FilmPlayer.h"
#include "tests/support/SceneFixture.h"

namespace {

class ClipStripTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 180, .i_height = 320}));
        Window::SetSize(180, 320);
        SceneObject::Make("Camera").Add<Camera>().m_clear = Camera::Clear::Colour;
        m_filmPlayer = Template::MakeFrom("templates/ads/ClipBanner")->GetInChildren<FilmPlayer>();
    }

    static std::vector<uint8_t> Picture() {
        Renderer::DrawFrame();
        return Window::ReadPixels().l_bytes;
    }

    Ref<FilmPlayer> m_filmPlayer;
};

TEST_F(ClipStripTest, TheWholeWidthReactsToTouchesAfterAResize) {
    for (const int width : {180, 400}) {
        Window::SetSize(width, 320);
        Frames(2);
        const float unit = m_filmPlayer->Object().Scale().x;
        EXPECT_FLOAT_EQ(m_filmPlayer->Object().Get<Collider>()->v2_size.x * unit, 2 * Screen::Aspect()) << width;
    }
}

// The film has 30 pictures per second, so that every other frame keeps the previous one.
TEST_F(ClipStripTest, TheFilmContinuesDuringAResize) {
    Frames(60);
    for (const int height : {340, 360}) {
        Window::SetSize(180, height);
        Frames(1);
        const std::vector<uint8_t> shown = Picture();
        m_filmPlayer->Show(0);
        EXPECT_TRUE(shown != Picture()) << height;
    }
}

}  // namespace
