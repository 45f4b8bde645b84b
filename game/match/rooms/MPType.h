#pragma once

#include "engine/base/Enums.h"

// The type of match chosen by the player.
enum class MPType {
    Public,  // with any players
    Join,    // in an existing room, by number
    Host,    // in a new private room
};
constexpr EnumNames<MPType> NamesOf(MPType) { return {"Public", "Join", "Host"}; }
