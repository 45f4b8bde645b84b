#include "game/screens/ads/promotion/PromotionAddress.h"

#include "engine/base/Log.h"
#include "engine/platform/Desktop.h"
#include "game/model/services/UnavailableService.h"
#include "game/screens/ads/clips/ClipCover.h"
#include "game/screens/ads/clips/films/Film.h"
#include "game/screens/ads/clips/films/Films.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr std::string_view HTTPS_PREFIX = "https://", INVENTED_PREFIX = "https://veldaria.invalid/",
                           LINK_PARAMETER = "?link=";

bool IsOpenable(const std::string& address) {
    const auto isPlain = [](unsigned char c) {
        return c > ' ' && c < 0x7F &&
               std::string_view("\"'<>\\^`{|}").find(static_cast<char>(c)) == std::string_view::npos;
    };
    return address.starts_with(HTTPS_PREFIX) && std::ranges::all_of(address, isPlain);
}

}  // namespace

namespace PromotionAddress {

bool IsInvented(const std::string& address) { return address.starts_with(INVENTED_PREFIX); }

std::string FilmOf(const std::string& address) {
    const size_t link = address.find(LINK_PARAMETER);
    if (link != std::string::npos) return FilmOf(address.substr(link + LINK_PARAMETER.size()));
    if (!IsInvented(address)) return {};
    std::string film = address.substr(INVENTED_PREFIX.size(),
                                      address.find_first_of("/?&#", INVENTED_PREFIX.size()) - INVENTED_PREFIX.size());
    std::ranges::replace(film, '-', '_');
    return film;
}

void Open(const std::string& address) {
    if (!Ensure(IsOpenable(address), "promotion: address not opened, it isn't a valid https address: '{}'", address))
        return;
    if (!IsInvented(address)) {
        Desktop::OpenAddress(address);
        return;
    }
    const std::string id = FilmOf(address);
    const FilmInfo* film = FindFilmInfo(id);
    if (!film || !Films::FindFunction(film->id)) {
        Log::Info("promotion: unknown film '{}'", id);
        return UnavailableService::OnRequested();
    }
    ShowFilm(*film, {});
}

}  // namespace PromotionAddress
