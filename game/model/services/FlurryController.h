#pragma once

#include "engine/scene/Component.h"
#include "game/model/services/EventRecorder.h"

#include <initializer_list>
#include <string_view>

// Keyed events for statistics, with one function per report, and timed events.
//
// A game mode is "single" or "stage".
class FlurryController : public Component {
public:
    static void LogEvent(std::string_view name, std::initializer_list<ReportPair> values = {});
    static void LogEvent(std::string_view name, std::string_view key, const ReportValue& value) {
        LogEvent(name, {{key, value}});
    }

    // Reported at the start, and at the end with the duration in seconds. Starting it again restarts the time.
    static void LogTimedEvent(std::string_view name, std::initializer_list<ReportPair> values = {});
    static void LogTimedEvent(std::string_view name, std::string_view key, const ReportValue& value) {
        LogTimedEvent(name, {{key, value}});
    }
    static void EndTimedEvent(std::string_view name);

    // Time per game mode. Called by VantorController when the scene changes.
    static void StartTotalTime() { LogTimedEvent("game_time_total"); }
    static void StartGameTime(std::string_view mode);
    static void EndGameTime(std::string_view mode);  // also reports the total time

    // --- The saucer
    static void Report_UFO_SHOW(std::string_view gameMode, std::string_view playerAction);  // 1 clicked, 2 skipped
    // 1 normal, 2 free, 3 offer, 4 video
    static void Report_UFO_TYPE(std::string_view gameMode, std::string_view playerAction);
    static void Report_UFO_ADS_SHOW(std::string_view gameMode, std::string_view playerAction);  // 1 clicked, 2 skipped
    // 1 available, 2 none, 3 loading
    static void Report_UFO_ADS_REQUEST(std::string_view gameMode, std::string_view playerAction);
    static void Report_UFO_ADS_NETWORK(std::string_view gameMode, std::string_view playerAction);  // 1 none, 2 some

    // --- Videos: whether a video and a network are available, and whether the player presses the button
    static void Report_Show_Ads(std::string_view eventname);
    static void Report_AdBtn_Show() { Report_Show_Ads("ads"); }
    static void Report_Click_Ads();
    static void Report_Click_Ads_success() { LogEvent("ads_watched"); }
    static void Report_Click_Ads_WorldMap() { LogEvent("ads_clicked_worldMap"); }

    // --- Continuing after getting stuck
    static void Report_Single_Game_Network() { Report_Show_Ads("sp_continue"); }
    static void Report_Single_Game_Click(bool continued) {
        LogEvent("sp_continue", "show", continued ? "clicked" : "skipped");
    }
    static void Report_Reorder_continue_click(std::string_view clickType) {
        LogEvent("sp_continue", "show", clickType);
    }
    static void Report_Reorder_Buy() { LogEvent("sp_continue_clicked_buy"); }

    // --- Trials, rewards, larger boards
    static void Report_Trial5_5(bool isTrial) { LogEvent("sp_hs", "5x5", isTrial ? "clicked" : "skipped"); }
    static void Report_DailyReward(std::string_view btnType, const ReportValue& day) {
        LogEvent("Daily Reward", {{"Get", btnType}, {"Days", day}});
    }
    static void Report_DailyRewardGet(std::string_view btnType, const ReportValue& day) {
        LogEvent("Daily Reward Get", day.s_text, btnType);
    }
    static void Report_Expand_Buy(std::string_view type) { LogEvent("expend_buy", "type", type); }
    static void Report_Expand_Click(std::string_view source) { LogEvent("expend_buy", "from", source); }

    static int CeilingStore(float store);  // upper limit of the range: 35000 for 30001

    void OnFirstFrame() override { StartTotalTime(); }
};
