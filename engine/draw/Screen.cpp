#include "engine/draw/Screen.h"

#include "engine/draw/Texture.h"
#include "engine/platform/Window.h"

#include <epoxy/gl.h>

namespace Screen {
namespace {

int i_windowWidth = 720, i_windowHeight = 1280;
int i_chosenWidth = 0, i_chosenHeight = 0;  // 0: the window's
std::unique_ptr<RenderTexture> m_picture;

void SeeWindow() {
    if (!Window::IsOpen() || Window::Width() <= 0 || Window::Height() <= 0) return;
    i_windowWidth = Window::Width();
    i_windowHeight = Window::Height();
}

}  // namespace

int Width() {
    SeeWindow();
    return i_chosenWidth ? i_chosenWidth : i_windowWidth;
}

int Height() {
    SeeWindow();
    return i_chosenHeight ? i_chosenHeight : i_windowHeight;
}

Vec2 WindowSize() {
    SeeWindow();
    return {float(i_windowWidth), float(i_windowHeight)};
}

void SetSizeWithoutWindow(int width, int height) {
    if (width <= 0 || height <= 0) return;
    i_windowWidth = width;
    i_windowHeight = height;
}

void SetResolution(int width, int height) {
    const bool isOwn = width <= 0 || height <= 0;
    i_chosenWidth = isOwn ? 0 : width;
    i_chosenHeight = isOwn ? 0 : height;
}

void BeginPicture() {
    SeeWindow();
    const bool isOwn = !i_chosenWidth || (i_chosenWidth == i_windowWidth && i_chosenHeight == i_windowHeight);
    if (isOwn) {
        m_picture.reset();
    } else if (!m_picture || m_picture->Width() != i_chosenWidth || m_picture->Height() != i_chosenHeight) {
        m_picture = std::make_unique<RenderTexture>("screen", i_chosenWidth, i_chosenHeight,
                                                    RenderTexture::Format{.b_hasDepth = true});
    }
    BindPicture();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void BindPicture() {
    if (m_picture) return m_picture->BeginDraw();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, i_windowWidth, i_windowHeight);
}

void FinishPicture() {
    if (m_picture) m_picture->CopyToWindow(i_windowWidth, i_windowHeight);
}

}  // namespace Screen
