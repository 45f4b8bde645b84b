#pragma once

#include "engine/data/Settings.h"

#include <string>

// Ad unit ids of the main network, from the settings group "advertising". Empty: disabled.
namespace AdUnits {

inline std::string App() { return Settings::Text("advertising.app"); }
inline std::string Rewarded() { return Settings::Text("advertising.rewarded"); }
inline std::string Interstitial() { return Settings::Text("advertising.interstitial"); }
inline std::string Banner() { return Settings::Text("advertising.banner"); }

// Whether any advertisements appear unrequested. Only then can the player pay to remove them.
inline bool HasIntrusiveAds() { return !Interstitial().empty() || !Banner().empty(); }

}  // namespace AdUnits
