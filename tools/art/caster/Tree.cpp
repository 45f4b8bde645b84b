#include "tools/art/caster/Tree.h"

#include <algorithm>
#include <limits>

namespace {

Vec3 Low(Vec3 a, Vec3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
Vec3 High(Vec3 a, Vec3 b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }

// Distance at which the ray enters the box, or `reach` if it misses.
float Enter(Vec3 low, Vec3 high, Vec3 from, Vec3 inverse, float reach) {
    const Vec3 a = (low - from) * inverse, b = (high - from) * inverse;
    const Vec3 near = Low(a, b), far = High(a, b);
    const float in = std::max({near.x, near.y, near.z, 0.0f});
    const float out = std::min({far.x, far.y, far.z, reach});
    return in <= out + 1e-5f ? in : reach;
}

}  // namespace

Tree::Tree(const std::vector<Triangle>& triangles) {
    for (size_t i = 0; i < triangles.size(); i++) {
        const Triangle& t = triangles[i];
        const Vec3 edgeB = t.b - t.a, edgeC = t.c - t.a;
        if (Length(Cross(edgeB, edgeC)) < 1e-9f) continue;  // no area, never hit
        m_faces.push_back({t.a, edgeB, edgeC, int(i)});
    }
    m_nodes.reserve(m_faces.size() * 2);
    if (!m_faces.empty()) Build(0, int(m_faces.size()));
}

int Tree::Build(int first, int count) {
    constexpr float infinite = std::numeric_limits<float>::infinity();
    Node node{{infinite, infinite, infinite}, {-infinite, -infinite, -infinite}, first, count};
    for (int i = first; i < first + count; i++) {
        const Face& face = m_faces[i];
        for (const Vec3 corner : {face.corner, face.corner + face.edgeB, face.corner + face.edgeC}) {
            node.low = Low(node.low, corner);
            node.high = High(node.high, corner);
        }
    }
    const int index = int(m_nodes.size());
    m_nodes.push_back(node);
    if (count <= 4) return index;

    // Cut the longest side at the middle face.
    const Vec3 size = node.high - node.low;
    const auto place = [&](const Face& face) {
        const Vec3 p = face.corner * 3 + face.edgeB + face.edgeC;
        return size.x > size.y && size.x > size.z ? p.x : size.y > size.z ? p.y : p.z;
    };
    const auto begin = m_faces.begin() + first;
    std::nth_element(begin, begin + count / 2, begin + count,
                     [&](const Face& a, const Face& b) { return place(a) < place(b); });
    Build(first, count / 2);
    m_nodes[index].first = Build(first + count / 2, count - count / 2);
    m_nodes[index].count = 0;
    return index;
}

template <bool isAnyEnough>
Tree::Hit Tree::Search(Vec3 from, Vec3 direction, float reach) const {
    Hit hit{reach};
    if (m_nodes.empty()) return hit;
    const Vec3 inverse{1 / direction.x, 1 / direction.y, 1 / direction.z};
    int waiting[64], count = 0;
    waiting[count++] = 0;
    while (count > 0) {
        const int index = waiting[--count];
        const Node& node = m_nodes[index];
        if (Enter(node.low, node.high, from, inverse, hit.distance) >= hit.distance) continue;
        if (node.count == 0) {
            waiting[count++] = node.first;
            waiting[count++] = index + 1;
            continue;
        }
        for (int i = node.first; i < node.first + node.count; i++) {
            const Face& face = m_faces[i];
            const Vec3 p = Cross(direction, face.edgeC);
            const float determinant = Dot(face.edgeB, p);
            if (std::fabs(determinant) < 1e-9f) continue;
            const float scale = 1 / determinant;
            const Vec3 s = from - face.corner;
            const float u = Dot(s, p) * scale;
            if (u < 0 || u > 1) continue;
            const Vec3 q = Cross(s, face.edgeB);
            const float v = Dot(direction, q) * scale;
            if (v < 0 || u + v > 1) continue;
            const float distance = Dot(face.edgeC, q) * scale;
            if (distance < 1e-4f || distance >= hit.distance) continue;
            hit = {distance, face.triangle, u, v};
            if (isAnyEnough) return hit;
        }
    }
    return hit;
}

Tree::Hit Tree::Nearest(Vec3 from, Vec3 direction, float reach) const { return Search<false>(from, direction, reach); }

bool Tree::IsBlocked(Vec3 from, Vec3 direction, float reach) const {
    return Search<true>(from, direction, reach).triangle >= 0;
}
