/*
 * Reads the player's tuning numbers from the configuration texts, each with a fallback. ConfigInt
 * falls back quietly, Expect reports it through Ensure, and heart times and ticket prices have
 * stricter readers of their own. Texts are parsed anew on each call, so a changed configuration
 * counts at once.
 */
#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "game/data/DraveloData.h"
#include "game/data/PlayerDataController.h"

// Numbers that can be changed from outside. A text that is no number gives the value here.

namespace {

constexpr int64_t HEART_SECONDS = 1800, HEART_SECONDS_IN_DEVELOPMENT = 120;
constexpr int TRIAL_PAUSE = 172800;  // two days
constexpr int TICKET_PRICE = 200;

int ConfigInt(const char* key, int byDefault) { return Parse::Int(DraveloData::getConfig(key)).value_or(byDefault); }

template <class T>
T Expect(const char* reader, const std::optional<T>& value, T byDefault) {
    // Ensure tests whether the optional holds a number, so a configured 0 is kept and not
    // replaced.
    return Ensure(value, "{}: the configured value is no number, using {}", reader, byDefault) ? *value : byDefault;
}

}  // namespace

int64_t PlayerDataController::ReadHeartSeconds() {
    static std::string s_reported;  // hearts are counted often: one message for each wrong text
    const std::string text = DraveloData::getConfig("recover");
    const int64_t seconds = Parse::Int64(text).value_or(0);
    // Zero and negative times are refused like unreadable ones, so callers get a positive number
    // of seconds.
    if (seconds > 0) return seconds;
    if (s_reported != text) Log::Error("hearts: one in '{}' seconds can't be, using {}", text, HEART_SECONDS);
    // Remembers only the last wrong text: a different one is reported again, the same one isn't.
    s_reported = text;
    return HEART_SECONDS;
}

int64_t PlayerDataController::GetConfigTimeForOneHeart() const {
    // A development build ignores the configured time altogether.
    return Build::IsDevelopment() ? HEART_SECONDS_IN_DEVELOPMENT : ReadHeartSeconds();
}

int PlayerDataController::GetConfigTrialTheme() const { return ConfigInt("themetrial", TRIAL_PAUSE); }
int PlayerDataController::GetConfigTrial5_5() const { return ConfigInt("_55trialtime", TRIAL_PAUSE); }
int PlayerDataController::GetConfigStageInterval() const { return ConfigInt("single_interstitial", 90); }
// Only 1 switches it on; other numbers count as off.
bool PlayerDataController::GetConfigHeadstartGem() const { return ConfigInt("Headstart_gem", 0) == 1; }

int PlayerDataController::GetConfigNormalHeartCount() const {
    return Expect("GetConfigNormalHeartCount", Parse::Int(DraveloData::getConfig("health_resultpage_remain")), 3);
}

float PlayerDataController::GetConfigShowAdRate() const {
    return Expect("GetConfigShowAdRate", Parse::Float(DraveloData::getConfig("health_resultpage_probability")), 0.5f);
}

int PlayerDataController::GetConfigSkipAdMaxTimes() const {
    return Expect("GetConfigSkipAdMaxTimes", Parse::Int(DraveloData::getConfig("interstitial_show")), 3);
}

int PlayerDataController::GetConfigThemePriceTicket() const {
    const std::string text = DraveloData::getConfig("tickets");
    std::vector<int> prices;
    // With <=, the part after a final ';' is still read, and the loop runs at least once.
    // "200;300" gives 200 from begin 0 and 300 from begin 4; begin 8 is past size 7 and ends it.
    for (size_t begin = 0; begin <= text.size();) {
        const size_t end = std::min(text.find(';', begin), text.size());
        const std::optional<int> price = Parse::Int(std::string_view(text).substr(begin, end - begin));
        // One unreadable part discards the whole list in favour of the single default price.
        if (!price) return Expect("GetConfigThemePriceTicket", price, TICKET_PRICE);
        prices.push_back(*price);
        begin = end + 1;
    }
    const int last = static_cast<int>(prices.size()) - 1;
    // Each theme bought with tickets moves one price on, and the last price holds from there: with
    // "200;300", 0 purchases cost 200, and 1 or 5 cost 300. The list can't be empty here, so the
    // clamp has a valid range.
    return prices[static_cast<size_t>(std::clamp(data.ticketBuyThemeTimes, 0, last))];
}
