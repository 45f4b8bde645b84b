#pragma once

#include "engine/base/Event.h"

#include <functional>

// What other screens must know of the world map without knowing its own.
class WorldMapState {
public:
    static inline Event<> backAction{"WorldMapState.backAction"};  // the player leaves
    // A dialog over the map asks to close both, without any way, and then to go on elsewhere.
    static inline Event<std::function<void()>> OnLeaveAtOnce{"WorldMapState.OnLeaveAtOnce"};

    static inline bool yieldOpening = false;             // the dialog that collects all is open
    static bool IsGeoTweening() { return geoTweening; }  // the camera is on its way: doors wait

protected:
    static inline bool geoTweening = false;
};
