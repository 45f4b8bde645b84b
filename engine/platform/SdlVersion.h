#pragma once

#include <SDL.h>

// Newer systems have SDL 3, below a library that is called SDL 2.
inline bool IsSdl3() {
    constexpr Uint8 FIRST_PATCH = 50;
    SDL_version version{};
    SDL_GetVersion(&version);
    return version.patch >= FIRST_PATCH;
}
