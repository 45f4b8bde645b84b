#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <string>
#include <unordered_map>

// All that can be told of one moment of the game. Copies of a running program know the same objects by the same
// address, so what one of them saw can be compared with what another sees.
struct Sight {
    std::string s_views;   // the opened ones, the top first
    std::string s_record;  // what the player has, and his game
    struct Look {
        uint32_t u_place = 0, u_colours = 0;  // and texts, and sizes
        bool operator==(const Look&) const = default;
    };
    std::unordered_map<const SceneObject*, Look> d_objects;  // those that are on, as they are drawn

    static Sight Take();
    std::string ToBytes() const;
    static Sight FromBytes(const std::string& bytes);
};
