/*
 * Converts a building into its country and index once, then looks the record up again at each
 * access.
 */
#include "game/model/world/BuildingRef.h"

#include "game/model/player/PlayerData.h"

BuildingRef::BuildingRef(const BuildingInfo* building) {
    const auto& countries = PlayerData::Instance().countryBuildingData;
    if (!building || !countries) return;
    const auto [country, index] = countries->Find(*building);
    const auto known = std::ranges::find(MAP_COUNTRIES, country);
    if (known == MAP_COUNTRIES.end()) return;
    // Taken from MAP_COUNTRIES, not from the player data, so the view stays valid when that data
    // is replaced.
    s_country = *known;
    i_index = index;
}

BuildingInfo* BuildingRef::Get() const {
    auto& countries = PlayerData::Instance().countryBuildingData;
    return countries && !s_country.empty() ? countries->GetSingleBuildInfo(s_country, i_index) : nullptr;
}
