/*
 * Makes flat polygons as lists of corners, changes them and cuts them into triangles. StarShape,
 * Circle and RoundedRectangle step an angle upwards, so positive sizes give counter-clockwise
 * corners. Inset depends on that order to tell inside from outside, while Triangulate accepts both
 * directions.
 */
#include "tools/art/kit/Outlines.h"

#include <algorithm>
#include <numeric>

namespace {

// Twice the signed area of a triangle: positive if c is to the left of the line from a to b.
float Area(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y); }

// The triangle must be counter-clockwise. Its border counts as inside, so a corner that merely
// touches an edge also blocks an ear.
bool Contains(Vec2 a, Vec2 b, Vec2 c, Vec2 p) { return Area(a, b, p) >= 0 && Area(b, c, p) >= 0 && Area(c, a, p) >= 0; }

}  // namespace

std::vector<std::array<int, 3>> Triangulate(const std::vector<Vec2>& outline) {
    std::vector<int> left(outline.size());
    std::iota(left.begin(), left.end(), 0);
    float area = 0;
    // Adds up triangles fanned out from the origin, which gives twice the signed area wherever the
    // origin lies. The unit square from (0, 0) gives 0 + 1 + 1 + 0 = 2.
    for (size_t i = 0; i < outline.size(); i++) area += Area({}, outline[i], outline[(i + 1) % outline.size()]);
    // Reverses only the order of visiting: the indices still refer to the caller's outline.
    if (area < 0) std::reverse(left.begin(), left.end());

    // Ear clipping: repeatedly removes a corner whose triangle contains no other corner.
    std::vector<std::array<int, 3>> triangles;
    const auto isEar = [&](int a, int b, int c) {
        if (Area(outline[a], outline[b], outline[c]) <= 0) return false;
        return std::none_of(left.begin(), left.end(), [&](int p) {
            return p != a && p != b && p != c && Contains(outline[a], outline[b], outline[c], outline[p]);
        });
    };
    while (left.size() > 2) {
        const size_t count = left.size();
        for (size_t i = 0; i < left.size(); i++) {
            const int a = left[(i + left.size() - 1) % left.size()], b = left[i];
            const int c = left[(i + 1) % left.size()];
            if (!isEar(a, b, c)) continue;
            triangles.push_back({a, b, c});
            left.erase(left.begin() + i);
            break;
        }
        // Without this exit the loop would never end once no corner passes isEar. The triangles
        // found so far are still returned.
        if (left.size() == count) break;  // all remaining corners are on one line
    }
    return triangles;
}

std::vector<Vec2> Inset(const std::vector<Vec2>& outline, float distance) {
    std::vector<Vec2> inner;
    for (size_t i = 0; i < outline.size(); i++) {
        const Vec2 a = outline[(i + outline.size() - 1) % outline.size()], b = outline[i];
        const Vec2 c = outline[(i + 1) % outline.size()];
        // Unit normals of the two edges at b, pointing to the left of the walking direction, which
        // is inwards.
        const Vec3 before = Unit({a.y - b.y, b.x - a.x, 0}), after = Unit({b.y - c.y, c.x - b.x, 0});
        const Vec3 both = before + after;
        // Sharp corners would move too far inwards: limit them to 2.5 times the distance.
        const float reach = distance * 2 / std::max(0.32f, Dot(both, both));
        inner.push_back({b.x + both.x * reach, b.y + both.y * reach});
    }
    return inner;
}

std::vector<Vec2> StarShape(int points, float outer, float inner, Vec2 middle) {
    std::vector<Vec2> star;
    for (int i = 0; i < 2 * points; i++) {
        // Starts straight up with an outer corner. Five points give ten corners, 36 degrees apart.
        const float angle = tau / 4 + i * tau / (2 * points), radius = i % 2 ? inner : outer;
        star.push_back({middle.x + radius * std::cos(angle), middle.y + radius * std::sin(angle)});
    }
    return star;
}

std::vector<Vec2> Circle(float radius, int corners, Vec2 middle) {
    std::vector<Vec2> circle;
    for (int i = 0; i < corners; i++) {
        // The half step turns the shape so that four corners form an upright square, not a
        // diamond.
        const float angle = (i + 0.5f) * tau / corners;
        circle.push_back({middle.x + radius * std::cos(angle), middle.y + radius * std::sin(angle)});
    }
    return circle;
}

std::vector<Vec2> RoundedRectangle(float width, float height, float radius, Vec2 middle) {
    std::vector<Vec2> shape;
    const float x = width / 2 - radius, y = height / 2 - radius;
    const Vec2 centres[] = {{x, y}, {-x, y}, {-x, -y}, {x, -y}};
    for (int corner = 0; corner < 4; corner++) {
        for (int i = 0; i <= 5; i++) {
            // Both ends of each quarter are included, so the straight sides arise between one arc
            // and the next.
            const float angle = (corner + i / 5.0f) * tau / 4;
            shape.push_back({middle.x + centres[corner].x + radius * std::cos(angle),
                             middle.y + centres[corner].y + radius * std::sin(angle)});
        }
    }
    return shape;
}

std::vector<Vec2> Placed(std::vector<Vec2> outline, float degrees, Vec2 by) {
    const float angle = degrees / 360 * tau, c = std::cos(angle), s = std::sin(angle);
    // The right side is complete before p changes, so both coordinates use the old p.x.
    for (Vec2& p : outline) p = {p.x * c - p.y * s + by.x, p.x * s + p.y * c + by.y};
    return outline;
}
