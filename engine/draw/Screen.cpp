#include "engine/draw/Screen.h"

#include "engine/draw/Texture.h"
#include "engine/platform/Window.h"

#include <epoxy/gl.h>

namespace Screen {
namespace {

int i_windowWidth = 720, i_windowHeight = 1280;
int i_chosenWidth = 0, i_chosenHeight = 0;  // 0: as the window
std::unique_ptr<RenderTexture> m_picture;   // null: drawn directly into the window's framebuffer

void ReadWindowSize() {
    if (!Window::IsOpen() || Window::Width() <= 0 || Window::Height() <= 0) return;
    i_windowWidth = Window::Width();
    i_windowHeight = Window::Height();
}

}  // namespace

int Width() {
    ReadWindowSize();
    return i_chosenWidth ? i_chosenWidth : i_windowWidth;
}

int Height() {
    ReadWindowSize();
    return i_chosenHeight ? i_chosenHeight : i_windowHeight;
}

Vec2 WindowSize() {
    ReadWindowSize();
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

bool BeginPicture() {
    const Vec2 size{float(Width()), float(Height())};
    const bool isDirect = Window::KeepsFramebuffer() && size == WindowSize();
    const bool isThere = isDirect ? !m_picture : m_picture && m_picture->IsLoaded() && m_picture->Size() == size;
    if (isDirect)
        m_picture.reset();
    else if (!m_picture || m_picture->Size() != size)
        m_picture = std::make_unique<RenderTexture>("screen", int(size.x), int(size.y), RenderTexture::Format{});
    BindPicture();
    return isThere;
}

void BindPicture() {
    if (m_picture) return m_picture->BeginDraw();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, i_windowWidth, i_windowHeight);
}

void FinishPicture(const std::vector<Rect>& changed) {
    if (m_picture) {
        m_picture->CopyToWindow(i_windowWidth, i_windowHeight);
        return Window::AddChange({0, 0, float(i_windowWidth), float(i_windowHeight)});
    }
    for (const Rect& part : changed) Window::AddChange(part);
}

}  // namespace Screen
