#include "game/model/services/AppsFlyerController.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "game/model/economy/IAPController.h"
#include "game/model/services/EventRecorder.h"
#include "game/model/shell/TimeController.h"
#include "game/records/InAppPurchaseInfo.h"

#include <algorithm>

REGISTER_COMPONENT(AppsFlyerController);

namespace {

// --- purchases

// Some stores use another name for a pack.
struct Product {
    std::string_view s_name, s_otherName, s_contentType, s_revenue;
};
constexpr std::array<Product, 30> contentTypeAndRevenue{{
    {"bundle1", "bundle1", "package_1", "10.2"},
    {"bundle2", "bundle2", "package_2", "25.2"},
    {"bundle3", "bundle3", "package_3", "35.7"},
    {"headstartbuilding", "headstartBuilding", "package_4", "4.5"},
    {"doublegem", "doubleGem", "package_5", "4.5"},
    {"freeitemtwotimes", "freeItemTwoTimes", "package_6", "10.2"},
    {"freeitemfivetimes", "freeItemFiveTimes", "package_7", "19.2"},
    {"noads", "noads", "no_ads", "2.7"},
    {"coinpack1", "coinPack1", "gems_1", "0.9"},
    {"coinpack2", "coinPack2", "gems_2", "4.5"},
    {"coinpack3", "coinPack3", "gems_3", "10.2"},
    {"coinpack4", "coinPack4", "gems_4", "19.2"},
    {"hearts_10", "hearts_low", "hearts_1", "0.9"},
    {"hearts_50", "hearts_m", "hearts_2", "2.9"},
    {"hearts_200", "hearts_l", "hearts_3", "4.5"},
    {"ustheme", "ustheme", "US", "4.5"},
    {"rustheme", "rustheme", "RU", "4.5"},
    {"uktheme", "uktheme", "UK", "4.5"},
    {"qxtheme", "qxtheme", "HK", "4.5"},
    {"frtheme", "frtheme", "FR", "4.5"},
    {"cntheme", "cntheme", "CN", "4.5"},
    {"ustheme_sale", "ustheme_sale", "US_off", "2.7"},
    {"rustheme_sale", "rustheme_sale", "RU_off", "2.7"},
    {"uktheme_sale", "uktheme_sale", "UK_off", "2.7"},
    {"qxtheme_sale", "qxtheme_sale", "HK_off", "2.7"},
    {"frtheme_sale", "frtheme_sale", "FR_off", "2.7"},
    {"cntheme_sale", "cntheme_sale", "CN_off", "2.7"},
    {"expand5", "expand5", "5x5", "3.0"},
    {"expand6", "expand6", "6x6", "7.0"},
    {"expand5and6", "expand5and6", "5x6", "8.0"},
}};

// --- return on the second day
constexpr const char *FIRST_TIME_KEY = "firstLoginTime", *IS_FIRST_KNOWN_KEY = "firstLoginFlag",
                     *RETENTION_DONE_KEY = "twoDayRententionFlag";

}  // namespace

void AppsFlyerController::OnFirstFrame() {
    IAPController::OnPurchaseSuccess.Add(this, &AppsFlyerController::trackRichEvent);
    twoDayRentention();
}

void AppsFlyerController::OnPause(bool paused) {
    if (!paused) twoDayRentention();
}

void AppsFlyerController::trackRichEvent(const InAppPurchaseInfo& product) {
    if (!IAPController::b_costRealMoney) return;
    const std::string& identifier = product.productIdentifier;
    const std::string name = identifier.substr(identifier.rfind('.') + 1);  // without the publisher's prefix
    const auto found = std::ranges::find_if(contentTypeAndRevenue, [&name](const Product& entry) {
        return entry.s_name == name || entry.s_otherName == name;
    });
    if (found == contentTypeAndRevenue.end()) return Log::Info("reports: unknown price for '{}'", name);
    EventRecorder::Add("AppsFlyer", "af_level_achieved",
                       {{"af_content_id", found - contentTypeAndRevenue.begin() + 1},
                        {"af_content_type", found->s_contentType},
                        {"af_revenue", found->s_revenue},
                        {"af_currency", "USD"}});
}

void AppsFlyerController::twoDayRentention() {
    if (Preferences::Int(RETENTION_DONE_KEY) == 1) return;
    const int64_t now = TimeController::currentTime().Ticks();
    int64_t first = now;
    if (Preferences::Int(IS_FIRST_KNOWN_KEY) == 0) {
        Preferences::SetText(FIRST_TIME_KEY, std::to_string(now));
        Preferences::SetInt(IS_FIRST_KNOWN_KEY, 1);
    } else {
        first = std::clamp<int64_t>(Parse::Int64(Preferences::Text(FIRST_TIME_KEY)).value_or(now), 0, 2 * now);
    }
    constexpr int64_t DAY = DateTime::TICKS_PER_DAY;
    const int64_t begin = first / DAY * DAY + DAY, end = begin + DAY;
    if (begin < now && now < end) EventRecorder::Add("AppsFlyer", "af_day2_rentention", {{"day", "2"}});
    if (begin < now && now != end) Preferences::SetInt(RETENTION_DONE_KEY, 1);
}
