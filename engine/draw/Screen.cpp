#include "engine/draw/Screen.h"

#include "engine/draw/Shaders.h"
#include "engine/draw/Texture.h"
#include "engine/platform/Window.h"

#include <epoxy/gl.h>

#include <array>

namespace Screen {
namespace {

int i_windowWidth = 720, i_windowHeight = 1280;
int i_chosenWidth = 0, i_chosenHeight = 0;  // 0: as the window
std::unique_ptr<RenderTexture> m_picture;

// Copies many parts with one draw call, because the software renderer has a high cost per call.
class PartsCopy {
public:
    void Draw(RenderTexture& picture, const std::vector<Rect>& parts);

private:
    static constexpr size_t AT_ONCE = 64;  // as in the shader

    std::unique_ptr<ShaderProgram> m_program;
    unsigned i_array = 0;  // empty vertex array: the shader computes the corners
};

constexpr const char* CORNERS = R"(#version 330 core
uniform vec4 parts[64];  // left, bottom, right, top; -1..1
void main() {
    vec4 part = parts[gl_InstanceID];
    gl_Position = vec4((gl_VertexID & 1) == 0 ? part.x : part.z, gl_VertexID < 2 ? part.y : part.w, 0.0, 1.0);
}
)";

constexpr const char* SAME_PIXEL = R"(#version 330 core
uniform sampler2D picture;
out vec4 result;
void main() { result = texelFetch(picture, ivec2(gl_FragCoord.xy), 0); }
)";

void PartsCopy::Draw(RenderTexture& picture, const std::vector<Rect>& parts) {
    if (!m_program) {
        m_program = std::make_unique<ShaderProgram>("copy", CORNERS, SAME_PIXEL);
        glGenVertexArrays(1, &i_array);
    }
    m_program->Use();
    glBindVertexArray(i_array);
    glDisable(GL_BLEND);
    picture.Bind(false);
    for (size_t begin = 0; begin < parts.size(); begin += AT_ONCE) {
        const size_t count = std::min(parts.size() - begin, AT_ONCE);
        std::array<Vec4, AT_ONCE> corners;
        for (size_t i = 0; i < count; ++i) {
            const Rect& part = parts[begin + i];
            const Vec2 size = picture.Size();
            corners[i] = {part.x / size.x * 2 - 1, part.y / size.y * 2 - 1, part.Right() / size.x * 2 - 1,
                          part.Top() / size.y * 2 - 1};
        }
        glUniform4fv(m_program->Find("parts"), int(count), &corners[0].x);
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, int(count));
    }
    glBindVertexArray(0);
}

std::unique_ptr<PartsCopy> m_copy;  // deleted with the window's graphics context
const bool b_isListening = (Window::OnClosing.Add(+[] { m_copy.reset(); }), true);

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

bool BeginPicture() {
    const Vec2 size{float(Width()), float(Height())};
    const bool isThere = m_picture && m_picture->IsLoaded() && m_picture->Size() == size;
    if (!m_picture || m_picture->Size() != size)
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
    if (!Window::KeepsContent() || m_picture->Size() != WindowSize()) {
        m_picture->CopyToWindow(i_windowWidth, i_windowHeight);
        return Window::AddChange({0, 0, float(i_windowWidth), float(i_windowHeight)});
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, i_windowWidth, i_windowHeight);
    if (!m_copy) m_copy = std::make_unique<PartsCopy>();
    m_copy->Draw(*m_picture, changed);
    for (const Rect& part : changed) Window::AddChange(part);
}

}  // namespace Screen
