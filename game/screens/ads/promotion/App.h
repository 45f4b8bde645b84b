#pragma once

#include "game/model/shell/PlatformSettings.h"

#include <string>

// A promoted game in an older format, since replaced by CPUnitData.
struct App {
    std::string appID;
    PlatformType platform = PlatformType::GooglePlay;
    std::string storeURL, icon, name, urlScheme;
    std::string banner_landscape_small, banner_landscape_medium, banner_landscape_rounded;
    std::string banner_portrait_small, banner_portrait_medium;
    std::string video_low, video_standard;
    int priority = 0;

    // Returns whether all required fields are set. The tall middle banner, the videos and the priority are optional.
    static bool CheckAppValid(const App& app) {
        for (const std::string* needed :
             {&app.appID, &app.storeURL, &app.icon, &app.name, &app.urlScheme, &app.banner_landscape_small,
              &app.banner_landscape_medium, &app.banner_landscape_rounded, &app.banner_portrait_small}) {
            if (needed->empty()) return false;
        }
        return true;
    }
};
