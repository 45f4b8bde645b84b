#include "tools/art/caster/Bvh.h"

#include "tools/art/caster/Embree.h"

namespace {

constexpr float MIN_DISTANCE = 1e-4f;

// Rays in Embree's format: an array for each component.
struct Packet {
    alignas(64) int isUsed[Bvh::PACKET_SIZE];
    RTCRayHit16 rays;

    explicit Packet(const Bvh::Rays& from) {
        for (int i = 0; i < Bvh::PACKET_SIZE; i++) {
            const auto& [start, direction, reach] = from[i];
            RTCRay16& ray = rays.ray;
            isUsed[i] = reach > 0 ? -1 : 0;
            ray.org_x[i] = start.x, ray.org_y[i] = start.y, ray.org_z[i] = start.z;
            ray.dir_x[i] = direction.x, ray.dir_y[i] = direction.y, ray.dir_z[i] = direction.z;
            ray.tnear[i] = MIN_DISTANCE, ray.tfar[i] = reach;
            ray.time[i] = 0, ray.mask[i] = ~0u, ray.id[i] = 0, ray.flags[i] = 0;
            rays.hit.geomID[i] = RTC_INVALID_GEOMETRY_ID;
        }
    }
};

}  // namespace

Bvh::Bvh(const std::vector<Triangle>& triangles) {
    static const std::shared_ptr<RTCDeviceTy> device(rtcNewDevice("threads=1"), rtcReleaseDevice);
    m_scene.reset(rtcNewScene(device.get()), rtcReleaseScene);
    rtcSetSceneFlags(m_scene.get(), RTC_SCENE_FLAG_ROBUST);
    if (!triangles.empty()) {
        const RTCGeometry mesh = rtcNewGeometry(device.get(), RTC_GEOMETRY_TYPE_TRIANGLE);
        auto* corners = static_cast<float*>(rtcSetNewGeometryBuffer(mesh, RTC_BUFFER_TYPE_VERTEX, 0, RTC_FORMAT_FLOAT3,
                                                                    3 * sizeof(float), triangles.size() * 3));
        auto* indices = static_cast<unsigned*>(rtcSetNewGeometryBuffer(mesh, RTC_BUFFER_TYPE_INDEX, 0, RTC_FORMAT_UINT3,
                                                                       3 * sizeof(unsigned), triangles.size()));
        for (const Triangle& t : triangles)
            for (const Vec3 p : {t.a, t.b, t.c}) *corners++ = p.x, *corners++ = p.y, *corners++ = p.z;
        for (unsigned i = 0; i < triangles.size() * 3; i++) indices[i] = i;
        rtcCommitGeometry(mesh);
        rtcAttachGeometry(m_scene.get(), mesh);
        rtcReleaseGeometry(mesh);
    }
    rtcCommitScene(m_scene.get());
}

std::array<Bvh::Hit, Bvh::PACKET_SIZE> Bvh::Nearest(const Rays& rays) const {
    Packet packet(rays);
    FindHits(packet.isUsed, m_scene.get(), packet.rays);
    const auto& [ray, met] = packet.rays;
    std::array<Hit, PACKET_SIZE> hits;
    for (int i = 0; i < PACKET_SIZE; i++)
        if (met.geomID[i] != RTC_INVALID_GEOMETRY_ID) hits[i] = {ray.tfar[i], int(met.primID[i]), met.u[i], met.v[i]};
    return hits;
}

std::bitset<Bvh::PACKET_SIZE> Bvh::FindBlocked(const Rays& rays) const {
    Packet packet(rays);
    FindBlockedRays(packet.isUsed, m_scene.get(), packet.rays.ray);
    std::bitset<PACKET_SIZE> blocked;
    // Embree sets tfar to -infinity for blocked rays
    for (int i = 0; i < PACKET_SIZE; i++) blocked[i] = packet.rays.ray.tfar[i] < 0;
    return blocked;
}
