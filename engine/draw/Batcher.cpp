/*
 * Turns the quads of many items into few draw calls without changing their order. Add copies
 * vertices into one shared list and either extends the last batch or starts a new one. Draw
 * uploads that list once, issues the batches in sequence and then empties all lists, so items must
 * be added again for each picture. Textures, materials and panels are kept as plain pointers, so
 * they must live until Draw returns.
 */
#include "engine/draw/Batcher.h"

#include "engine/draw/Shaders.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"

#include <epoxy/gl.h>

#include <cstddef>

namespace {

// Four vertices per quad: 16384 quads use the indices 0 to 65535, the whole range of uint16_t.
constexpr int MAX_QUADS = 16384;  // limit of 16-bit indices

// Describes one field of Vertex for the vertex array and array buffer that are bound at the time
// of the call. The offset is in bytes from the start of that buffer, although OpenGL takes it as a
// pointer.
void SetVertexAttribute(unsigned place, int count, GLenum type, bool isNormalised, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isNormalised, sizeof(Vertex), reinterpret_cast<const void*>(offset));
}

}  // namespace

// --- clipping areas

ClipTransform ClipTransform::Of(const PanelState& panel) {
    const ClipArea& clip = panel.Clip();
    const SceneObject::Matrix& matrix = panel.Object()->WorldMatrix();
    // Half of the area in world coordinates: its two axes and its centre.
    const float angle = clip.f_angle * Maths::RADIANS_PER_DEGREE;
    const Vec2 right{std::cos(angle), std::sin(angle)}, up{-right.y, right.x};
    const auto turn = [&](Vec2 v) -> Vec2 { return matrix.v3_x * v.x + matrix.v3_y * v.y; };
    // The minimum keeps an empty area invertible: at scale 1, two sizes of 0 give halves of
    // 0.00005 and a product of 2.5e-9, still above the limit of 1e-12 below.
    const Vec2 half{std::max(clip.v2_size.x, 0.0001f) / 2, std::max(clip.v2_size.y, 0.0001f) / 2};
    const Vec2 x = turn(right * half.x), y = turn(up * half.y);
    const Vec2 middle = turn(clip.v2_centre) + Vec2(matrix.v3_origin);

    // Determinant of the two half axes, used to invert them. Example: half axes (2, 0) and (0, 1)
    // around (5, 0) give 2, so v3_x becomes (0.5, 0, -2.5), which maps x = 7 to 1 and x = 3 to -1.
    const float area = x.x * y.y - x.y * y.x;
    const float inverse = std::abs(area) > 1e-12f ? 1 / area : 0;  // zero area: clips everything
    ClipTransform plane;
    plane.m_panel = &panel;
    plane.v3_x = {y.y * inverse, -y.x * inverse, (y.x * middle.y - y.y * middle.x) * inverse};
    plane.v3_y = {-x.y * inverse, x.x * inverse, (x.y * middle.x - x.x * middle.y) * inverse};
    // The other factors are 0 here, so every position maps to 2, which Test reports as Outside.
    if (inverse == 0) plane.v3_x.z = plane.v3_y.z = 2;
    constexpr float HARD_EDGE_SHARPNESS = 1000;
    // Says how many times the soft edge fits into half of the area. Half a width of 100 with a
    // softness of 20 gives 5, so the fade takes the outer fifth, from 0.8 to 1.
    plane.v2_sharpness = {clip.v2_softness.x > 0 ? half.x / clip.v2_softness.x : HARD_EDGE_SHARPNESS,
                          clip.v2_softness.y > 0 ? half.y / clip.v2_softness.y : HARD_EDGE_SHARPNESS};
    return plane;
}

// Compares the bounding box of the transformed corners with the area. If the two are rotated
// against each other, the box is larger than the rectangle, so the result may be Cut for something
// outside, which costs time but doesn't change the picture.
ClipTransform::Side ClipTransform::Test(const Rect& world) const {
    const Vec2 corners[4] = {
        {world.x, world.y}, {world.Right(), world.y}, {world.Right(), world.Top()}, {world.x, world.Top()}};
    Vec2 low{1e30f, 1e30f}, high{-1e30f, -1e30f};
    for (const Vec2 corner : corners) {
        const Vec2 p{v3_x.x * corner.x + v3_x.y * corner.y + v3_x.z, v3_y.x * corner.x + v3_y.y * corner.y + v3_y.z};
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    if (low.x >= 1 || low.y >= 1 || high.x <= -1 || high.y <= -1) return Side::Outside;
    // If the softness exceeds half of the size, the sharpness is below 1 and the limit negative,
    // so nothing counts as inside.
    const Vec2 full{1 - 1 / v2_sharpness.x, 1 - 1 / v2_sharpness.y};  // limit of the fade
    const bool isInside = low.x >= -full.x && low.y >= -full.y && high.x <= full.x && high.y <= full.y;
    // A clip picture can hide any pixel, even in the middle, so such a panel never yields Inside.
    return isInside && !m_panel->Clip().m_texture ? Side::Inside : Side::Cut;
}

// --- batches

// Only items with identical settings share a batch, so that an item's appearance doesn't depend on its neighbours.
bool Batcher::Joins(const Batch& batch, const Item& item) const {
    if (batch.m_texture != item.m_geometry->GetTexture().get() || batch.m_material != item.m_material) return false;
    if (item.b_hasGamma != batch.b_hasGamma || item.b_isMinified != batch.b_isMinified) return false;
    // A clipped batch compares only the panel. It also accepts an item of that panel without
    // m_clip, which lies entirely inside the area and so looks the same when clipped.
    if (batch.i_clip < 0) return !item.m_clip;
    return l_clips[static_cast<size_t>(batch.i_clip)].m_panel == item.m_panel;
}

void Batcher::Add(const Item& item) {
    const int count = item.m_geometry->QuadCount();
    if (!count || !item.m_geometry->GetTexture()) return;
    // Splitting pays only if the item is minified, because only then does the unscaled quad need
    // other sampling. With 9 quads and index 4, the ranges are 0 to 4, 4 to 5 and 5 to 9, ends
    // excluded. The index must be below the quad count.
    if (item.i_unscaledQuad < 0 || !item.b_isMinified) return AddQuads(item, 0, count);
    Item plain = item;
    plain.b_isMinified = false;
    AddQuads(item, 0, item.i_unscaledQuad);
    AddQuads(plain, item.i_unscaledQuad, item.i_unscaledQuad + 1);
    AddQuads(item, item.i_unscaledQuad + 1, count);
}

void Batcher::AddQuads(const Item& item, int begin, int end) {
    // Happens if the unscaled quad is the first or last one.
    if (begin == end) return;
    if (l_batches.empty() || !Joins(l_batches.back(), item)) {
        // The transform is copied, so the caller's may go after Add. Successive batches of one
        // panel share an entry, and batches store its index because the list may move when it
        // grows.
        if (item.m_clip && (l_clips.empty() || l_clips.back().m_panel != item.m_panel)) l_clips.push_back(*item.m_clip);
        l_batches.push_back({item.m_geometry->GetTexture().get(), item.m_material,
                             item.m_clip ? int(l_clips.size()) - 1 : -1, item.b_hasGamma, item.b_isMinified,
                             QuadCount(), 0, l_items.size(), item.m_pixels});
    }
    // Must come before the vertices are inserted: QuadCount() is derived from them and still gives
    // the index of this item's first quad.
    l_items.push_back({QuadCount(), QuadCount() + end - begin, item.m_pixels});
    l_batches.back().i_count += end - begin;
    l_batches.back().m_pixels = l_batches.back().m_pixels.Union(item.m_pixels);

    const size_t first = l_vertices.size();
    const auto quads = item.m_geometry->Vertices().begin();
    l_vertices.insert(l_vertices.end(), quads + begin * 4, quads + end * 4);
    // The shift changes only the copied vertices, so the geometry can be reused with another
    // offset.
    if (item.v2_offset == Vec2{}) return;
    for (size_t i = first; i < l_vertices.size(); ++i) l_vertices[i].v3_place += item.v2_offset;
}

void Batcher::Draw(const Camera::Matrix& toClip, const Parts* parts) {
    if (l_batches.empty()) return;
    if (!i_vertexArray) MakeBuffers();
    glBindVertexArray(i_vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, i_vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(l_vertices.size() * sizeof(Vertex)), l_vertices.data(),
                 GL_STREAM_DRAW);
    // Premultiplied alpha: normal and additive blending use the same formula.
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // The order of the quads alone decides what is in front, and mirrored quads with reversed
    // winding must stay visible.
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    for (size_t i = 0; i < l_batches.size(); ++i) DrawBatch(i, toClip, parts);
    // DrawBatch turns this on when it gets parts; left on, it would crop whatever is drawn next.
    glDisable(GL_SCISSOR_TEST);
    // Needs the vertex array and the uploaded vertices, so it runs before they are unbound.
    if (i_warmedPrograms <= Shaders::ClipPicture) WarmUp();
    glBindVertexArray(0);

    // Clearing keeps the capacity for the next picture; ReleaseUnused gives it back.
    l_vertices.clear();
    l_batches.clear();
    l_items.clear();
    l_clips.clear();
}

void Batcher::DrawBatch(size_t index, const Camera::Matrix& toClip, const Parts* parts) {
    const Batch& batch = l_batches[index];
    const ClipTransform* clip = batch.i_clip < 0 ? nullptr : &l_clips[static_cast<size_t>(batch.i_clip)];
    const TexturePtr* clipPicture =
        clip && clip->m_panel->Clip().m_texture ? &clip->m_panel->Clip().m_texture : nullptr;
    int features = batch.b_hasGamma ? Shaders::Gamma : 0;
    if (clip) features |= clipPicture ? Shaders::ClipPicture : Shaders::Clip;

    // First, because the texture's upload binds it.
    batch.m_texture->Handle();
    const unsigned clipHandle = clipPicture ? (*clipPicture)->Handle() : 0;
    ShaderProgram& program = Shaders::Get(batch.m_material, features);
    program.Use();
    glUniformMatrix4fv(program.i_toClip, 1, GL_FALSE, toClip.data());
    if (clip) {
        glUniform3f(program.i_clipX, clip->v3_x.x, clip->v3_x.y, clip->v3_x.z);
        glUniform3f(program.i_clipY, clip->v3_y.x, clip->v3_y.y, clip->v3_y.z);
        glUniform2f(program.i_clipSharpness, clip->v2_sharpness.x, clip->v2_sharpness.y);
    }
    if (clipHandle) {
        // The clip picture uses unit 1. Unit 0 must be active again before the batch's own texture
        // is bound.
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, clipHandle);
        glActiveTexture(GL_TEXTURE0);
    }
    if (batch.m_material) Shaders::Apply(*batch.m_material, program);
    batch.m_texture->Bind(batch.b_isMinified);

    if (!parts) return DrawQuads(batch.i_first, batch.i_first + batch.i_count);
    // A batch's items end where those of the next batch begin.
    const size_t itemsEnd = index + 1 < l_batches.size() ? l_batches[index + 1].i_firstItem : l_items.size();
    glEnable(GL_SCISSOR_TEST);
    // Each part is drawn separately, so parts mustn't overlap: translucent quads would be blended
    // twice in the shared area.
    for (const Rect& part : *parts) {
        if (part.Overlaps(batch.m_pixels)) DrawPart(batch, itemsEnd, part);
    }
}

// One call from the first item inside the part to the last one.
void Batcher::DrawPart(const Batch& batch, size_t itemsEnd, const Rect& part) {
    // Narrows the range from both ends. If only items 3 and 7 of ten touch the part, items 3 to 7
    // are drawn, and the scissor rectangle cuts off those between.
    size_t first = batch.i_firstItem, end = itemsEnd;
    while (first < end && !part.Overlaps(l_items[first].m_pixels)) ++first;
    while (end > first && !part.Overlaps(l_items[end - 1].m_pixels)) --end;
    if (first == end) return;
    glScissor(int(part.x), int(part.y), int(part.width), int(part.height));
    DrawQuads(l_items[first].i_first, l_items[end - 1].i_end);
}

// The indices cover only MAX_QUADS quads, so longer ranges are split and the base vertex moves
// each call forward. 20000 quads from 0 become 16384 with base 0 and 3616 with base 65536.
void Batcher::DrawQuads(int begin, int end) {
    for (; begin < end; begin += MAX_QUADS) {
        const int count = std::min(end - begin, MAX_QUADS);
        glDrawElementsBaseVertex(GL_TRIANGLES, count * 6, GL_UNSIGNED_SHORT, nullptr, begin * 4);
    }
}

// The first use of a shader program takes longer than a frame. To avoid a delay during the game, one program per
// picture is used in advance, without drawing anything.
void Batcher::WarmUp() {
    // The counter itself is the set of feature bits to prepare.
    const ShaderProgram& program = Shaders::Get(nullptr, i_warmedPrograms++);
    program.Use();
    glActiveTexture(GL_TEXTURE1);
    Texture::White()->Bind(false);
    glActiveTexture(GL_TEXTURE0);
    // Collapses all corners into one point, so the triangles cover no pixels although the program
    // runs. Draw returns early without batches, so the buffer holds at least the one quad used
    // here.
    constexpr Camera::Matrix ZERO_MATRIX{};
    glUniformMatrix4fv(program.i_toClip, 1, GL_FALSE, ZERO_MATRIX.data());
    glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr);
}

void Batcher::MakeBuffers() {
    glGenVertexArrays(1, &i_vertexArray);
    glGenBuffers(1, &i_vertexBuffer);
    glGenBuffers(1, &i_indexBuffer);
    // Bound first, because the vertex array records the attribute pointers and the index buffer.
    // Draw then needs to bind only this object to restore them.
    glBindVertexArray(i_vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, i_vertexBuffer);
    SetVertexAttribute(0, 3, GL_FLOAT, false, offsetof(Vertex, v3_place));
    SetVertexAttribute(1, 2, GL_FLOAT, false, offsetof(Vertex, v2_uv));
    SetVertexAttribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, i_colour));
    SetVertexAttribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, i_blend));
    SetVertexAttribute(4, 2, GL_UNSIGNED_SHORT, false, offsetof(Vertex, i_gamma));

    std::vector<uint16_t> indices;
    indices.reserve(MAX_QUADS * 6);
    for (int quad = 0; quad < MAX_QUADS; ++quad) {
        // The corners must run around the quad. Quad 1 gets the indices 4, 5, 6 and 4, 6, 7.
        for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<uint16_t>(quad * 4 + corner));
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, i_indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint16_t)), indices.data(),
                 GL_STATIC_DRAW);
}

void Batcher::ReleaseUnused() {
    l_vertices.shrink_to_fit();
    l_batches.shrink_to_fit();
    l_items.shrink_to_fit();
    l_clips.shrink_to_fit();
}

void Batcher::Shutdown() {
    // Without a window there is no context to delete from, so the names are only forgotten. Zero
    // makes the next Draw create new buffers, and the programs are warmed up again.
    if (i_vertexArray && Window::IsOpen()) {
        glDeleteVertexArrays(1, &i_vertexArray);
        glDeleteBuffers(1, &i_vertexBuffer);
        glDeleteBuffers(1, &i_indexBuffer);
    }
    i_vertexArray = i_vertexBuffer = i_indexBuffer = 0;
    i_warmedPrograms = 0;
}
