#pragma once

#include <string_view>

// Sounds by name. Silent so far.
class AudioSet {
public:
    static void playSFX(std::string_view /*name*/) {}
    static void playGenericSFX() { playSFX("sfx_genericBtn"); }
};
