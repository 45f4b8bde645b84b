/*
 * Holds the table of films and looks up its rows by id. The results point into the constant table,
 * so they stay valid while the program runs and nobody has to release them.
 */
#include "game/screens/ads/clips/films/Films.h"

#include <algorithm>

namespace {

// The rows without a use at the end take the default from the struct, DrawerOnly.
constexpr FilmInfo FILMS[] = {
    {"lantern_post", "Lantern Post", "film_lantern_post", 20, "music/lantern_post", "sounds/clip_bell",
     FilmUse::Rewarded},
    {"tidewater_tram", "Tidewater Tram", "film_tidewater_tram", 18, "music/tidewater_tram", "sounds/clip_drop",
     FilmUse::Rewarded},
    {"clock_garden", "The Clock Garden", "film_clock_garden", 16, "music/clock_garden", "sounds/clip_tick",
     FilmUse::Rewarded},
    {"nine_cats", "Nine Cats of Harrow Quay", "film_nine_cats", 15, "music/nine_cats", "sounds/clip_tick",
     FilmUse::Rewarded},
    {"paper_express", "Paper Express", "film_paper_express", 7, "music/paper_express", "sounds/clip_puff",
     FilmUse::Interstitial},
    {"pocket_orchard", "Pocket Orchard", "film_pocket_orchard", 6, "music/pocket_orchard", "sounds/clip_bell",
     FilmUse::Interstitial},
    {"lighthouse_library", "Lighthouse Library", "film_lighthouse_library", 8, "music/lighthouse_library",
     "sounds/clip_bell"},
    {"cloud_inn", "Cloud Inn", "film_cloud_inn", 8, "music/cloud_inn", "sounds/clip_drop"},
};

}  // namespace

std::span<const FilmInfo> AllFilms() { return FILMS; }

const FilmInfo* FindFilmInfo(std::string_view id) {
    // Compares the whole id, row by row. The first match wins, so a second row with the same id
    // could not be found.
    const auto* found = std::ranges::find(FILMS, id, &FilmInfo::id);
    return found == std::end(FILMS) ? nullptr : found;
}
