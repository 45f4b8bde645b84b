#pragma once

#include <vector>

#include "tools/art/kit/Model.h"

// Finds what a ray meets first: triangles in a tree of bounding boxes.
class Tree {
public:
    struct Hit {
        float distance = 0;
        int triangle = -1;
        float u = 0, v = 0;  // where in the triangle, towards its second and third corner
    };

    explicit Tree(const std::vector<Triangle>& triangles);

    // The nearest hit closer than `reach`; its triangle is -1 if there is none.
    Hit Nearest(Vec3 from, Vec3 direction, float reach) const;
    bool IsBlocked(Vec3 from, Vec3 direction, float reach) const;

private:
    struct Face {
        Vec3 corner, edgeB, edgeC;
        int triangle;
    };
    struct Node {
        Vec3 low, high;
        int first, count;  // faces of a leaf; count 0: children are the next node and `first`
    };

    int Build(int first, int count);
    template <bool isAnyEnough>
    Hit Search(Vec3 from, Vec3 direction, float reach) const;

    std::vector<Face> m_faces;
    std::vector<Node> m_nodes;
};
