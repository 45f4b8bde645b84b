#pragma once

#include "game/model/shell/PlatformSettings.h"

#include <string>

// A promoted game as older documents described it. CPUnitData has taken its place.
struct App {
    std::string appID;
    PlatformType platform = PlatformType::GooglePlay;
    std::string storeURL, icon, name, urlScheme;
    std::string banner_landscape_small, banner_landscape_medium, banner_landscape_rounded;
    std::string banner_portrait_small, banner_portrait_medium;
    std::string video_low, video_standard;
    int priority = 0;

    // Has all that is needed to show it: everything but the tall middle banner, the videos and the priority.
    static bool CheckAppValid(const App& app) {
        for (const std::string* needed :
             {&app.appID, &app.storeURL, &app.icon, &app.name, &app.urlScheme, &app.banner_landscape_small,
              &app.banner_landscape_medium, &app.banner_landscape_rounded, &app.banner_portrait_small}) {
            if (needed->empty()) return false;
        }
        return true;
    }
};
