#include "game/model/services/FlurryController.h"

#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "game/model/services/ReportFacts.h"

REGISTER_COMPONENT(FlurryController);

namespace {

// Start of each running timed event, in real time.
std::map<std::string, double, std::less<>> d_startTimes;

// Codes start at 1; unknown ones return an empty name.
std::string_view NameOf(std::string_view code, std::initializer_list<std::string_view> names) {
    const size_t index = code.size() == 1 ? static_cast<size_t>(code[0] - '1') : names.size();
    return index < names.size() ? names.begin()[index] : std::string_view();
}

std::string UfoKey(std::string_view gameMode, std::string_view question) {
    return fmt::format("{} - {}", gameMode == "single" ? "single" : "stage", question);
}

std::string_view TimeEventName(std::string_view mode) {
    return NameOf(mode, {"game_time_sp", "game_time_mp", "game_time_stage", "game_time_worldmap"});
}

}  // namespace

void FlurryController::LogEvent(std::string_view name, std::initializer_list<ReportPair> values) {
    EventRecorder::Add("Flurry", name, values);
}

// --- timed events

void FlurryController::LogTimedEvent(std::string_view name, std::initializer_list<ReportPair> values) {
    d_startTimes.insert_or_assign(std::string(name), Clock::RealTime());
    LogEvent(name, values);
}

void FlurryController::EndTimedEvent(std::string_view name) {
    const auto found = d_startTimes.find(name);
    if (found == d_startTimes.end()) return;
    LogEvent(name, "seconds", fmt::format("{:.1f}", Clock::RealTime() - found->second));
    d_startTimes.erase(found);
}

void FlurryController::StartGameTime(std::string_view mode) {
    if (const std::string_view event = TimeEventName(mode); !event.empty()) LogTimedEvent(event);
}

void FlurryController::EndGameTime(std::string_view mode) {
    EndTimedEvent(TimeEventName(mode));
    EndTimedEvent("game_time_total");
}

// --- reports

void FlurryController::Report_UFO_SHOW(std::string_view gameMode, std::string_view playerAction) {
    LogEvent("ufo_show", gameMode, NameOf(playerAction, {"clicked", "skipped"}));
}

void FlurryController::Report_UFO_TYPE(std::string_view gameMode, std::string_view playerAction) {
    LogEvent("ufo_type", gameMode, NameOf(playerAction, {"normal", "free", "iap", "ads"}));
}

void FlurryController::Report_UFO_ADS_SHOW(std::string_view gameMode, std::string_view playerAction) {
    LogEvent("ufo_ads", UfoKey(gameMode, "show"), NameOf(playerAction, {"clicked", "skipped"}));
}

void FlurryController::Report_UFO_ADS_REQUEST(std::string_view gameMode, std::string_view playerAction) {
    LogEvent("ufo_ads", UfoKey(gameMode, "request"), NameOf(playerAction, {"has_ads", "no_ads", "dl_ads"}));
}

void FlurryController::Report_UFO_ADS_NETWORK(std::string_view gameMode, std::string_view playerAction) {
    LogEvent("ufo_ads", UfoKey(gameMode, "network"), NameOf(playerAction, {"no_net", "has_net"}));
}

void FlurryController::Report_Show_Ads(std::string_view eventname) {
    const bool hasNetwork = Http::GetReachability() != Reachability::None;
    LogEvent(eventname, {{"request", ReportFacts::OnAsk().b_hasVideo ? "has_ads" : "no_ads"},
                         {"network", hasNetwork ? "has_net" : "no_net"}});
}

void FlurryController::Report_Click_Ads() {
    LogEvent("ads_clicked");
    LogEvent(ReportFacts::OnAsk().b_isStageMode ? "ads_clicked_stage" : "ads_clicked_single");
}

int FlurryController::CeilingStore(float store) {
    if (!(store >= 0)) return 0;
    const int step = store < 30000 ? 1000 : store < 80000 ? 5000 : 10000;
    const double bucket = std::ceil(store / static_cast<float>(step)) * static_cast<double>(step);
    return static_cast<int>(std::min<double>(bucket, std::numeric_limits<int>::max()));
}
