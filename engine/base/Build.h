#pragma once

#include <string>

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

// Of an installed program also its build, as its package is named: "4.1.0-20260131.174500".
std::string FullVersion();

// Path of this program's file. After an update, the file is that of the new version. Call it first at the start.
const std::string& Program();

}  // namespace Build
