// The driver's command for prices, so that scripts don't have to repeat them.

#include "engine/platform/Driver.h"
#include "game/model/economy/PackPrices.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettings.h"

#include <nlohmann/json.hpp>

#ifdef BUILD_DEVELOPMENT

namespace {

int FindPrice(const std::string& what, const std::string& id) {
    if (what == "country") return PriceController::GetThemePrice_Coin(id);
    if (what == "character") return PriceController::GetCharUnlockPrice(id).i_coin;
    const auto pack = what == "pack" ? PackPrices::Of(id) : std::nullopt;
    if (!pack) throw Driver::Error("say video, country CODE, character ID or pack ID");
    return pack->i_gems;
}

Driver::Value Price(const Driver::Arguments& given) {
    const bool isVideo = given.At(0) == "video";  // what it pays
    return {{"gems", isVideo ? GameSettings::Instance().i_adsReward : FindPrice(given.At(0), given.At(1))}};
}

const bool b_hasPriceCommand = Driver::Add("price", "video|country CODE|character ID|pack ID", Price);

}  // namespace

#endif
