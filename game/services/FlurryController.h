#pragma once

#include <string_view>

// Keyed events for statistics: kept by the recorder.
class FlurryController {
public:
    static void LogEvent(std::string_view name);
    static void LogEvent(std::string_view name, std::string_view key, std::string_view value);
    // Its duration counts too, where there is a service.
    static void LogTimedEvent(std::string_view name, std::string_view key, std::string_view value);

    static void Report_Click_Ads_WorldMap() { LogEvent("ads_clicked_worldMap"); }
    static void Report_Click_Ads_success() { LogEvent("ads_watched"); }

    static int CeilingStore(int score);  // the bucket: 31000 is in 35000
};
