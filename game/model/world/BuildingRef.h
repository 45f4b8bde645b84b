#pragma once

#include <string_view>

class BuildingInfo;

// Holds a building of the player over time. By its place: the player's record may be read anew meanwhile.
class BuildingRef {
public:
    BuildingRef() = default;
    BuildingRef(const BuildingInfo* building);  // none when the player doesn't hold it

    BuildingInfo* Get() const;
    BuildingInfo* operator->() const { return Get(); }
    BuildingInfo& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

private:
    std::string_view s_country;  // of MAP_COUNTRIES
    int i_index = 0;
};
