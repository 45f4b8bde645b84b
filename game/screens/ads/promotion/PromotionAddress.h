#pragma once

#include <string>

// Opens all addresses for the drawer of other games. They come from a document that may have been downloaded, so only
// https addresses without invalid characters are opened.
//
// Our own invented games have pages at veldaria.invalid, a reserved domain that nobody can register. Their addresses,
// also within a promotion link, open the film of that name inside the game.
namespace PromotionAddress {

bool IsInvented(const std::string& address);
// Returns "tidewater_tram" for "https://veldaria.invalid/tidewater-tram", or an empty string if it isn't the address of
// a film.
std::string FilmOf(const std::string& address);
void Open(const std::string& address);

}  // namespace PromotionAddress
