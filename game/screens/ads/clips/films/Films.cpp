#include "game/screens/ads/clips/films/Films.h"

#include <algorithm>

namespace {

constexpr FilmInfo WORLDS[] = {
    {"lantern_post", "Lantern Post", "world_lantern_post", 20, "music/lantern_post", "sounds/clip_bell",
     FilmUse::Rewarded},
    {"tidewater_tram", "Tidewater Tram", "world_tidewater_tram", 18, "music/tidewater_tram", "sounds/clip_drop",
     FilmUse::Rewarded},
    {"clock_garden", "The Clock Garden", "world_clock_garden", 16, "music/clock_garden", "sounds/clip_tick",
     FilmUse::Rewarded},
    {"nine_cats", "Nine Cats of Harrow Quay", "world_nine_cats", 15, "music/nine_cats", "sounds/clip_tick",
     FilmUse::Rewarded},
    {"paper_express", "Paper Express", "world_paper_express", 7, "music/paper_express", "sounds/clip_puff",
     FilmUse::Interstitial},
    {"pocket_orchard", "Pocket Orchard", "world_pocket_orchard", 6, "music/pocket_orchard", "sounds/clip_bell",
     FilmUse::Interstitial},
    {"lighthouse_library", "Lighthouse Library", "world_lighthouse_library", 8, "music/lighthouse_library",
     "sounds/clip_bell"},
    {"cloud_inn", "Cloud Inn", "world_cloud_inn", 8, "music/cloud_inn", "sounds/clip_drop"},
};

}  // namespace

std::span<const FilmInfo> AllFilms() { return WORLDS; }

const FilmInfo* FindFilmInfo(std::string_view id) {
    const auto* found = std::ranges::find(WORLDS, id, &FilmInfo::id);
    return found == std::end(WORLDS) ? nullptr : found;
}
