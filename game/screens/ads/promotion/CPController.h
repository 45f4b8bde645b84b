#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Routine.h"
#include "game/records/CPData.h"

#include <string>
#include <string_view>

// Services for the drawer of other games: loads their pictures, checks whether they are installed, and builds links to
// them.
class CPController {
public:
    // Raised for every loaded picture; true: the high-resolution version.
    static inline Event<const CPUnitData&, const TexturePtr&, bool> OnImageFetched{"CPController.OnImageFetched"};

    static CPController& GetInstance();

    // Returns the game's id on the current platform, or an empty string.
    static std::string getBundleID(const CPUnitData& cpUnitData);

    // Start this routine on the component that needs the picture, so that it ends with it. A path without a scheme is a
    // packaged picture below "promotion/"; anything else is downloaded, as a PNG of limited size.
    Routine fetchImage(CPUnitData cpUnitData, bool targetHDImage) const;
    static bool shouldUseHDSize();

    // The URL scheme is only used on other platforms.
    static bool isAppInstalled(std::string_view urlScheme, const std::string& bundleID);
    static void openInstalledApp(std::string_view urlScheme, const std::string& bundleID);

    // Returns a link to the game's page that tells the game where the player came from, see DyanmicLinkController.
    // Empty if the unit has no link.
    static std::string getDynamicLink(const CPUnitData& cpUnitData, std::string_view cpCategory,
                                      std::string_view cpState, bool installed);
};
