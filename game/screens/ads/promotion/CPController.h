#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Routine.h"
#include "game/records/CPData.h"

#include <string>
#include <string_view>

// What the drawer of other games needs from outside: their pictures, whether they are installed, and the links
// that lead to them.
class CPController {
public:
    // Once for every picture that arrived; true: the large one was asked for.
    static inline Event<const CPUnitData&, const TexturePtr&, bool> OnImageFetched{"CPController.OnImageFetched"};

    static CPController& GetInstance();

    // The game's id on the platform that is running; empty where it has none.
    static std::string getBundleID(const CPUnitData& cpUnitData);

    // To be run by whoever asked, so that it ends with him. A path without a scheme is a packaged picture below
    // "promotion/"; anything else comes from the net, as a PNG of modest size. Both take the same way.
    Routine fetchImage(CPUnitData cpUnitData, bool targetHDImage) const;
    static bool shouldUseHDSize();

    // The scheme is for other platforms.
    static bool isAppInstalled(std::string_view urlScheme, const std::string& bundleID);
    static void openInstalledApp(std::string_view urlScheme, const std::string& bundleID);

    // A link that opens the game's page and tells it who sent the player, see DyanmicLinkController. Empty: the
    // unit has none.
    static std::string getDynamicLink(const CPUnitData& cpUnitData, std::string_view cpCategory,
                                      std::string_view cpState, bool installed);
};
