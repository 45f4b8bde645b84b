#pragma once

// Versions 3 and 4 of Embree differ in how a search is called. These searches expect that the rays are close together.
#if __has_include(<embree4/rtcore.h>)

#include <embree4/rtcore.h>

inline void FindHits(const int* isUsed, RTCScene scene, RTCRayHit16& rays) {
    RTCIntersectArguments options;
    rtcInitIntersectArguments(&options);
    options.flags = RTC_RAY_QUERY_FLAG_COHERENT;
    rtcIntersect16(isUsed, scene, &rays, &options);
}

inline void FindBlockedRays(const int* isUsed, RTCScene scene, RTCRay16& rays) {
    RTCOccludedArguments options;
    rtcInitOccludedArguments(&options);
    options.flags = RTC_RAY_QUERY_FLAG_COHERENT;
    rtcOccluded16(isUsed, scene, &rays, &options);
}

#else

#include <embree3/rtcore.h>

inline RTCIntersectContext SearchContext() {
    RTCIntersectContext context;
    rtcInitIntersectContext(&context);
    context.flags = RTC_INTERSECT_CONTEXT_FLAG_COHERENT;
    return context;
}

inline void FindHits(const int* isUsed, RTCScene scene, RTCRayHit16& rays) {
    RTCIntersectContext context = SearchContext();
    rtcIntersect16(isUsed, scene, &context, &rays);
}

inline void FindBlockedRays(const int* isUsed, RTCScene scene, RTCRay16& rays) {
    RTCIntersectContext context = SearchContext();
    rtcOccluded16(isUsed, scene, &context, &rays);
}

#endif
