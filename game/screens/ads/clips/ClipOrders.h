#pragma once

#include <array>
#include <string>
#include <string_view>

// How the next request ends, for those who try it out.
enum class ClipAnswer { AsUsual, Fails, Never };
constexpr std::array<std::string_view, 3> NamesOf(ClipAnswer) { return {"asUsual", "fails", "never"}; }

struct ClipOrders {
    static inline ClipAnswer m_nextLoad = ClipAnswer::AsUsual, m_nextShow = ClipAnswer::AsUsual;
    static inline float f_loadSeconds = 0;  // of the next load; 0: as usual
    static inline std::string s_partner;    // who serves the next film for a reward; empty: the network itself
    static inline std::string s_world;      // the next film; empty: in turn
};
