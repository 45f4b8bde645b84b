#include "engine/platform/DebugGuiPicture.h"

#ifdef BUILD_DEVELOPMENT

#include "engine/draw/Shaders.h"
#include "engine/platform/Window.h"

#include <epoxy/gl.h>
#include <imgui.h>

namespace DebugGuiPicture {
namespace {

constexpr const char* VERTEX_SHADER = R"(#version 140
#extension GL_ARB_explicit_attrib_location : require
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 uvOfCorner;
layout(location = 2) in vec4 colourOfCorner;
uniform vec2 size;
out vec2 uv;
out vec4 colour;
void main() {
    uv = uvOfCorner;
    colour = colourOfCorner;
    gl_Position = vec4(place.x / size.x * 2.0 - 1.0, 1.0 - place.y / size.y * 2.0, 0.0, 1.0);
}
)";
constexpr const char* FRAGMENT_SHADER = R"(#version 140
in vec2 uv;
in vec4 colour;
uniform sampler2D picture;
out vec4 result;
void main() { result = colour * texture(picture, uv); }
)";

std::unique_ptr<ShaderProgram> m_program;
GLuint i_vertexArray = 0, i_vertexBuffer = 0, i_indexBuffer = 0, i_fontTexture = 0;

void SetVertexAttribute(GLuint place, GLint count, GLenum type, GLboolean isNormalised, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isNormalised, sizeof(ImDrawVert), reinterpret_cast<const void*>(offset));
}

void Prepare() {
    m_program = std::make_unique<ShaderProgram>("developers' panels", VERTEX_SHADER, FRAGMENT_SHADER);
    glGenVertexArrays(1, &i_vertexArray);
    glGenBuffers(1, &i_vertexBuffer);
    glGenBuffers(1, &i_indexBuffer);
    glBindVertexArray(i_vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, i_vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, i_indexBuffer);
    SetVertexAttribute(0, 2, GL_FLOAT, GL_FALSE, offsetof(ImDrawVert, pos));
    SetVertexAttribute(1, 2, GL_FLOAT, GL_FALSE, offsetof(ImDrawVert, uv));
    SetVertexAttribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(ImDrawVert, col));
}

void PrepareFont() {
    unsigned char* pixels = nullptr;
    int width = 0, height = 0;
    ImGui::GetIO().Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
    glGenTextures(1, &i_fontTexture);
    glBindTexture(GL_TEXTURE_2D, i_fontTexture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

void DrawList(const ImDrawList& list, Vec2 pixelsPerUnit) {
    glBufferData(GL_ARRAY_BUFFER, list.VtxBuffer.size_in_bytes(), list.VtxBuffer.Data, GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, list.IdxBuffer.size_in_bytes(), list.IdxBuffer.Data, GL_STREAM_DRAW);
    for (const ImDrawCmd& command : list.CmdBuffer) {
        const ImVec4& clip = command.ClipRect;
        const Vec2 from = Vec2{clip.x, clip.y} * pixelsPerUnit, to = Vec2{clip.z, clip.w} * pixelsPerUnit;
        if (to.x <= from.x || to.y <= from.y) continue;
        glScissor(int(from.x), Window::Height() - int(to.y), int(to.x - from.x), int(to.y - from.y));
        const auto* first = reinterpret_cast<const void*>(command.IdxOffset * sizeof(ImDrawIdx));
        glDrawElements(GL_TRIANGLES, int(command.ElemCount), GL_UNSIGNED_SHORT, first);
    }
}

void Release() {
    InvalidateFont();
    m_program.reset();
    if (!i_vertexArray) return;
    glDeleteVertexArrays(1, &i_vertexArray);
    glDeleteBuffers(1, &i_vertexBuffer);
    glDeleteBuffers(1, &i_indexBuffer);
    i_vertexArray = 0;
}

const bool b_isListening = (Window::OnClosing.Add(&Release), true);

}  // namespace

void InvalidateFont() {
    if (i_fontTexture) glDeleteTextures(1, &i_fontTexture);
    i_fontTexture = 0;
}

void Draw(const ImDrawData& panels) {
    static_assert(sizeof(ImDrawIdx) == sizeof(GLushort));
    if (!i_vertexArray) Prepare();
    glActiveTexture(GL_TEXTURE0);
    if (!i_fontTexture) PrepareFont();

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, Window::Width(), Window::Height());
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_SCISSOR_TEST);
    m_program->Use();
    glUniform2f(m_program->Find("size"), panels.DisplaySize.x, panels.DisplaySize.y);
    glUniform1i(m_program->Find("picture"), 0);
    glBindTexture(GL_TEXTURE_2D, i_fontTexture);
    glBindVertexArray(i_vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, i_vertexBuffer);
    const Vec2 pixelsPerUnit{float(Window::Width()) / panels.DisplaySize.x,
                             float(Window::Height()) / panels.DisplaySize.y};
    for (int i = 0; i < panels.CmdListsCount; ++i) DrawList(*panels.CmdLists[i], pixelsPerUnit);
    glBindVertexArray(0);
    glDisable(GL_SCISSOR_TEST);
}

}  // namespace DebugGuiPicture

#endif
