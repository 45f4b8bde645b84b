#include "engine/platform/MessageWindow.h"
#include "engine/platform/Window.h"

#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <cstdlib>

namespace {

// Red at the bottom and blue at the top. OpenGL's first row is the bottom one.
void DrawTwoHalves() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);  // another test may have left a texture bound
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, Window::Width(), Window::Height() / 2);
    glClearColor(1, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glScissor(0, Window::Height() / 2, Window::Width(), Window::Height());
    glClearColor(0, 0, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

TEST(Window, DrawsOffscreenAndReadsBackFromTheTopAtEverySize) {
    ASSERT_TRUE(Window::Open({.i_width = 200, .i_height = 120}));
    for (const auto& [width, height] : {std::pair{200, 120}, {333, 517}, {90, 64}}) {
        Window::SetSize(width, height);
        ASSERT_EQ(Window::Width(), width);
        ASSERT_EQ(Window::Height(), height);
        DrawTwoHalves();
        Window::Show();
        const Window::Pixels pixels = Window::ReadPixels();
        EXPECT_EQ(pixels.At(0, 0)[2], 255) << width;
        EXPECT_EQ(pixels.At(width - 1, height - 1)[0], 255) << width;
        EXPECT_EQ(pixels.At(width - 1, height - 1)[2], 0) << width;
    }
    EXPECT_EQ(glGetError(), static_cast<GLenum>(GL_NO_ERROR));
}

// Runs in a process of its own.
[[noreturn]] void OpenWithOldGraphics() {
    setenv("MESA_GL_VERSION_OVERRIDE", "2.1", 1);
    const bool isOpen = Window::Open();
    const bool isInherited = std::getenv("LIBGL_ALWAYS_SOFTWARE");
    std::exit(isOpen ? 1 : isInherited ? 2 : 0);
}

TEST(WindowDeathTest, TriesSoftwareIfTheHardwareIsTooOld) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    unsetenv("LIBGL_ALWAYS_SOFTWARE");
    EXPECT_EXIT(OpenWithOldGraphics(), testing::ExitedWithCode(0), "with hardware.*\n.*with software");
}

// Runs in a process of its own.
[[noreturn]] void ShowWithoutDisplay() {
    setenv("DISPLAY", ":gone", 1);
    MessageWindow::Show("The game is already running.", "OK");
    std::exit(0);
}

// SDL would open the window offscreen, where nobody can close it.
TEST(WindowDeathTest, AMessageEndsIfItsDisplayIsGone) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(ShowWithoutDisplay(), testing::ExitedWithCode(0), "");
}

}  // namespace
