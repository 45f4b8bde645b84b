#pragma once

// What kind of program this is. Code asks here instead of the preprocessor where it can.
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
