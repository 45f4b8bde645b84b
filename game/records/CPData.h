/*
 * Describes promoted games and their categories as records that pass their fields to a binder.
 * CPData is the root: it holds the categories and four separate lists of the same unit type, so a
 * unit's list, as well as its own type text, tells where it belongs. The enums come with name
 * tables for turning values into text, but the units themselves store strings.
 */
#pragma once

#include "engine/base/Enums.h"
#include "engine/data/Field.h"

#include <string>
#include <vector>

// Where a promoted game is shown.
enum class CPType { Icon_Bar, Icon_Panel, Banner_Panel_FullScreen, Banner_Panel_Horizontal, Bubble };
// The names follow the order of the enumerators, so both lists must change together: Bubble has
// value 4 and is the fifth name.
constexpr EnumNames<CPType> NamesOf(CPType) {
    return {"Icon_Bar", "Icon_Panel", "Banner_Panel_FullScreen", "Banner_Panel_Horizontal", "Bubble"};
}

enum class CPBadgeType { None, New, Hot };
constexpr EnumNames<CPBadgeType> NamesOf(CPBadgeType) { return {"None", "New", "Hot"}; }

enum class CPPanelType { FullScreenBanner, Icons_HorizontalBanner };
constexpr EnumNames<CPPanelType> NamesOf(CPPanelType) { return {"FullScreenBanner", "Icons_HorizontalBanner"}; }

// A promoted game in one place. Its types are text, as in the document.
struct CPUnitData {
    std::string bundleID_iOS, bundleID_GP;
    // As strings these accept any text, even a name missing from CPType or CPBadgeType, and are
    // empty until filled. Code that needs the enum must handle both cases.
    std::string cpType, badgeType;
    bool isFeatured = false;
    std::string category;  // "Feature", "Games" or "None"
    std::string urlScheme, storeURL;
    std::string imagePath, imagePath_HD;
    std::string videoPath, videoPath_SD;
    std::string dynamicLink;  // empty: no link

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(bundleID_iOS);
        FIELD(bundleID_GP);
        FIELD(cpType);
        FIELD(badgeType);
        FIELD(isFeatured);
        FIELD(category);
        FIELD(urlScheme);
        FIELD(storeURL);
        FIELD(imagePath);
        FIELD(imagePath_HD);
        FIELD(videoPath);
        FIELD(videoPath_SD);
        FIELD(dynamicLink);
    }
};

struct CPCategoryProfile {
    std::string name;
    int order = 0;
    std::string iconID, type;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(name);
        FIELD(order);
        FIELD(iconID);
        FIELD(type);
    }
};

// The document with the promoted games. The panel shows only the units.
struct CPData {
    std::vector<CPUnitData> cpUnitData;
    std::vector<CPCategoryProfile> cpCategoryProfiles;
    std::vector<CPUnitData> bottomIcons, panelLandscapeBanners, panelProtraitBanners;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(cpUnitData);
        FIELD(cpCategoryProfiles);
        FIELD(bottomIcons);
        FIELD(panelLandscapeBanners);
        FIELD(panelProtraitBanners);
    }
};
