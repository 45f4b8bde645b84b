#pragma once

#include <array>
#include <bitset>
#include <memory>
#include <vector>

#include "tools/art/kit/Model.h"

struct RTCSceneTy;

// Finds the nearest intersections of 16 rays at once, which takes little longer than one if the rays are close
// together.
class Bvh {
public:
    static constexpr int PACKET_SIZE = 16;

    struct Ray {
        Vec3 from, direction;
        float reach = 0;  // length; 0: unused
    };
    using Rays = std::array<Ray, PACKET_SIZE>;

    struct Hit {
        float distance = 0;
        int triangle = -1;   // -1: nothing hit
        float u = 0, v = 0;  // barycentric coordinates of the second and third corner
    };

    explicit Bvh(const std::vector<Triangle>& triangles);

    std::array<Hit, PACKET_SIZE> Nearest(const Rays& rays) const;
    std::bitset<PACKET_SIZE> FindBlocked(const Rays& rays) const;

private:
    std::shared_ptr<RTCSceneTy> m_scene;
};
