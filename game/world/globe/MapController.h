#pragma once

#include <string>

// The flat map that fades in over a country when the camera has come near. There is none yet.
class MapController {
public:
    static MapController* GetInstance() { return nullptr; }

    void mapTransition(const std::string& /*id*/) {}
    void mapTransitionOut() {}
    void mapTransitionOutWithOutDur() {}
};
