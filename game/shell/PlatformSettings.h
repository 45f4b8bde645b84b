#pragma once

#include <string>

// One edition of the game.
struct PlatformInfo {
    std::string version;
};

class PlatformSettings {
public:
    // The running edition, never none once the game has started.
    static PlatformInfo* GetCurrentPlatformInfo();
};
