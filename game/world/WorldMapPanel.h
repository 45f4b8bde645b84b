#pragma once

// The world map. It can't be opened yet, so its globe never turns.
class WorldMapPanel {
public:
    static constexpr bool yieldOpening = false;            // the dialog that collects all is open
    static bool IsGeoTweening() { return false; }
    static void ActiveSimulator(bool /*on*/) {}            // buildings earn while nobody plays
};
