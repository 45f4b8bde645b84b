#pragma once

#include <string_view>

class BuildingInfo;

// A persistent reference to a building of the player. Stores its position, because the player's record may be reloaded.
class BuildingRef {
public:
    BuildingRef() = default;
    BuildingRef(const BuildingInfo* building);  // empty if the player doesn't own it

    BuildingInfo* Get() const;
    BuildingInfo* operator->() const { return Get(); }
    BuildingInfo& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

private:
    std::string_view s_country;  // an element of MAP_COUNTRIES
    int i_index = 0;
};
