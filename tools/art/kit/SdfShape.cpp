/*
 * Describes a rounded body as a signed distance field and turns it into a mesh. The shape methods
 * only collect parts with their bounding boxes, and fields that cut the body; the work happens in
 * AddTo. It samples At on a grid, puts a vertex into each cell that the surface crosses, and joins
 * the vertices around each crossed edge into quads for Model::Mesh. At blends all parts, then adds
 * the growth, then applies the cuts, so a cut also affects parts added after it.
 */
#include "tools/art/kit/SdfShape.h"

#include <algorithm>

namespace {

// A smooth minimum of two distances.
float SmoothMin(float a, float b, float width) {
    if (width <= 0) return std::min(a, b);
    // 1 where both distances are equal, 0 once they differ by `width` or more. Two equal distances
    // of 0 with width 0.3 give -0.075, which is the bulge where shapes meet.
    const float near = std::max(width - std::fabs(a - b), 0.0f) / width;
    return std::min(a, b) - near * near * width * 0.25f;
}

Vec3 Min(Vec3 a, Vec3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
Vec3 Max(Vec3 a, Vec3 b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }

float DistanceToCapsule(Vec3 p, const SdfShape::Knot& from, const SdfShape::Knot& to) {
    const Vec3 along = to.at - from.at, reach = p - from.at;
    // The nearest place on the axis, from 0 to 1. The small minimum avoids dividing by zero when
    // both ends coincide; the shape is then a ball with the first radius.
    const float share = std::clamp(Dot(reach, along) / std::max(1e-6f, Dot(along, along)), 0.0f, 1.0f);
    return Length(reach - along * share) - std::lerp(from.radius, to.radius, share);
}

// A spline from b to c; a and d are the neighbouring points.
template <class T>
T CatmullRom(T a, T b, T c, T d, float t) {
    const float t2 = t * t, t3 = t2 * t;
    // Gives exactly b at t = 0 and c at t = 1, so consecutive pieces join at the knots.
    return (b * 2.0f + (c - a) * t + (a * 2.0f - b * 5.0f + c * 4.0f - d) * t2 + (b * 3.0f - a - c * 3.0f + d) * t3) *
           0.5f;
}

// The grid for generating the mesh: one vertex in each cell that the surface crosses (surface nets).
struct Grid {
    Vec3 low;
    float size;
    int columns, rows, layers;

    Grid(Vec3 from, Vec3 to, float grain) : low(from - Vec3{2 * grain, 2 * grain, 2 * grain}), size(grain) {
        // Two spare cells on each side leave room for blends that bulge out of the boxes. A span
        // of 1 with grain 0.25 gives 8 + 2 = 10 points.
        const auto fields = [grain](float span) { return int((span + 4 * grain) / grain) + 2; };
        columns = fields(to.x - from.x), rows = fields(to.y - from.y), layers = fields(to.z - from.z);
    }
    size_t Count() const { return size_t(columns) * rows * layers; }
    size_t Index(int x, int y, int z) const { return (size_t(z) * rows + y) * columns + x; }
    Vec3 Place(int x, int y, int z) const { return low + Vec3{x * size, y * size, z * size}; }
    // Stops one short of the last point, so that visitors can read the neighbour at + 1. Starting
    // from 1 makes the neighbour at - 1 valid too.
    void Visit(int from, const std::function<void(int x, int y, int z)>& visit) const {
        for (int z = from; z + 1 < layers; z++)
            for (int y = from; y + 1 < rows; y++)
                for (int x = from; x + 1 < columns; x++) visit(x, y, z);
    }
};

// Clothes need a finer mesh, because they are thin and have sharp edges.
constexpr float CLOTHES_GRAIN = 0.7f;

// The bits of `corner` select the side along x, y and z.
Vec3 CornerOf(int corner) { return {float(corner & 1), float(corner >> 1 & 1), float(corner >> 2)}; }

}  // namespace

// --- shapes

SdfShape& SdfShape::Add(Vec3 middle, Vec3 halves, Field field) {
    m_parts.push_back({middle, halves, std::move(field)});
    // AddTo samples only around these bounds, so a box that is too small would cut off its part.
    m_low = Min(m_low, middle - halves);
    m_high = Max(m_high, middle + halves);
    return *this;
}

SdfShape& SdfShape::Ellipsoid(Vec3 middle, Vec3 halves, float lean, float nod) {
    const float a = lean / 360 * tau, b = nod / 360 * tau;
    const float ca = std::cos(a), sa = std::sin(a), cb = std::cos(b), sb = std::sin(b);
    // However the ellipsoid is turned, it fits into a cube of its longest half axis.
    const float longest = std::max({halves.x, halves.y, halves.z});
    return Add(middle, {longest, longest, longest}, [=](Vec3 p) {
        Vec3 q = p - middle;
        // Turns the point into the axes of the ellipsoid instead of turning the ellipsoid.
        q = {q.x * ca - q.z * sa, q.y, q.x * sa + q.z * ca};
        q = {q.x, q.y * cb - q.z * sb, q.y * sb + q.z * cb};
        const float near = Length({q.x / halves.x, q.y / halves.y, q.z / halves.z});
        const float slope =
            Length({q.x / (halves.x * halves.x), q.y / (halves.y * halves.y), q.z / (halves.z * halves.z)});
        // An estimate that is exact for balls: with radius 2 and a point at distance 3, near is
        // 1.5 and slope 0.75, which gives 1. In the middle both are 0, so the depth is returned
        // directly.
        return slope < 1e-6f ? -std::min({halves.x, halves.y, halves.z}) : near * (near - 1) / slope;
    });
}

SdfShape& SdfShape::Ball(Vec3 middle, float radius) {
    return Add(middle, {radius, radius, radius}, [=](Vec3 p) { return Length(p - middle) - radius; });
}

SdfShape& SdfShape::Capsule(Vec3 from, Vec3 to, float fromRadius, float toRadius) {
    const float r = std::max(fromRadius, toRadius);
    const Vec3 span = to - from;
    const Vec3 halves{std::fabs(span.x) / 2 + r, std::fabs(span.y) / 2 + r, std::fabs(span.z) / 2 + r};
    return Add((from + to) * 0.5f, halves,
               [=](Vec3 p) { return DistanceToCapsule(p, {from, fromRadius}, {to, toRadius}); });
}

SdfShape& SdfShape::Curve(const std::vector<Knot>& knots, int steps) {
    const int last = int(knots.size()) - 1;
    // Repeats the first and last knot as the missing neighbours at the ends. There must be at
    // least one knot.
    const auto at = [&](int i) { return knots[std::clamp(i, 0, last)]; };
    std::vector<Knot> chain{knots[0]};
    for (int i = 0; i < last; i++) {
        const Knot a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        for (int step = 1; step <= steps; step++) {
            const float t = float(step) / steps;
            const float radius = CatmullRom(a.radius, b.radius, c.radius, d.radius, t);
            // The spline can overshoot between knots, and without the minimum a thin tube could
            // get a negative radius.
            chain.push_back({CatmullRom(a.at, b.at, c.at, d.at, t), std::max(0.02f, radius)});
        }
    }
    // The bounds come from the finished chain, not the knots, because the curve can also swing out
    // beyond them.
    Vec3 low = chain[0].at, high = low;
    float thick = 0;
    for (const Knot& knot : chain) {
        low = Min(low, knot.at), high = Max(high, knot.at);
        thick = std::max(thick, knot.radius);
    }
    return Add((low + high) * 0.5f, (high - low) * 0.5f + Vec3{thick, thick, thick}, [chain](Vec3 p) {
        float distance = 1e9f;
        for (size_t i = 0; i + 1 < chain.size(); i++)
            distance = SmoothMin(distance, DistanceToCapsule(p, chain[i], chain[i + 1]), 0.04f);
        return distance;
    });
}

SdfShape& SdfShape::Intersect(Field keep) {
    m_intersections.push_back(std::move(keep));
    return *this;
}
SdfShape& SdfShape::KeepAbove(float z) {
    return Intersect([=](Vec3 p) { return z - p.z; });
}
SdfShape& SdfShape::KeepBelow(float z) {
    return Intersect([=](Vec3 p) { return p.z - z; });
}
SdfShape& SdfShape::KeepBetween(float low, float high) {
    // Distance from the middle height minus half the thickness: for 1 to 3, z = 2.5 gives -0.5 and
    // z = 4 gives 1.
    return Intersect([=](Vec3 p) { return std::fabs(p.z - (low + high) / 2) - (high - low) / 2; });
}
SdfShape& SdfShape::Subtract(const SdfShape& other) {
    // Holds a copy, so later changes to `other` have no effect. The minus sign swaps its inside
    // and outside.
    return Intersect([other](Vec3 p) { return -other.At(p); });
}

SdfShape SdfShape::Thicker(float by) const {
    SdfShape grown = *this;
    // Only the parts grow, while existing cuts stay where they are. The bounds must grow as well,
    // or the grid would miss the new surface.
    grown.m_growth += by;
    grown.m_low = m_low - Vec3{by, by, by};
    grown.m_high = m_high + Vec3{by, by, by};
    grown.m_cellSize = m_cellSize * CLOTHES_GRAIN;
    return grown;
}

// --- mesh

float SdfShape::At(Vec3 p) const {
    constexpr float EXACT_DISTANCE = 0.6f;  // at a greater distance, the distance to the bounding box is exact enough
    constexpr float EDGE_BLEND_RADIUS = 0.08f;
    float distance = 1e9f;
    for (const Part& part : m_parts) {
        const Vec3 o = p - part.middle;
        const float toBox = std::max(
            {std::fabs(o.x) - part.halfSize.x, std::fabs(o.y) - part.halfSize.y, std::fabs(o.z) - part.halfSize.z});
        // Skips the costlier field for parts that are far away. The blend radius is added to the
        // limit so that the cruder value is not used where parts melt together.
        distance = SmoothMin(distance, toBox > m_blendRadius + EXACT_DISTANCE ? toBox : part.field(p), m_blendRadius);
    }
    distance -= m_growth;
    // Negating a smooth minimum gives a smooth maximum: a point must be inside the body and every
    // cut, and the edge between them is slightly rounded.
    for (const Field& keep : m_intersections) distance = -SmoothMin(-distance, -keep(p), EDGE_BLEND_RADIUS);
    return distance;
}

Vec3 SdfShape::Normal(Vec3 p) const {
    constexpr float e = 0.02f;
    const float here = At(p);
    return Unit({At(p + Vec3{e, 0, 0}) - here, At(p + Vec3{0, e, 0}) - here, At(p + Vec3{0, 0, e}) - here});
}

void SdfShape::AddTo(Model& model, Paint paint) const {
    // The cost grows with the cube of the fineness: half the cell size means about eight times as
    // many samples.
    const Grid grid(m_low, m_high, m_cellSize);
    std::vector<float> field(grid.Count());
    for (int z = 0; z < grid.layers; z++)
        for (int y = 0; y < grid.rows; y++)
            for (int x = 0; x < grid.columns; x++) field[grid.Index(x, y, z)] = At(grid.Place(x, y, z));

    // Creates a vertex in each cell that the surface crosses: the average of the crossed edges, moved onto the surface.
    std::vector<int> pointOf(field.size(), -1);
    std::vector<Vec3> points, normals;
    grid.Visit(0, [&](int x, int y, int z) {
        Vec3 sum;
        int crossed = 0;
        const auto at = [&](int corner) {
            return field[grid.Index(x + (corner & 1), y + (corner >> 1 & 1), z + (corner >> 2))];
        };
        for (int corner = 0; corner < 8; corner++)
            for (int axis = 1; axis < 8; axis *= 2) {
                // Visits each of the 12 edges once, from the end where the bit of the axis is 0.
                if (corner & axis) continue;
                const float from = at(corner), to = at(corner | axis);
                if ((from < 0) == (to < 0)) continue;
                const Vec3 start = CornerOf(corner);
                // Finds the zero between both ends: from -0.02 to 0.06 it lies at a quarter of the
                // edge. The signs differ, so the divisor cannot be 0.
                sum = sum + start + (CornerOf(corner | axis) - start) * (from / (from - to));
                crossed++;
            }
        if (!crossed) return;
        Vec3 p = grid.Place(x, y, z) + sum * (m_cellSize / float(crossed));
        // Moves at most half a cell, because the field is only approximate and could otherwise
        // throw the vertex far away.
        p = p - Normal(p) * std::clamp(At(p), -m_cellSize / 2, m_cellSize / 2);
        pointOf[grid.Index(x, y, z)] = int(points.size());
        points.push_back(p);
        normals.push_back(Normal(p));
    });

    // Each crossed edge is surrounded by four such cells, which form a quad.
    std::vector<int> corners;
    grid.Visit(1, [&](int x, int y, int z) {
        // Must be the same test as above, where 0 counts as outside. Otherwise an edge could be
        // crossed here while its cells have no vertex.
        const bool isInside = field[grid.Index(x, y, z)] < 0;
        const auto isCrossed = [&](int dx, int dy, int dz) {
            return isInside != (field[grid.Index(x + dx, y + dy, z + dz)] < 0);
        };
        const auto at = [&](int dx, int dy, int dz) { return pointOf[grid.Index(x - dx, y - dy, z - dz)]; };
        const auto add = [&](std::initializer_list<int> four) { corners.insert(corners.end(), four); };
        // An edge along x is shared by four cells that differ in y and z. The order of the corners
        // is the same whichever end is inside, so the outside is given by the normals alone.
        if (isCrossed(1, 0, 0)) add({at(0, 0, 0), at(0, 1, 0), at(0, 1, 1), at(0, 0, 1)});
        if (isCrossed(0, 1, 0)) add({at(0, 0, 0), at(1, 0, 0), at(1, 0, 1), at(0, 0, 1)});
        if (isCrossed(0, 0, 1)) add({at(0, 0, 0), at(1, 0, 0), at(1, 1, 0), at(0, 1, 0)});
    });
    model.Mesh(points, normals, corners, paint);
}

// --- output

void Model::Mesh(const std::vector<Vec3>& points, const std::vector<Vec3>& normals, const std::vector<int>& corners,
                 Paint paint) {
    m_pane++;
    // Four indices form a quad, split along the diagonal from a to c. An incomplete group at the
    // end is ignored.
    for (size_t i = 0; i + 3 < corners.size(); i += 4) {
        const int a = corners[i], b = corners[i + 1], c = corners[i + 2], d = corners[i + 3];
        AddSmooth({points[a], points[b], points[c]}, {normals[a], normals[b], normals[c]}, paint);
        AddSmooth({points[a], points[c], points[d]}, {normals[a], normals[c], normals[d]}, paint);
    }
}

Model Model::Filtered(const std::function<bool(Triangle& triangle, size_t number)>& keep) const {
    Model changed;
    for (size_t i = 0; i < m_triangles.size(); i++) {
        // A copy, so `keep` can change the triangle for the new model without touching this one.
        // The number counts dropped triangles too.
        Triangle triangle = m_triangles[i];
        if (keep(triangle, i)) changed.m_triangles.push_back(triangle);
    }
    return changed;
}
