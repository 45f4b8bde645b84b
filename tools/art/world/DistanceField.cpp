#include "tools/art/world/DistanceField.h"

#include <algorithm>
#include <cmath>

DistanceField::DistanceField(int left, int width, int height)
    : m_left(left),
      m_width(width / step + 2 * margin),
      m_height(height / step + 2 * margin),
      m_values(size_t(m_width) * m_height) {}

void DistanceField::Add(const std::vector<Vec2>& ring) {
    for (size_t i = 0; i + 1 < ring.size(); i++) m_edges.push_back({ring[i], ring[i + 1]});
}

void DistanceField::Fill() {
    std::vector<std::vector<float>> crossings(m_height);
    for (const auto& [a, b] : m_edges) {
        const float low = std::min(a.y, b.y) / step + margin - 0.5f, high = std::max(a.y, b.y) / step + margin - 0.5f;
        const int from = std::max(0, int(std::ceil(low))), to = std::min(m_height, int(std::ceil(high)));
        for (int y = from; y < to; y++)
            crossings[y].push_back(a.x + (PointOf(0, y).y - a.y) / (b.y - a.y) * (b.x - a.x));
    }
    for (int y = 0; y < m_height; y++) {
        std::vector<float>& row = crossings[y];
        std::sort(row.begin(), row.end());
        const auto column = [&](float x) { return std::clamp(int(std::ceil(ColumnOf(x) - 0.5f)), 0, m_width); };
        for (size_t i = 0; i + 1 < row.size(); i += 2)
            for (int x = column(row[i]); x < column(row[i + 1]); x++) m_values[Index(x, y)] = 1;
    }
}

float DistanceField::DistanceTo(int edge, int x, int y) const {
    const auto& [a, b] = m_edges[edge];
    const Vec2 p = PointOf(x, y);
    const float dx = b.x - a.x, dy = b.y - a.y, length = dx * dx + dy * dy;
    const float t = length > 0 ? std::clamp(((p.x - a.x) * dx + (p.y - a.y) * dy) / length, 0.0f, 1.0f) : 0;
    const float ox = p.x - a.x - dx * t, oy = p.y - a.y - dy * t;
    return ox * ox + oy * oy;
}

void DistanceField::UpdateNearest(int x, int y, int edge) {
    if (x < 0 || y < 0 || x >= m_width || y >= m_height || edge < 0) return;
    int& mine = m_nearest[Index(x, y)];
    if (mine != edge && (mine < 0 || DistanceTo(edge, x, y) < DistanceTo(mine, x, y))) mine = edge;
}

void DistanceField::Pass(int y, int from) {
    const auto of = [&](int x, int row) {
        return x < 0 || row < 0 || x >= m_width || row >= m_height ? -1 : m_nearest[Index(x, row)];
    };
    for (int x = 0; x < m_width; x++)
        for (int dx = -1; dx <= 1; dx++) UpdateNearest(x, y, of(x + dx, y + from));
    for (int x = 1; x < m_width; x++) UpdateNearest(x, y, of(x - 1, y));
    for (int x = m_width - 2; x >= 0; x--) UpdateNearest(x, y, of(x + 1, y));
}

// Propagates the nearest edge from point to point.
void DistanceField::Compute() {
    Fill();
    m_nearest.assign(m_values.size(), -1);
    for (size_t i = 0; i < m_edges.size(); i++) {
        const auto& [a, b] = m_edges[i];
        const int steps = 1 + int(std::hypot(b.x - a.x, b.y - a.y) / step);
        for (int s = 0; s <= steps; s++) {
            const float t = float(s) / steps;
            const int x = int(std::floor(ColumnOf(a.x + (b.x - a.x) * t)));
            const int y = int(std::floor((a.y + (b.y - a.y) * t) / step)) + margin;
            UpdateNearest(x, y, int(i));
        }
    }
    for (int y = 0; y < m_height; y++) Pass(y, -1);
    for (int y = m_height - 1; y >= 0; y--) Pass(y, 1);
    for (int y = 0; y < m_height; y++) {
        for (int x = 0; x < m_width; x++) {
            float& value = m_values[Index(x, y)];
            const int edge = m_nearest[Index(x, y)];
            value = (edge < 0 ? 9999 : std::sqrt(DistanceTo(edge, x, y))) * (value > 0 ? 1 : -1);
        }
    }
    m_nearest = {};
}

float DistanceField::operator()(float x, float y) const {
    const float fx = std::clamp(ColumnOf(x) - 0.5f, 0.0f, m_width - 1.01f);
    const float fy = std::clamp(y / step + margin - 0.5f, 0.0f, m_height - 1.01f);
    const int ix = int(fx), iy = int(fy);
    const float u = fx - float(ix), v = fy - float(iy);
    const float* at = &m_values[Index(ix, iy)];
    const float top = at[0] + (at[1] - at[0]) * u, low = at[m_width] + (at[m_width + 1] - at[m_width]) * u;
    return top + (low - top) * v;
}
