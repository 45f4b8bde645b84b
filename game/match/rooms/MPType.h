#pragma once

#include <array>
#include <string_view>

// The type of match chosen by the player.
enum class MPType {
    Public,  // with any players
    Join,    // in an existing room, by number
    Host,    // in a new private room
};
constexpr std::array<std::string_view, 3> NamesOf(MPType) { return {"Public", "Join", "Host"}; }
