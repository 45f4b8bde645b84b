/*
 * Draws a ribbon along the recent path of a moving object. In a late frame, expired points are
 * removed first; then the newest point follows the object and is fixed once it is far enough from
 * the one before. OnFill measures the way from the newest point back to the oldest, and AddRibbon
 * needs these distances for width, colour and texture. Points are kept in the coordinates of
 * m_space and converted to world coordinates only while the quads are built.
 */
#include "engine/draw/Trail.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Trail);

namespace {

// White with transparent edges, because the edges of the geometry itself would be jagged.
const TexturePtr& SoftRibbon() {
    static const TexturePtr ribbon = [] {
        constexpr int ROWS = 16;
        Image image(1, ROWS);
        std::fill_n(image.Pixels(), ROWS * 4, uint8_t{255});
        // Interpolation lets each edge fade over about one row, a sixteenth of the ribbon's width.
        // One column suffices, as the picture doesn't vary along the ribbon.
        image.At(0, 0)[3] = image.At(0, ROWS - 1)[3] = 0;
        return Texture::FromImage("soft ribbon", std::move(image), {.b_hasMips = false});
    }();
    return ribbon;
}

}  // namespace

void Trail::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("seconds", f_seconds);
    binder.Field("leastDistance", f_minDistance);
    binder.Field("widthMultiplier", f_widthMultiplier);
    binder.Field("width", m_width);
    binder.Field("gradient", m_gradient);
    binder.Field("textureMode", m_textureMode);
    binder.Field("isEmitting", b_isEmitting);
    binder.Field("tileLength", f_tileLength);
    binder.Field("space", m_space);
    binder.Field("up", v3_up);
    binder.Field("sprite", s_sprite);
}

void Trail::OnFieldsChanged() {
    Drawable::OnFieldsChanged();
    m_sprite = Atlas::FindSprite(s_sprite);
    if (!s_sprite.empty()) Ensure(m_sprite, "draw: sprite '{}' of '{}' not found", s_sprite, Object().Path());
}

void Trail::SetTexture(TexturePtr texture) {
    m_texture = std::move(texture);
    MarkChanged();
}

void Trail::SetSprite(const Sprite* sprite) {
    m_sprite = sprite;
    // OnFieldsChanged finds the sprite by this name, so it must change together with the pointer;
    // otherwise the next change of fields would bring the old sprite back.
    s_sprite = sprite ? sprite->m_atlas->Name() + "/" + sprite->s_name : "";
    MarkChanged();
}

float Trail::StartWidth() const { return m_width.At(0) * f_widthMultiplier; }
float Trail::EndWidth() const { return m_width.At(m_width.Duration()) * f_widthMultiplier; }

void Trail::SetStartWidth(float width) {
    if (m_width.l_keys.empty()) m_width = Curve::Constant(0);
    // The key holds the width without the multiplier: width 3 with multiplier 2 is stored as 1.5.
    // With a multiplier of 0, the ribbon has no width anyway, and 0 avoids the division.
    m_width.l_keys.front().f_value = f_widthMultiplier != 0 ? width / f_widthMultiplier : 0;
    MarkChanged();
}

void Trail::SetEndWidth(float width) {
    if (m_width.l_keys.empty()) m_width = Curve::Constant(0);
    // A single key would set both ends, so a second one is added to leave the start as it is.
    if (m_width.l_keys.size() == 1) m_width.l_keys.push_back({1, 0, 0, 0});
    m_width.l_keys.back().f_value = f_widthMultiplier != 0 ? width / f_widthMultiplier : 0;
    MarkChanged();
}

void Trail::OnEnable() {
    Drawable::OnEnable();
    l_points.reserve(32);  // enough for most trails, to avoid later allocations
    Clear();
}

void Trail::Clear() {
    l_points.clear();
    MarkChanged();
}

void Trail::OnLateFrame() {
    const double now = Clock::GameTime();
    const bool wasSeen = l_points.size() > 1;
    // The oldest point stays until the next one has also expired: the end of the trail moves from one to the other.
    while (l_points.size() > 1 && now - l_points[1].d_born >= f_seconds) l_points.erase(l_points.begin());
    // A lone point makes no ribbon. Clearing it lets Follow start anew at the object's present
    // place.
    if (l_points.size() == 1) l_points.clear();
    const Vec3 place = Object().Position();
    if (b_isEmitting) Follow(m_space ? m_space->PointToLocal(place) : place, now);
    // When the last points have just expired, wasSeen still reports a change, so that the old
    // ribbon disappears.
    if (wasSeen || l_points.size() > 1) MarkChanged();
}

// Keeps at least two points, a fixed one and the head. With a minimum distance of 0.1 and moves of
// 0.06, the head goes to 0.06, then to 0.12, where it becomes fixed and a copy of it is the new
// head.
void Trail::Follow(Vec3 place, double now) {
    if (l_points.empty()) l_points.assign(2, {place, now});
    Point& head = l_points.back();
    Point& before = l_points[l_points.size() - 2];
    if (head.v3_place != place) {
        head = {place, now};
        if ((place - before.v3_place).Length() >= f_minDistance) l_points.push_back(head);
    } else if (l_points.size() == 2 && before.v3_place == place) {
        before.d_born = head.d_born = now;  // no movement: the trail starts at the next move
    }
}

void Trail::OnFill(Geometry& geometry) {
    if (l_points.size() < 2) return;
    float length = 0;
    l_points.back().f_distance = 0;
    for (size_t i = l_points.size() - 1; i-- > 0;) {
        length += (l_points[i].v3_place - l_points[i + 1].v3_place).Length();
        l_points[i].f_distance = length;
    }
    // If all points coincide, there is nothing to draw, and AddRibbon would divide by zero.
    if (length <= 0) return;
    if (m_sprite)
        geometry.SetTexture(m_sprite->m_atlas->GetTexture());
    else
        geometry.SetTexture(m_texture ? m_texture : SoftRibbon());
    AddRibbon(geometry, length);
}

// Returns the direction of the ribbon's width in world coordinates.
Vec3 Trail::SideOf(Vec3 along) const {
    if (v3_up != Vec3{}) return Maths::Cross(Object().VectorToWorld(v3_up), along).Normalised();
    const Vec2 flat = Vec2(along).Normalised();
    return {-flat.y, flat.x};
}

void Trail::AddRibbon(Geometry& geometry, float length) const {
    const UvRect uv = m_sprite ? m_sprite->Uv() : UvRect{};
    const double now = Clock::GameTime();

    struct Edge {
        Vec3 v3_left, v3_right;
        float u = 0;
        Colour m_colour;
    };
    const auto edge = [&](size_t i) {
        const Point& point = l_points[i];
        Vec3 place = point.v3_place;
        float way = point.f_distance;
        if (i == 0) {  // partly expired: move it towards the next point
            const double next = l_points[1].d_born;
            const double gone = now - f_seconds - point.d_born;
            // With f_seconds = 0.5, births at 1.0 and 1.2 and the time 1.6, 0.1 of 0.2 seconds are
            // gone: the end lies halfway. Equal births would divide by zero.
            const float part = next > point.d_born ? Maths::Clamp01(float(gone / (next - point.d_born))) : 0;
            place = Maths::LerpUnclamped(place, l_points[1].v3_place, part);
            way += (l_points[1].f_distance - way) * part;
        }
        // The direction is taken across both neighbours, so the two quads that meet at a bend
        // share one edge. At the ends, the point itself replaces the missing neighbour.
        const Vec3 before = l_points[i > 0 ? i - 1 : 0].v3_place;
        const Vec3 after = l_points[std::min(i + 1, l_points.size() - 1)].v3_place;
        const float t = way / length;
        const Vec3 side = SideOf(m_space ? m_space->VectorToWorld(after - before) : after - before) *
                          (m_width.At(t) * f_widthMultiplier / 2);
        if (m_space) place = m_space->PointToWorld(place);
        const float u = m_textureMode == TextureMode::Tile ? way / std::max(f_tileLength, 0.0001f) : t;
        return Edge{place + side, place - side, uv.f_left + (uv.f_right - uv.f_left) * u,
                    m_gradient.At(t) * geometry.TintColour()};
    };
    Edge last = edge(0);
    for (size_t i = 1; i < l_points.size(); ++i) {
        const Edge next = edge(i);
        geometry.AddQuad(Geometry::Corners{last.v3_right, next.v3_right, next.v3_left, last.v3_left},
                         Geometry::Uvs{Vec2{last.u, uv.f_bottom}, Vec2{next.u, uv.f_bottom}, Vec2{next.u, uv.f_top},
                                       Vec2{last.u, uv.f_top}},
                         {last.m_colour, next.m_colour, next.m_colour, last.m_colour});
        last = next;
    }
}
