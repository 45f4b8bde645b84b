#pragma once

#include <vector>

#include "tools/art/kit/Geometry.h"

// The signed distance of each point of a picture to the edge of a shape, in pixels, positive inside. Computed at half
// resolution. The picture starts at `left`, an even number.
class DistanceField {
public:
    DistanceField(int left, int width, int height);

    // Rings are closed. Even-odd rule: a ring within another one is a hole.
    void Add(const std::vector<Vec2>& ring);
    // Call this after adding all rings.
    void Compute();

    float operator()(float x, float y) const;
    // Replaces the value of each point by `change(point, value)`.
    template <class Change>
    void Transform(const Change& change) {
        for (int y = 0; y < m_height; y++)
            for (int x = 0; x < m_width; x++) m_values[Index(x, y)] = change(PointOf(x, y), m_values[Index(x, y)]);
    }

private:
    struct Edge {
        Vec2 from, to;
    };
    size_t Index(int x, int y) const { return size_t(y) * m_width + x; }
    Vec2 PointOf(int x, int y) const {
        return {m_left + (x - margin) * step + step / 2.0f, (y - margin) * step + step / 2.0f};
    }
    // In columns of the field.
    float ColumnOf(float x) const { return (x - m_left) / step + margin; }
    float DistanceTo(int edge, int x, int y) const;
    void UpdateNearest(int x, int y, int edge);
    void Pass(int y, int from);
    void Fill();

    static constexpr int step = 2, margin = 24;
    int m_left, m_width, m_height;
    std::vector<float> m_values;
    std::vector<Edge> m_edges;
    std::vector<int> m_nearest;
};
