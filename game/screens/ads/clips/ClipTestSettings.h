#pragma once

#include "engine/base/Enums.h"

#include <string>

// Settings for the next request, for testing.
enum class ClipAnswer { Normal, Fails, Never };
constexpr EnumNames<ClipAnswer> NamesOf(ClipAnswer) { return {"asUsual", "fails", "never"}; }

struct ClipTestSettings {
    static inline ClipAnswer m_nextLoad = ClipAnswer::Normal, m_nextShow = ClipAnswer::Normal;
    static inline float f_loadSeconds = 0;  // duration of the next load; 0: default
    static inline std::string s_partner;    // mediation partner of the next rewarded film; empty: the network itself
    static inline std::string s_film;       // id of the next film; empty: the next in rotation
};
