#pragma once

#include "engine/data/Settings.h"

#include <string>

// What the main network is asked for: the settings' group "advertising". Empty means off.
namespace AdUnits {

inline std::string App() { return Settings::Text("advertising.app"); }
inline std::string Rewarded() { return Settings::Text("advertising.rewarded"); }
inline std::string Interstitial() { return Settings::Text("advertising.interstitial"); }
inline std::string Banner() { return Settings::Text("advertising.banner"); }

// Anything that comes without being asked for: only then there is something to be removed for money.
inline bool DisturbAnybody() { return !Interstitial().empty() || !Banner().empty(); }

}  // namespace AdUnits
