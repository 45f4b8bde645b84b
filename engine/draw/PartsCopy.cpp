#include "engine/draw/PartsCopy.h"

#include "engine/draw/Shaders.h"
#include "engine/draw/Texture.h"
#include "engine/platform/Window.h"

#include <epoxy/gl.h>

namespace {

constexpr size_t PARTS_AT_ONCE = 64;  // as in the shader

constexpr const char* PART_VERTEX_SHADER = R"(#version 140
uniform vec4 parts[64];  // left, bottom, right, top; -1..1
void main() {
    vec4 part = parts[gl_InstanceID];
    gl_Position = vec4((gl_VertexID & 1) == 0 ? part.x : part.z, gl_VertexID < 2 ? part.y : part.w, 0.0, 1.0);
}
)";

constexpr const char* COPY_FRAGMENT_SHADER = R"(#version 140
uniform sampler2D picture;
out vec4 result;
void main() { result = texelFetch(picture, ivec2(gl_FragCoord.xy), 0); }
)";

std::unique_ptr<ShaderProgram> m_copyProgram;  // deleted with the window's graphics context
unsigned i_emptyVertexArray = 0;               // the shader computes the corners

const bool b_releasesCopy = (Window::OnClosing.Add(+[] { m_copyProgram.reset(); }), true);

}  // namespace

void PartsCopy::Draw(RenderTexture& picture, const std::vector<Rect>& parts) {
    if (!m_copyProgram) {
        m_copyProgram = std::make_unique<ShaderProgram>("copy", PART_VERTEX_SHADER, COPY_FRAGMENT_SHADER);
        glGenVertexArrays(1, &i_emptyVertexArray);
    }
    m_copyProgram->Use();
    glBindVertexArray(i_emptyVertexArray);
    glDisable(GL_BLEND);
    picture.Bind(false);
    for (size_t begin = 0; begin < parts.size(); begin += PARTS_AT_ONCE) {
        const size_t count = std::min(parts.size() - begin, PARTS_AT_ONCE);
        std::array<Vec4, PARTS_AT_ONCE> corners;
        for (size_t i = 0; i < count; ++i) {
            const Rect& part = parts[begin + i];
            const Vec2 size = picture.Size();
            corners[i] = {part.x / size.x * 2 - 1, part.y / size.y * 2 - 1, part.Right() / size.x * 2 - 1,
                          part.Top() / size.y * 2 - 1};
        }
        glUniform4fv(m_copyProgram->Find("parts"), int(count), &corners[0].x);
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, int(count));
    }
    glBindVertexArray(0);
}
