#pragma once

#include <array>
#include <string_view>

// The kind of match that was chosen.
enum class MPType {
    Public,  // with whoever comes
    Join,    // in somebody's room, by its number
    Host,    // in a room of one's own
};
constexpr std::array<std::string_view, 3> NamesOf(MPType) { return {"Public", "Join", "Host"}; }
