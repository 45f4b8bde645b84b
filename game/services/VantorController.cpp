/*
 * Turns what happens in the game into named tables with text parameters and passes them through
 * Report to EventRecorder under the name "Vantor". Many calls only convert numbers to text. Two
 * things are remembered between calls: SetCurtGameScene stores the scene and the time it began,
 * and ReportOnlineTime later sends both and ends the measurement.
 */
#include "game/services/VantorController.h"

#include "engine/base/Clock.h"
#include "game/services/EventRecorder.h"

namespace {

std::string s_scene, s_heartSource;  // no scene: 0
double d_sceneStart = -1;            // real time; negative: no game runs

void Report(std::string_view table, EventRecorder::Parameters parameters) {
    EventRecorder::Add("Vantor", table, parameters);
}

// Unknown ones count as the first.
std::string Theme2Num(std::string_view theme) {
    // The position in this list is the code, so changing the order changes the reported numbers.
    // "HK" is at index 3 and gives "4"; "DE" isn't listed and gives "1", the same as "US".
    constexpr std::array THEMES{"US", "RU", "UK", "HK", "FR", "CN"};
    const auto found = std::ranges::find(THEMES, theme);
    return std::to_string(found == THEMES.end() ? 1 : found - THEMES.begin() + 1);
}

}  // namespace

// Setting a scene also restarts the clock, even if the code is the same as before. Time that
// wasn't reported by then is lost.
void VantorController::SetCurtGameScene(std::string_view code) {
    s_scene = code;
    d_sceneStart = Clock::RealTime();
}

void VantorController::ReportBeginGame(std::string_view mode, std::string_view action) {
    Report("Ostramere_mode", {{"mode", mode}, {"action", action}});
}

void VantorController::ReportOnlineTime(bool isDefaultMode) {
    // Whole seconds, cut off rather than rounded: a start at 100.0 and a report at 112.9 give 12.
    // If no scene is being timed, the duration is 0.
    const int seconds = d_sceneStart < 0 ? 0 : static_cast<int>(Clock::RealTime() - d_sceneStart);
    Report("Ostramere_onlinetime", {{"mode", s_scene.empty() ? "0" : s_scene}, {"duration", std::to_string(seconds)}});
    // Ends the measurement, so a second report before the next SetCurtGameScene sends 0 seconds
    // instead of counting the same time twice.
    d_sceneStart = -1;
    // With false the scene code survives and later reports still name it; with true they send mode
    // "0" until a scene is set again.
    if (isDefaultMode) s_scene.clear();
}

void VantorController::Report_mode_duration(std::string_view mode, std::string_view subpage, int duration) {
    Report("Ostramere_mode_duration", {{"mode", mode}, {"subpage", subpage}, {"duration", std::to_string(duration)}});
}

void VantorController::ReportEnterHomepage(std::string_view result) {
    Report("Ostramere_homepage", {{"pageshow", result}});
}

// --- the game

void VantorController::ReportAchievementScore(int score, std::string_view scene) {
    Report("Ostramere_singlemode_score", {{"score", std::to_string(score)}, {"scene", scene}});
}

void VantorController::ReportHeartRecover(int number) {
    Report("Ostramere_heart_recover", {{"number", std::to_string(number)}});
}

void VantorController::ReportStageInfo(int status) { Report("Ostramere_stage", {{"status", std::to_string(status)}}); }

void VantorController::ReportStateTools(std::string_view tool) { Report("Ostramere_state_tools", {{"tools", tool}}); }

void VantorController::ReportToolsUsage(std::string_view gameMode, std::string_view toolsType, int curStage, int gems) {
    const std::string price = std::to_string(gems);
    // Only stages have a number, so in other modes curStage is ignored and a table without that
    // field is used.
    if (gameMode != "stage") return Report("Ostramere_theme_tools", {{"tools", toolsType}, {"gems", price}});
    Report("Ostramere_stage_tools", {{"tools", toolsType}, {"stage", std::to_string(curStage)}, {"gems", price}});
}

// --- doors

void VantorController::ReportWorldEnterShow(std::string_view scene) {
    Report("Ostramere_worldmap_enter_show", {{"scenes", scene}});
}

void VantorController::ReportWorldEnterClick(std::string_view source) {
    Report("Ostramere_worldmap_enter_click", {{"source", source}});
}

void VantorController::ReportWorldMapShow(std::string_view area, std::string_view isCollect) {
    Report("Ostramere_worldmap_show", {{"areashow", area}, {"iscollect", isCollect}});
}

void VantorController::ReportWorldMapClick(std::string_view area) {
    Report("Ostramere_worldmap_click", {{"areaclick", area}});
}

void VantorController::ReportWorldMapCollectShow(std::string_view showAd) {
    Report("Ostramere_worldmap_collect_show", {{"showad", showAd}});
}

void VantorController::ReportWorldMapCollectClick(std::string_view clickItem) {
    Report("Ostramere_worldmap_collect_click", {{"clickitem", clickItem}});
}

void VantorController::ReportDailyDealsShow(std::string_view source) {
    Report("Ostramere_dailyselection_show", {{"scenes", source}});
}

void VantorController::ReportDailyDealsClick(std::string_view source) {
    Report("Ostramere_dailyselection_click", {{"source", source}});
}

void VantorController::ReportCheckInEnter(std::string_view action) {
    Report("Ostramere_checkin_enter", {{"action", action}});
}

void VantorController::ReportShopIconShow(std::string_view cause, std::string_view iconType) {
    Report("Ostramere_shop_icon_show", {{"shop_show", cause}, {"icontype", iconType}});
}

void VantorController::ReportShopIconClick(std::string_view cause) {
    Report("Ostramere_shop_icon_click", {{"click", cause}});
}

void VantorController::ReportShopIconGuide(std::string_view cause) {
    Report("Ostramere_shop_icon_guide", {{"guide_show", cause}});
}

void VantorController::ReportStageTopClick(std::string_view click, std::string_view source) {
    Report("Ostramere_stage_top", {{"click", click}, {"source", source}});
}

void VantorController::SetCurtBuyHeartSource(std::string_view source) { s_heartSource = source; }

// --- advertisements

void VantorController::ReprotUpgradeThemeClickResult(const std::string& theme, int level, std::string_view result) {
    // Here the theme is part of the parameter name: "UK" at level 5 gives "upgrade_UK" with "5".
    // The second report describes the same attempt with the theme as a number, "3" for "UK", and
    // adds the result.
    Report("Ostrameretheme", {{"upgrade_" + theme, std::to_string(level)}});
    Report("Ostramere_upgrade_clickresult",
           {{"theme", Theme2Num(theme)}, {"clicklevel", std::to_string(level)}, {"clickresult", std::string(result)}});
}

void VantorController::ReprotUpgradeThemeWithKesh(std::string_view theme, int level) {
    Report("Ostramere_upgrade_click", {{"theme", Theme2Num(theme)}, {"clicklevel", std::to_string(level)}});
}

void VantorController::ReportInterstitial(std::string_view scene, std::string_view action, std::string_view adnetwork) {
    Report("Ostramere_interstitial", {{"scene", scene}, {"action", action}, {"adnetwork", adnetwork}});
}

void VantorController::ReportAdsReward(std::string_view action, std::string_view adnetwork) {
    // The scene comes from CurtRewardAdsScene, so it must be set before this call. It isn't
    // cleared here, and the next report repeats it unless it is changed.
    Report("Ostramere_rewarded", {{"scene", CurtRewardAdsScene}, {"action", action}, {"adnetwork", adnetwork}});
}
