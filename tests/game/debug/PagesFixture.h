#pragma once

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/platform/Window.h"
#include "game/debug/galleries/GalleryPages.h"
#include "tests/support/SceneFixture.h"

// One of the developers' scenes with several pages, drawn in a window of 720x1280.
class PagesFixture : public SceneFixture {
protected:
    explicit PagesFixture(const char* scene) : s_scene(scene) {}
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
        Window::SetSize(720, 1280);
        m_drawBefore = std::exchange(Frame::GetSteps().m_draw, Renderer::DrawFrame);
        i_errorsBefore = Log::Count(Log::Level::Error);
        Scenes::Load(s_scene);
        Frames(3);
        m_pages = Scenes::FindFirst<GalleryPages>();
        ASSERT_TRUE(m_pages);
    }
    void TearDown() override {
        SceneFixture::TearDown();
        Frame::GetSteps().m_draw = m_drawBefore;
        Screen::SetResolution(0, 0);
    }
    // Redraws everything and returns the number of drawn objects.
    static int CountDrawables() {
        Renderer::Invalidate();
        Frames(1);
        return Renderer::LastStats().i_drawables;
    }
    // Unknown names, missing sprites and wrong fields are reported in the log.
    void ExpectNoErrors() const { EXPECT_EQ(Log::Count(Log::Level::Error), i_errorsBefore) << Log::LastText(); }

    GalleryPages* m_pages = nullptr;

private:
    const char* s_scene;
    void (*m_drawBefore)() = nullptr;
    int i_errorsBefore = 0;
};
