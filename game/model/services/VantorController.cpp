/*
 * Turns calls of the report functions into events for EventRecorder, and measures the time at the
 * current location. Report pairs a table's keys with the given values and fills in time and
 * network itself. SetCurtGameScene or a resume starts the timer, OnFrame adds to it, and
 * ReportOnlineTime, which a pause also calls, sends and stops it. The timer and the labels are
 * static, so all callers share them.
 */
#include "game/model/services/VantorController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "game/model/services/FlurryController.h"
#include "game/records/Countries.h"

#include <array>
#include <cassert>
#include <cmath>

REGISTER_COMPONENT(VantorController);

namespace {

constexpr double MAX_SCENE_SECONDS = 80000;  // seconds; longer times are considered invalid
constexpr double NETWORK_CACHE_SECONDS = 1;  // querying the state of the network is slow

void RecordEvent(const char* event) { EventRecorder::Add("Vantor", event); }

}  // namespace

// Assigns the values in order to the keys that aren't filled in automatically.
void VantorController::Report(const VantorTable& table, std::initializer_list<ReportValue> values) {
    std::vector<ReportPair> pairs;
    pairs.reserve(values.size() + 2);
    const ReportValue* value = values.begin();
    // With END_GAME_PANEL and {2, 1}, uptime is filled in, endcard takes 2, network is filled in
    // and source takes 1.
    for (std::string_view rest = table.s_keys; !rest.empty();) {
        const std::string_view key = rest.substr(0, rest.find(' '));
        // The last key has no space after it, so the removal is limited to what is left.
        rest.remove_prefix(std::min(key.size() + 1, rest.size()));
        if (key == "uptime") {
            pairs.push_back({key, GetCurrentTime()});
        } else if (key == "network") {
            pairs.push_back({key, GetNetworkState()});
        } else {
            // Each key that isn't automatic uses up one value, so a call must pass exactly as
            // many.
            assert(value != values.end() && "a table without a value for each key");
            pairs.push_back({key, *value++});
        }
    }
    assert(value == values.end() && "more values than keys");
    EventRecorder::Add("Vantor", table.s_name, pairs);
}

std::string VantorController::GetCurrentTime() {
    return std::to_string(static_cast<int64_t>(std::nearbyint(Clock::WallTime())));
}

std::string VantorController::GetNetworkState() {
    static double askedAt = -1;
    static bool isThere = false;
    const double now = Clock::RealTime();
    // Asked at 10.0, the answer still serves at 10.6 and is renewed at 11.2. It is also renewed if
    // the clock has gone back, or it could stay for long.
    if (askedAt < 0 || now < askedAt || now - askedAt > NETWORK_CACHE_SECONDS) {
        askedAt = now;
        isThere = Http::GetReachability() != Reachability::None;
    }
    return isThere ? "1" : "4";
}

void VantorController::SetCurtBuyHeartSource(std::string_view scene) { CurtBuyHeartSource = scene; }

// --- location in the game

void VantorController::TimerBegin() {
    d_sceneSeconds = 0;
    b_isDuringGame = true;
}

void VantorController::TimerStop() {
    d_sceneSeconds = 0;
    b_isDuringGame = false;
}

void VantorController::SetCurtGameScene(std::string_view scene) {
    s_curtGameScene = scene;
    // Whatever the timer holds is dropped, not reported, so ReportOnlineTime has to run before a
    // change of location.
    TimerBegin();
    FlurryController::StartGameTime(s_curtGameScene);
}

void VantorController::ReportOnlineTime(bool isDefaultMode) {
    const auto seconds = static_cast<int64_t>(d_sceneSeconds);
    if (d_sceneSeconds > MAX_SCENE_SECONDS) Log::Error("ReportOnlineTime,dur:{}", seconds);
    Report(VantorConstants::ONLINE_TIME, {s_curtGameScene, seconds});
    // Only after the report, as this clears the seconds. The scene stays, because EndGameTime and
    // a later resume need it.
    TimerStop();
    FlurryController::EndGameTime(s_curtGameScene);
    // Must come last, since it replaces the scene that has just been ended.
    if (isDefaultMode) SetCurtGameScene("0");
}

// --- reports with additional values

void VantorController::ReportAchievementScore(Value score, Value scene) {
    const int side = ReportFacts::OnAsk().i_boardSide;
    // Boards are numbered from side 4: 4 gives 1, 5 gives 2.
    Report(VantorConstants::ACHIEVEMENT_SCORE, {score, scene, side - 3});
}

void VantorController::ReportToolsUsage(std::string_view gameMode, Value toolsType, Value curStage, Value gems) {
    if (gameMode == "single") return Report(VantorConstants::TOOLS_USAGE_SINGLE, {toolsType, gems});
    Report(VantorConstants::TOOLS_USAGE_STAGE, {toolsType, curStage, gems});
}

void VantorController::ReportStageInfo(Value status) {
    const ReportFacts facts = ReportFacts::OnAsk();
    const auto seconds = static_cast<int>(std::nearbyint(facts.f_stageSeconds));
    Report(VantorConstants::EVENT_STAGE_INFO, {facts.i_stage, facts.i_stagePlays, status, seconds, facts.i_stageScore});
}

void VantorController::ReportStateTools(Value itemid) {
    const ReportFacts facts = ReportFacts::OnAsk();
    if (facts.b_isStageMode) Report(VantorConstants::EVENT_STAGE_TOOLS, {itemid, facts.i_stage});
}

std::string VantorController::Theme2Num(std::string_view theme) {
    // A theme that NumberOf puts below 1 is reported as 1.
    return std::to_string(std::max(1, Country::NumberOf(theme)));
}

void VantorController::ReprotUpgradeThemeClickResult(const std::string& theme, Value level, Value result) {
    EventRecorder::Add("Vantor", VantorConstants::EVENT_UPGRADE_THEME, {{"upgrade_" + theme, level}});
    Report(VantorConstants::EVENT_UPGRADE_THEME_CLICKRESULT, {Theme2Num(theme), level, result});
}

void VantorController::ReportBuyTheme(Value result, std::string_view theme, Value gemCount) {
    const int times = ReportFacts::OnAsk().i_themesForTickets;
    Report(VantorConstants::STAGE_TICKET_BUY_THEME, {result, Theme2Num(theme), times, gemCount});
}

std::string VantorController::AdNetworkToVantorCommon(std::string_view adnetwork) {
    const std::string other = Settings::Text("reports.videoNetwork");
    const std::array<std::pair<std::string_view, const char*>, 4> codes{
        {{"admob", "1"}, {other, "2"}, {"ironsource", "3"}, {"Custom", "4"}}};
    for (const auto& [name, code] : codes) {
        // An empty name would be found in every text and give each network after admob the code 2.
        // Otherwise a part of the text suffices, and the first match wins.
        if (!name.empty() && adnetwork.find(name) != std::string_view::npos) return code;
    }
    return "0";
}

void VantorController::ReportAdsReward(Value adsState, std::string_view adnetwork) {
    Report(VantorConstants::ADS_REWARD,
           {CurtRewardAdsScene, adsState, ReportFacts::OnAsk().b_adsRemoved, AdNetworkToVantorCommon(adnetwork)});
}

// --- life cycle

void VantorController::OnCreate() {
    Instance = this;
    // Starting is recorded with the same event as returning from a pause.
    RecordEvent("onResume");
}

void VantorController::OnFrame() {
    if (b_isDuringGame) d_sceneSeconds += Clock::FrameTime();
}

void VantorController::OnPause(bool paused) {
    RecordEvent(paused ? "onPause" : "onResume");
    // Stops the timer, so that the time away isn't counted; TimerBegin below starts it again from
    // zero at the same location.
    if (paused) return ReportOnlineTime(false);
    if (ReportFacts::OnAsk().b_isAtTitle) ReportEnterHomepage("1");
    TimerBegin();
    FlurryController::StartTotalTime();
    FlurryController::StartGameTime(s_curtGameScene);
}

void VantorController::OnQuit() { RecordEvent("onGameExit"); }
