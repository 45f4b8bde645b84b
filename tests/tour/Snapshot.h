#pragma once

#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <string>
#include <unordered_map>

// A snapshot of the game's state at one moment. Forked processes have the same objects at the same addresses, so their
// snapshots can be compared.
struct Snapshot {
    std::string s_views;   // open views, the top one first
    std::string s_record;  // saved data and the current game
    struct Appearance {
        uint32_t u_placeHash = 0, u_lookHash = 0;  // u_lookHash also covers texts and sizes
        bool b_isVisible = false;                  // has a picture or text that isn't transparent
        bool operator==(const Appearance&) const = default;
    };
    std::unordered_map<const SceneObject*, Appearance> d_objects;  // the active objects

    static Snapshot Take();
    std::string ToBytes() const;
    static Snapshot FromBytes(const std::string& bytes);
};
