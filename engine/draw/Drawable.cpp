/*
 * Turns the content of a drawable into world-space vertices and keeps what is derived from them:
 * bounds, texel density, largest quad and fingerprint. The colour and gamma setters only mark a
 * change; Refresh() notices such marks, movement and a new panel alpha, and then calls Fill().
 * This lets OnFill() write the quads, adds the colour effects and applies the world matrix. While
 * enabled, the drawable is in the list of DrawOrder, which must be marked as unsorted when its
 * order or panel changes. Every four vertices form a quad.
 */
#include "engine/draw/Drawable.h"

#include "engine/data/Binder.h"
#include "engine/draw/DrawOrder.h"
#include "engine/scene/SceneObject.h"

#include <tuple>

namespace {

uint32_t i_lastCreationNumber = 0;

Rect AreaOf(const std::vector<Vertex>& vertices) {
    if (vertices.empty()) return {};
    Vec2 low = vertices[0].v3_place, high = low;
    for (const Vertex& vertex : vertices) {
        low = {std::min(low.x, vertex.v3_place.x), std::min(low.y, vertex.v3_place.y)};
        high = {std::max(high.x, vertex.v3_place.x), std::max(high.y, vertex.v3_place.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// In world units squared.
float QuadArea(const Vertex* quad) {
    // The cross product of the two sides at the first corner, which also works for rotated quads.
    // The opposite corner is ignored, so the result is exact for parallelograms only.
    return Maths::Cross(quad[1].v3_place - quad[0].v3_place, quad[3].v3_place - quad[0].v3_place).Length();
}

// Returns the texels per world unit.
float DensityOf(const Vertex* quad, const TexturePtr& texture) {
    if (!texture) return 0;
    const Vec2 x = (quad[1].v2_uv - quad[0].v2_uv) * texture->Size();
    const Vec2 y = (quad[3].v2_uv - quad[0].v2_uv) * texture->Size();
    const float units = QuadArea(quad);
    // The root of the ratio of both areas: 200 x 200 texels on 2 x 2 units give sqrt(40000 / 4) =
    // 100. A quad without area gives 0 instead of a division by zero.
    return units > 0 ? std::sqrt(std::abs(x.x * y.y - x.y * y.x) / units) : 0;
}

}  // namespace

// Numbers increase, so among drawables of otherwise equal order the newer one is in front.
Drawable::Drawable() : i_creationNumber(++i_lastCreationNumber) {}

// Does nothing if OnDisable() has already removed it, because its list index is then negative.
Drawable::~Drawable() { DrawOrder::Remove(*this); }

void Drawable::OnEnable() {
    b_isChanged = true;
    DrawOrder::Add(*this);
}

void Drawable::OnDisable() { DrawOrder::Remove(*this); }

void Drawable::OnFieldsChanged() {
    // Any bound field may have changed, including the order, so both the content and the sorting
    // are renewed.
    MarkChanged();
    DrawOrder::MarkUnsorted();
}

void Drawable::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("order", i_order);
    binder.Field("colour", m_colour);
    binder.Field("blendColour", m_blend);
    binder.Field("gamma", f_gamma);
    binder.Field("isGlowing", b_isGlowing);
    binder.Field("holdsBelow", b_isVeil);
}

// --- appearance

void Drawable::SetOrder(int order) {
    if (i_order == order) return;
    i_order = order;
    // A drawable outside the list needs no mark, since adding it marks the list as unsorted
    // anyway.
    if (i_listIndex >= 0) DrawOrder::MarkUnsorted();
}

void Drawable::SetColour(const Colour& colour) {
    if (m_colour == colour) return;
    m_colour = colour;
    MarkChanged();
}

void Drawable::SetBlendColour(const Colour& colour) {
    if (m_blend == colour) return;
    m_blend = colour;
    MarkChanged();
}

void Drawable::SetGamma(float gamma) {
    if (f_gamma == gamma) return;
    f_gamma = gamma;
    MarkChanged();
}

void Drawable::SetAdditive(bool glowing) {
    if (b_isGlowing == glowing) return;
    b_isGlowing = glowing;
    MarkChanged();
}

void Drawable::SetObeysPanel(bool obeys) {
    if (b_obeysPanel == obeys) return;
    b_obeysPanel = obeys;
    MarkChanged();
}

void Drawable::SetSharedMaterial(MaterialPtr material) {
    m_material = std::move(material);
    b_ownsMaterial = false;
}

Material& Drawable::OwnMaterial() {
    if (!b_ownsMaterial) {
        // Copies a shared material on first access, so that changes don't affect its other users.
        // Further calls return the same copy until SetSharedMaterial() replaces it.
        m_material = m_material ? m_material->Copy() : std::make_shared<Material>("sprite");
        b_ownsMaterial = true;
    }
    return *m_material;
}

// --- position

PanelState& Drawable::Panel() {
    const uint32_t place = Object().TransformVersion();
    // The panel found last remains valid while neither the tree of panels nor the transform of
    // this object has a new version.
    if (i_panelTreeVersion == PanelState::TreeVersion() && i_panelTransformVersion == place) return *m_panel;
    // Only a moved object can have a new parent. WorldMatrix() makes its next move detectable.
    Object().WorldMatrix();
    PanelState& panel = PanelState::Of(Object());
    i_panelTreeVersion = PanelState::TreeVersion();
    i_panelTransformVersion = place;
    if (m_panel != &panel) {
        m_panel = &panel;
        MarkChanged();
        DrawOrder::MarkUnsorted();
    }
    return panel;
}

bool Drawable::IsInFrontOf(Drawable& other) {
    const PanelState &mine = Panel(), &theirs = other.Panel();
    // Compares the same values in the same sequence as DrawOrder::SortKey::Of(). Both must stay in
    // step, otherwise the answer would contradict the order of painting.
    return std::tuple(mine.SortingOrder(), mine.Depth(), i_order, i_creationNumber) >
           std::tuple(theirs.SortingOrder(), theirs.Depth(), other.i_order, other.i_creationNumber);
}

Rect Drawable::LocalBounds() {
    Refresh();
    if (!UsesWorldSpace()) return m_localBounds;
    const Rect& world = m_worldBounds;
    const Vec2 low = Object().PointToLocal({world.x, world.y});
    const Vec2 high = Object().PointToLocal({world.Right(), world.Top()});
    // In a mirrored object the converted corners swap sides, hence the minimum and the absolute
    // size.
    return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

Rect Drawable::WorldBounds() {
    Refresh();
    return m_worldBounds;
}

Rect Drawable::OpaquePart() const {
    if (m_geometry.IsEmpty()) return {};
    const Vertex* v = &m_geometry.Vertices()[static_cast<size_t>(m_largest.i_quad) * 4];
    const Vec3 low = v[0].v3_place, side = v[1].v3_place, high = v[2].v3_place;
    // The result is an upright rectangle, so the first side must be horizontal and the second
    // vertical. A rotated quad yields an empty one and hides nothing.
    const bool isUpright = std::abs(side.y - low.y) < 1e-4f && std::abs(side.x - high.x) < 1e-4f;
    const bool isOpaque =
        std::all_of(v, v + 4, [](const Vertex& corner) { return corner.i_colour >> 24 == 255 && !corner.i_glow; });
    if (!isUpright || !isOpaque) return {};
    const Rect part = OpaqueShare(v);
    if (IsGapless()) return part.width >= 1 && part.height >= 1 ? m_worldBounds : Rect{};
    const Vec2 size = high - low;
    // Converts fractions to world units: a share from 0.25 with width 0.5, on a quad from x = 10
    // with width 8, covers 12 to 16.
    const Rect area{low.x + part.x * size.x, low.y + part.y * size.y, part.width * size.x, part.height * size.y};
    return area.width > 0 && area.height > 0 ? area : Rect{};  // empty if mirrored: it then hides nothing
}

// Returns the opaque part of a quad as fractions of its size, from the first corner.
Rect Drawable::OpaqueShare(const Vertex* quad) const {
    constexpr Rect WHOLE_QUAD{0, 0, 1, 1};
    // A material that isn't plain decides alone, without a look at the texture.
    if (m_material && !m_material->IsPlain()) return m_material->IsOpaque() ? WHOLE_QUAD : Rect{};
    const Vec2 first = quad[0].v2_uv, side = quad[1].v2_uv, last = quad[2].v2_uv;
    // The texture can only be searched for an upright area, so a quad that shows it rotated counts
    // as not opaque.
    if (!m_geometry.GetTexture() || first.y != side.y || side.x != last.x) return {};
    return m_geometry.GetTexture()->OpaqueIn({first.x, first.y, last.x, last.y});
}

// --- quads

bool Drawable::Refresh() {
    const PanelState& panel = Panel();
    const uint32_t place = Object().TransformVersion();
    const bool hasMoved = i_place != place;
    if (!b_isChanged && !hasMoved && i_panelAlphaVersion == panel.AlphaVersion()) return false;
    i_place = place;
    i_panelAlphaVersion = panel.AlphaVersion();
    b_isChanged = false;  // before filling, which may mark it as changed again
    // DrawOrder::Prepare() counts this up, so it tells for how many pictures the object has
    // rested.
    if (hasMoved) i_restingFrames = 0;
    Fill();
    return true;
}

void Drawable::MeasureQuads() {
    f_texelsPerUnit = 0;
    m_largest = {};
    const std::vector<Vertex>& vertices = m_geometry.l_vertices;
    if (vertices.empty()) return;
    f_texelsPerUnit = DensityOf(&vertices[0], m_geometry.GetTexture());  // assumes that the other quads are similar
    for (size_t i = 0; i < vertices.size(); i += 4) {
        const float size = QuadArea(&vertices[i]);
        // During the loop f_side holds an area; the root is taken once at the end, as comparing
        // areas gives the same winner.
        if (size > m_largest.f_side) m_largest = {int(i / 4), size, 0};
    }
    m_largest.f_side = std::sqrt(m_largest.f_side);
    m_largest.f_texelsPerUnit =
        DensityOf(&vertices[static_cast<size_t>(m_largest.i_quad) * 4], m_geometry.GetTexture());
}

void Drawable::Fill() {
    const float alpha = FinalAlpha();
    b_isInvisible = alpha <= 0;
    m_geometry.Begin(m_colour, alpha);
    OnFill(m_geometry);

    std::vector<Vertex>& vertices = m_geometry.l_vertices;
    const uint32_t blend = m_blend.a > 0 ? PackColour(m_blend) : 0;
    // Gamma is stored as a fixed-point number in which GAMMA_ONE means 1; adding 0.5 rounds to the
    // nearest step. b_hasGamma checks the packed value, so a gamma that rounds to 1 counts as
    // none.
    const float gamma = std::clamp(f_gamma, 0.01f, 7.9f) * Vertex::GAMMA_ONE;
    const auto packedGamma = static_cast<uint16_t>(gamma + 0.5f);
    const uint16_t glow = b_isGlowing ? 65535 : 0;
    b_hasGamma = packedGamma != Vertex::GAMMA_ONE;
    for (Vertex& vertex : vertices) {
        vertex.i_blend = blend;
        vertex.i_gamma = packedGamma;
        // Written only if the whole drawable glows, so that glow set by OnFill() for single
        // vertices is kept otherwise.
        if (glow) vertex.i_glow = glow;
    }
    if (!UsesWorldSpace()) {
        // Must be measured before the loop below overwrites the local places with world places.
        // With world-space content this is skipped, and LocalBounds() converts the world bounds
        // instead.
        m_localBounds = AreaOf(vertices);
        const SceneObject::Matrix& matrix = Object().WorldMatrix();
        for (Vertex& vertex : vertices) {
            const Vec3 place = vertex.v3_place;
            vertex.v3_place = matrix.v3_x * place.x + matrix.v3_y * place.y + matrix.v3_z * place.z + matrix.v3_origin;
        }
    }
    // From here on the vertices are in world units, which MeasureQuads() needs for its sizes and
    // densities.
    m_worldBounds = AreaOf(vertices);
    MeasureQuads();
    m_contentFingerprint = {};
    // Covers the finished vertices, so movement, colour, gamma and glow all affect the
    // fingerprint.
    for (const Vertex& vertex : vertices) m_contentFingerprint.Add(vertex);
}
