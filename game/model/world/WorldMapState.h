#pragma once

#include "engine/base/Event.h"

#include <functional>

// State and events of the world map for other screens, so that they don't depend on its screen.
class WorldMapState {
public:
    static inline Event<> backAction{"WorldMapState.backAction"};  // the player leaves the map
    // Raised by a dialog over the map to close both without animation and then call the function.
    static inline Event<std::function<void()>> OnLeaveAtOnce{"WorldMapState.OnLeaveAtOnce"};

    static inline bool yieldOpening = false;             // the "collect all" dialog is open
    static bool IsGeoTweening() { return geoTweening; }  // the camera is moving: buttons are blocked

protected:
    static inline bool geoTweening = false;
};
