#pragma once

#include <span>
#include <string_view>

// Where a film is shown. All of them can also be opened in the drawer that promotes other games (../../promotion/).
enum class FilmUse { DrawerOnly, Rewarded, Interstitial };

// The short films that are shown in place of videos and other advertising. README.md explains how to add one.
struct FilmInfo {
    std::string_view id;        // "tidewater_tram"
    std::string_view name;      // "Tidewater Tram", the same in all languages
    std::string_view sentence;  // text key of the sentence below the name at the end
    float seconds = 0;
    std::string_view tune;   // name of the sound clip with the music, as long as the film
    std::string_view touch;  // prefix of the touch sounds, followed by 0 to 4 for rising notes
    FilmUse use = FilmUse::DrawerOnly;
};

std::span<const FilmInfo> AllFilms();
const FilmInfo* FindFilmInfo(std::string_view id);  // null if unknown
