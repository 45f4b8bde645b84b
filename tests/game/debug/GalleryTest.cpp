#include "game/debug/GalleryPages.h"

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UiCamera.h"
#include "tests/support/Allocations.h"
#include "tests/support/SceneFixture.h"

namespace {

class GalleryTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
        Window::SetSize(720, 1280);
        m_drawBefore = std::exchange(Frame::GetSteps().m_draw, Renderer::DrawFrame);
        i_errors = Log::Count(Log::Level::Error);
        Scenes::Load("gallery");
        Frames(3);
        m_pages = Scenes::FindFirst<GalleryPages>();
        ASSERT_TRUE(m_pages);
    }
    void TearDown() override {
        SceneFixture::TearDown();
        Frame::GetSteps().m_draw = m_drawBefore;
    }
    GalleryPages* m_pages = nullptr;
    int i_errors = 0;

private:
    void (*m_drawBefore)() = nullptr;
};

// A page with a name that nobody knows, a missing sprite or a wrong field says so in the log.
TEST_F(GalleryTest, EveryPageOpensAndItsQuietFramesAllocateNothing) {
    for (int page = 0; page < 8; ++page) {
        m_pages->ShowPage(page);
        Frames(10);
        const long before = Allocations::Count();
        Frames(3);
        EXPECT_EQ(Allocations::Count(), before) << "page " << page;
        Renderer::ForgetPicture();
        Frames(1);
        EXPECT_GT(Renderer::LastFrame().i_drawables, 20);
    }
    EXPECT_EQ(Log::Count(Log::Level::Error), i_errors) << Log::LastText();
}

// Nothing that can be read lies outside the screen.
TEST_F(GalleryTest, TextsStayOnTheScreen) {
    Frame::GetSteps().m_draw = nullptr;  // places are enough
    struct Size {
        int i_width, i_height;
    };
    for (const Size size : {Size{720, 1280}, {900, 900}, {1080, 2340}}) {
        Window::SetSize(size.i_width, size.i_height);
        const float aspect = static_cast<float>(size.i_width) / static_cast<float>(size.i_height);
        for (int page = 0; page < 8; ++page) {
            m_pages->ShowPage(page);
            Frames(3);
            for (Label* label : Scenes::FindAll<Label>()) {
                const Rect seen = label->WorldBounds();
                if (label->Panel().Clips() || seen.width <= 0) continue;
                EXPECT_GE(seen.x, -aspect) << label->Object().Path();
                EXPECT_LE(seen.Right(), aspect) << label->Object().Path();
                EXPECT_GE(seen.y, -1) << label->Object().Path();
                EXPECT_LE(seen.Top(), 1) << label->Object().Path();
            }
        }
    }
}

}  // namespace
