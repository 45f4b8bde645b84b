#pragma once

#include <vector>

#include "tools/art/kit/Geometry.h"

// How far each point of a picture is from the edge of a shape: above 0 inside. In pixels, known at every second one.
class Outline {
public:
    Outline(int width, int height);

    // Rings are closed; of a point inside two of them, the second one cuts it out again.
    void Add(const std::vector<Vec2>& ring);
    // Once all are there.
    void Measure();

    float operator()(float x, float y) const;
    // Lets `change(point, value)` give each point another value.
    template <class Change>
    void Rework(const Change& change) {
        for (int y = 0; y < m_height; y++)
            for (int x = 0; x < m_width; x++) m_values[Index(x, y)] = change(PointOf(x, y), m_values[Index(x, y)]);
    }

private:
    struct Edge {
        Vec2 from, to;
    };
    size_t Index(int x, int y) const { return size_t(y) * m_width + x; }
    static Vec2 PointOf(int x, int y) { return {(x - margin) * step + step / 2.0f, (y - margin) * step + step / 2.0f}; }
    float DistanceTo(int edge, int x, int y) const;
    void Offer(int x, int y, int edge);
    void Pass(int y, int from);
    void Fill();

    static constexpr int step = 2, margin = 24;
    int m_width, m_height;
    std::vector<float> m_values;
    std::vector<Edge> m_edges;
    std::vector<int> m_nearest;
};
