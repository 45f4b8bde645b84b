#pragma once

#include <string>

// The one door through which the drawer opens addresses. They come from a document that may have been downloaded:
// only https ones are opened, and none with characters that no address has.
//
// Our own invented games have their pages at veldaria.invalid, a name that nobody can ever own. Their addresses,
// also within a promotion link, open the little world of that name here.
namespace PromotionAddress {

bool IsInvented(const std::string& address);
// "tidewater_tram" for "https://veldaria.invalid/tidewater-tram"; empty when no world is meant.
std::string WorldOf(const std::string& address);
void Open(const std::string& address);

}  // namespace PromotionAddress
