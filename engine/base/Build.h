#pragma once

// The kind of build. Prefer these constants to preprocessor checks.
namespace Build {

constexpr bool IsDevelopment() {
#ifdef BUILD_DEVELOPMENT
    return true;
#else
    return false;
#endif
}

constexpr const char* Version() { return GAME_VERSION; }

}  // namespace Build
