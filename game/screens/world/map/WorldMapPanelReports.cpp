/*
 * Reports to the statistics services what the player sees and taps on the world map. Vantor gets
 * the country as a number, so a country without one is left out there. The state of ads and
 * network goes to Flurry and depends on no country.
 */
#include "engine/net/Http.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/screens/world/map/WorldMapPanel.h"

namespace {

// The number of a country used by analytics; empty if it has none.
std::string AreaOf(std::string_view code) {
    const int number = Country::NumberOf(code);
    return number == 0 ? std::string() : std::to_string(number);
}

}  // namespace

bool WorldMapPanel::isMapCanCollect(const std::string& code) const {
    return std::ranges::any_of(BuildingsOf(code), &BuildingInfo::CanCollect);
}

void WorldMapPanel::ReportVantorWorldMapShow(const std::string& code) const {
    const std::string area = AreaOf(code);
    // "1" when at least one building of the country can be collected, otherwise "2". A country
    // without buildings gives "2" as well, because any_of is false for an empty range.
    if (!area.empty()) VantorController::ReportWorldMapShow(area, isMapCanCollect(code) ? "1" : "2");
}

void WorldMapPanel::ReportVantorWorldMapClick() const {
    const std::string area = AreaOf(m_countryID);
    if (!area.empty()) VantorController::ReportWorldMapClick(area);
}

void WorldMapPanel::ReportNetAdsState() const {
    const bool hasNet = Http::GetReachability() != Reachability::None;
    FlurryController::LogEvent("world_map_ads",
                               {{"request_ads", AdsController::CanShowIncentivizedAd() ? "has_ads" : "no_ads"},
                                {"network", hasNet ? "has_net" : "no_net"}});
}
