/*
 * Turns solids into triangles that carry a paint, a pane number and a layer. Balls, domes, cones
 * and cylinders pass through Lathe, boxes, prisms, beams and plates through Loft, and both end in
 * Add or AddSmooth, where the current frame is applied and the triangle is stored. The pane number
 * is shared state: Loft and Lathe raise it, while Add, Quad and Polygon use whatever number is
 * current, so the order of calls decides which triangles belong together.
 */
#include <algorithm>

#include "tools/art/kit/Model.h"
#include "tools/art/kit/Outlines.h"

// Frames nest: the new one is taken relative to the current one, which comes back once build
// returns.
void Model::Within(const Frame& frame, const std::function<void()>& build) {
    const Frame outer = m_frame;
    m_frame = frame.Within(outer);
    build();
    m_frame = outer;
}

// In the wall's frame x runs along the wall, y points into it and z points up. Whatever sticks out
// has a negative y: a front 0.15 before the wall lies at y = -0.15.
void Model::OnWall(const Wall& wall, const std::function<void()>& build) {
    Within({wall.start, wall.Along(), wall.Outward() * -1, {0, 0, 1}}, build);
}

void Model::Add(Vec3 a, Vec3 b, Vec3 c, Paint paint) {
    const Vec3 normal = Unit(Cross(b - a, c - a));
    AddSmooth({a, b, c}, {normal, normal, normal}, paint);
}

void Model::AddSmooth(const Vec3 (&corners)[3], const Vec3 (&normals)[3], Paint paint) {
    const auto point = [&](int i) { return m_frame.TransformPoint(corners[i]); };
    // A frame may scale, and ProfileNormal hands over sums of two normals, so the length is
    // brought back to 1 here.
    const auto normal = [&](int i) { return Unit(m_frame.TransformDirection(normals[i])); };
    // The layer grows whenever the paint differs from that of the triangle before: paints A, A, B,
    // A get layers 0, 0, 1, 2.
    int layer = 0;
    if (!m_triangles.empty()) layer = m_triangles.back().layer + (m_triangles.back().paint != paint);
    m_triangles.push_back({point(0), point(1), point(2), normal(0), normal(1), normal(2), paint, m_pane, layer});
}

void Model::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Paint paint) {
    Add(a, b, c, paint);
    Add(a, c, d, paint);
}

// A fan from the first corner, which fits convex rings; Prism and Plate use Triangulate instead.
// Fewer than three points add nothing.
void Model::Polygon(const std::vector<Vec3>& ring, Paint paint) {
    for (size_t i = 1; i + 1 < ring.size(); i++) Add(ring[0], ring[i], ring[i + 1], paint);
}

// Joins point i of one ring to point i of the other, so both need equally many points in the same
// order. The sides face outward when the rings run counter-clockwise as seen from the `to` end.
void Model::Loft(const std::vector<Vec3>& from, const std::vector<Vec3>& to, Paint paint, bool closeFrom,
                 bool closeTo) {
    m_pane++;
    for (size_t i = 0; i < from.size(); i++) {
        const size_t next = (i + 1) % from.size();
        Quad(from[i], from[next], to[next], to[i], paint);
    }
    if (closeFrom) Polygon(from, paint);
    if (closeTo) Polygon(to, paint);
}

Block Model::Box(const Block& block, Paint paint, float chamfer) {
    // Limited to 45% of the smallest side, so that the cut corners of the body do not meet: a box
    // of 1 x 2 x 0.2 with a chamfer of 0.3 gets 0.09.
    const float c = std::min(chamfer, 0.45f * std::min({block.width, block.depth, block.height}));
    const auto ring = [&](float inset, float z) {
        const float x0 = block.x + inset, x1 = block.x + block.width - inset;
        const float y0 = block.y + inset, y1 = block.y + block.depth - inset;
        return std::vector<Vec3>{{x0 + c, y0, z}, {x1 - c, y0, z}, {x1, y0 + c, z}, {x1, y1 - c, z},
                                 {x1 - c, y1, z}, {x0 + c, y1, z}, {x0, y1 - c, z}, {x0, y0 + c, z}};
    };
    const auto shoulder = ring(0, block.Top() - c);
    Loft(ring(0, block.z), shoulder, paint, true, false);
    m_pane--;  // body and chamfer share a pane
    Loft(shoulder, ring(c, block.Top()), paint, false, true);
    return block;
}

// The top is the foot scaled by taper around the average of the corners; 1 gives upright sides.
// The indices from Triangulate serve both ends, as both keep the outline's order.
void Model::Prism(const Outline& outline, float z, float height, Paint paint, float taper) {
    Vec2 middle;
    for (const Vec2& p : outline) {
        middle.x += p.x / outline.size();
        middle.y += p.y / outline.size();
    }
    std::vector<Vec3> foot, top;
    for (const Vec2& p : outline) {
        foot.push_back({p.x, p.y, z});
        top.push_back({middle.x + (p.x - middle.x) * taper, middle.y + (p.y - middle.y) * taper, z + height});
    }
    Loft(foot, top, paint, false, false);
    for (const auto& [a, b, c] : Triangulate(outline)) {
        Add(top[a], top[b], top[c], paint);
        Add(foot[a], foot[b], foot[c], paint);
    }
}

// The outline's second coordinate becomes the height. The prism starts at y + depth and grows
// towards smaller y, so it fills y to y + depth.
void Model::Profile(const Outline& outline, float y, float depth, Paint paint) {
    Within({{0, y + depth, 0}, {1, 0, 0}, {0, 0, 1}, {0, -1, 0}}, [&] { Prism(outline, 0, depth, paint); });
}

void Model::Beam(Vec3 from, Vec3 to, float radius, Paint paint, int sides, float endRadius) {
    if (endRadius < 0) endRadius = radius;
    const Vec3 along = Unit(to - from);
    // A cross product with a nearly parallel axis would vanish, so steep beams use the x axis in
    // place of z.
    const Vec3 side = Unit(std::fabs(along.z) > 0.9f ? Cross({1, 0, 0}, along) : Cross({0, 0, 1}, along));
    const Vec3 up = Cross(along, side);
    std::vector<Vec3> start, end;
    for (int i = 0; i < sides; i++) {
        const float angle = (i + 0.5f) * tau / sides;
        const Vec3 spoke = side * std::cos(angle) + up * std::sin(angle);
        start.push_back(from + spoke * radius);
        end.push_back(to + spoke * endRadius);
    }
    Loft(start, end, paint);
}

namespace {

// The normal of the profile at a ring, in (radius, height): the average of both adjacent segments, unless they form a
// sharp edge.
Vec2 ProfileNormal(const std::vector<Model::Ring>& rings, size_t piece, size_t ring) {
    const auto normal = [&](size_t i) {
        const float dr = rings[i + 1].radius - rings[i].radius;
        const float dh = rings[i + 1].height - rings[i].height;
        const float length = std::max(1e-6f, std::hypot(dr, dh));
        return Vec2{dh / length, -dr / length};
    };
    const Vec2 own = normal(piece);
    // The first and last ring touch a single segment; returning here also keeps the neighbour's
    // index in range.
    if (ring == 0 || ring + 1 == rings.size()) return own;
    const Vec2 other = normal(ring == piece ? piece - 1 : piece + 1);
    // A cosine below 0.75 is a bend of more than about 41 degrees. A 45-degree bevel gives 0.71
    // and stays sharp.
    const bool isEdge = own.x * other.x + own.y * other.y < 0.75f;
    return isEdge ? own : Vec2{own.x + other.x, own.y + other.y};
}

}  // namespace

void Model::Lathe(Vec3 foot, const std::vector<Ring>& rings, Paint paint, const LatheOptions& options) {
    const int sides = options.sides;
    const float total = std::max(0.01f, rings.back().height - rings.front().height);
    const auto spoke = [&](float side, float radius, float height) {
        const float angle = (side + 0.5f) * tau / sides;
        return Vec3{radius * std::cos(angle), radius * std::sin(angle), height};
    };
    m_pane++;
    for (size_t i = 0; i + 1 < rings.size(); i++) {
        const auto [r0, h0] = rings[i];
        const auto [r1, h1] = rings[i + 1];
        const Vec2 n0 = ProfileNormal(rings, i, i), n1 = ProfileNormal(rings, i, i + 1);
        // Twist counts in stripes: with 32 sides, 8 stripes and a twist of 1, the top is turned by
        // 4 sides against the foot.
        const float turn = options.twist * sides / options.stripes;
        const float t0 = (h0 - rings[0].height) / total * turn;
        const float t1 = (h1 - rings[0].height) / total * turn;
        for (int k = 0; k < sides; k++) {
            // Each facet of glass gets a pane of its own; other paints keep one pane for the whole
            // lathe.
            if (paint.finish == Finish::Glass) m_pane++;
            // Whole-number division: with 32 sides and 8 stripes, sides 0 to 3 give 0 and 4 to 7
            // give 1, so odd groups take the stripe's colour.
            const bool isStriped = options.stripe && k * options.stripes / sides % 2 == 1;
            const Paint colour = isStriped ? *options.stripe : paint;
            const Vec3 a = foot + spoke(k + t0, r0, h0), b = foot + spoke(k + 1 + t0, r0, h0);
            const Vec3 c = foot + spoke(k + 1 + t1, r1, h1), d = foot + spoke(k + t1, r1, h1);
            if (options.faceted) {
                Quad(a, b, c, d, colour);
                continue;
            }
            const Vec3 na = spoke(k + t0, n0.x, n0.y), nb = spoke(k + 1 + t0, n0.x, n0.y);
            const Vec3 nc = spoke(k + 1 + t1, n1.x, n1.y), nd = spoke(k + t1, n1.x, n1.y);
            AddSmooth({a, b, c}, {na, nb, nc}, colour);
            AddSmooth({a, c, d}, {na, nc, nd}, colour);
        }
    }
    if (options.open) return;
    for (const Ring& end : {rings.front(), rings.back()}) {
        // Ends that are almost a point, such as the 0.01 of Cone and Dome, need no lid.
        if (end.radius < 0.02f) continue;
        const float turned = (end.height - rings[0].height) / total * options.twist * sides / options.stripes;
        std::vector<Vec3> lid;
        for (int k = 0; k < sides; k++) lid.push_back(foot + spoke(k + turned, end.radius, end.height));
        Polygon(lid, paint);
    }
}

void Model::Cylinder(Vec3 foot, float radius, float height, Paint paint, const LatheOptions& options) {
    Lathe(foot, {{radius, 0}, {radius, height}}, paint, options);
}

void Model::Cone(Vec3 foot, float radius, float height, Paint paint, const LatheOptions& options) {
    Lathe(foot, {{radius, 0}, {0.01f, height}}, paint, options);
}

void Model::Dome(Vec3 foot, float radius, float height, Paint paint, const LatheOptions& options) {
    std::vector<Ring> rings;
    for (int i = 0; i <= 9; i++) {
        const float angle = i / 36.0f * tau;
        rings.push_back({std::max(0.01f, radius * std::cos(angle)), height * std::sin(angle)});
    }
    Lathe(foot, rings, paint, options);
}

void Model::Onion(Vec3 foot, float radius, float height, Paint paint, const LatheOptions& options) {
    const Ring shape[] = {{0.70f, 0},     {0.88f, 0.07f}, {1.00f, 0.17f}, {1.03f, 0.27f},
                          {0.95f, 0.38f}, {0.76f, 0.50f}, {0.50f, 0.62f}, {0.28f, 0.73f},
                          {0.14f, 0.84f}, {0.06f, 0.94f}, {0.01f, 1}};
    std::vector<Ring> rings;
    for (const Ring& ring : shape) rings.push_back({ring.radius * radius, ring.height * height});
    Lathe(foot, rings, paint, options);
}

void Model::Ball(Vec3 middle, float radius, Paint paint, float squash) {
    std::vector<Ring> rings;
    for (int i = -6; i <= 6; i++) {
        // Steps of 15 degrees from pole to pole. Heights start below zero, so Lathe gets the
        // middle as its foot. Squash scales the height alone.
        const float angle = i / 24.0f * tau;
        rings.push_back({std::max(0.01f, radius * std::cos(angle)), radius * squash * std::sin(angle)});
    }
    Lathe(middle, rings, paint, {.sides = 20});
}

void Model::Columns(Vec3 foot, float ringRadius, float height, float radius, int count, Paint paint) {
    for (int i = 0; i < count; i++) {
        const float angle = (i + 0.5f) * tau / count;
        const Vec3 at{ringRadius * std::cos(angle), ringRadius * std::sin(angle), 0};
        Cylinder(foot + at, radius, height, paint, {.sides = 10});
    }
}

void Model::Plate(const Wall& wall, const Outline& outline, float thickness, float bevel, Paint face, Paint edge) {
    // Loft pairs the rings by index, so this relies on Inset keeping the number and order of the
    // points.
    const Outline inner = Inset(outline, bevel);
    const auto at = [&](const Outline& shape, float out) {
        std::vector<Vec3> ring;
        for (const Vec2& p : shape) ring.push_back({p.x + wall.Width() / 2, -out, p.y});
        return ring;
    };
    OnWall(wall, [&] {
        const auto shoulder = at(outline, thickness - bevel), front = at(inner, thickness);
        Loft(at(outline, 0), shoulder, edge, false, false);
        Loft(shoulder, front, edge, false, false);
        for (const auto& [a, b, c] : Triangulate(inner)) Add(front[a], front[b], front[c], face);
    });
}
