#include "engine/base/Build.h"
#include "engine/data/Checked.h"
#include "engine/data/DateTime.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerDataController.h"

#include <climits>

// Remotely configurable values. Invalid ones are replaced by the defaults given here.

namespace {

constexpr int64_t HEART_SECONDS = 1800, HEART_SECONDS_IN_DEVELOPMENT = 120;
constexpr int TICKET_PRICE = 200, MAX_TICKETS = 1'000'000;

template <class T>
T Read(const char* key, T byDefault, std::type_identity_t<T> lowest, std::type_identity_t<T> highest) {
    return Checked::Read(key, DraveloData::getConfig(key), byDefault, lowest, highest);
}

}  // namespace

int64_t PlayerDataController::ReadHeartSeconds() {
    return Read("recover", HEART_SECONDS, 1, DateTime::SECONDS_PER_YEAR);
}

int64_t PlayerDataController::GetConfigTimeForOneHeart() const {
    return Build::IsDevelopment() ? HEART_SECONDS_IN_DEVELOPMENT : ReadHeartSeconds();
}

int PlayerDataController::GetConfigTrialTheme() const {
    return Read("themetrial", 2 * DateTime::SECONDS_PER_DAY, 0, DateTime::SECONDS_PER_YEAR);
}
int PlayerDataController::GetConfigTrial5_5() const {
    return Read("_55trialtime", 2 * DateTime::SECONDS_PER_DAY, 0, DateTime::SECONDS_PER_YEAR);
}
int PlayerDataController::GetConfigStageInterval() const {
    return Read("single_interstitial", 90, 0, DateTime::SECONDS_PER_YEAR);
}
bool PlayerDataController::GetConfigHeadstartGem() const { return Read("Headstart_gem", 0, 0, INT_MAX) == 1; }
int PlayerDataController::GetConfigNormalHeartCount() const { return Read("health_resultpage_remain", 3, 0, 1000); }
float PlayerDataController::GetConfigShowAdRate() const { return Read("health_resultpage_probability", 0.5f, 0, 1); }
int PlayerDataController::GetConfigSkipAdMaxTimes() const { return Read("interstitial_show", 3, 0, 1000); }

// The configuration lists prices, such as "200;300;400": of the first, second and third country that the player buys.
// The last price also applies to all later ones.
int PlayerDataController::GetConfigThemePriceTicket() const {
    const std::string text = DraveloData::getConfig("tickets");
    std::vector<int> prices;
    for (size_t begin = 0; begin <= text.size();) {
        const size_t end = std::min(text.find(';', begin), text.size());
        const std::optional<int> price = Parse::Int(std::string_view(text).substr(begin, end - begin));
        // The whole list isn't a valid number either: Read logs it and returns the default.
        if (price.value_or(-1) < 0) return Checked::Read("tickets", text, TICKET_PRICE, 0, MAX_TICKETS);
        prices.push_back(std::min(*price, MAX_TICKETS));
        begin = end + 1;
    }
    const int last = static_cast<int>(prices.size()) - 1;
    return prices[static_cast<size_t>(std::clamp(data.ticketBuyThemeTimes, 0, last))];
}
