#pragma once

#include <cstdlib>

// Players may update their games before somebody updates the server. Trials of that start a server of a development
// build with this variable in its environment: it refuses the newest protocol.
namespace OlderServer {

inline constexpr const char* ENVIRONMENT_VARIABLE = "OLDER_SERVER";

inline bool IsSimulated() {
#ifdef BUILD_DEVELOPMENT
    return std::getenv(ENVIRONMENT_VARIABLE) != nullptr;
#else
    return false;
#endif
}

}  // namespace OlderServer
