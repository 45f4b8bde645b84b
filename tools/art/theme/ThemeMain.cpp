// Renders one country: `art_US FOLDER` writes the atlas theme_US, and the country's badge and finest buildings
// for other atlases. tools/sheet uses the other two modes.

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "tools/art/picture/Atlas.h"
#include "tools/art/theme/Backdrop.h"
#include "tools/art/theme/Cells.h"
#include "tools/art/theme/Check.h"
#include "tools/art/theme/Portrait.h"
#include "tools/art/theme/Sheet.h"

namespace {

// Renders and checks all levels before anything is written, so a faulty country prints its faults
// and ends with code 1, leaving the existing files untouched.
void WriteAtlas(const Country& country, const std::string& folder) {
    std::vector<RenderResult> results;
    // The entry for a level is at index level - 1; the atlas entries below rely on this, and
    // back() is level 16.
    for (int level = 1; level <= 16; level++) results.push_back(RenderBuilding(country, level));
    const std::vector<std::string> faults = FindFaults(country, results);
    for (const std::string& fault : faults) fmt::print(stderr, "art: {}\n", fault);
    if (!faults.empty()) std::exit(1);

    Atlas atlas(200);
    for (int level = 1; level <= 16; level++) {
        atlas.Add(fmt::format("tile_building_{:02}", level), results[level - 1].day);
        atlas.Add(fmt::format("tile_buildingLight_{:02}", level), results[level - 1].lights);
        atlas.Add(fmt::format("tile_silhouette_{:02}", level), DrawSilhouette(results[level - 1].mask));
    }
    for (int level = 1; level <= 16; level++) {
        const std::string name = fmt::format("tile_{:02}", level);
        // Four successive levels share one tile, drawn for the first of them. Level 7 becomes an
        // alias of (7 - 1) / 4 * 4 + 1 = 5, thus of tile_05, which was added two steps earlier.
        if (level % 4 == 1)
            atlas.Add(name, DrawCell(country, CellStyleOf(level)));
        else
            atlas.AddAlias(name, fmt::format("tile_{:02}", (level - 1) / 4 * 4 + 1));
    }
    atlas.Add("tile_empty", DrawEmptyCell(country));
    atlas.Add("star", DrawBonusStar());
    atlas.Add("shadow", DrawBoardShadow());
    // Badges go to a folder beside the atlas folder and are named by country code, so that
    // countries don't overwrite each other's.
    atlas.Write(folder, "theme_" + country.code);
    // The badges of all countries are collected in the atlases icons and journey.
    const std::string badge = folder + "/../badges/" + country.code;
    DrawBadge(country, results.back().day, 160).Write(badge + ".png");
    DrawBadge(country, results.back().day, 384).Write(badge + "_large.png");
    DrawFinestBuildings(country).Write(badge + "_buildings.png");  // for the atlas cards
}

}  // namespace

int main(int count, char** arguments) {
    const Country country = DescribeCountry();
    const std::string_view mode = count > 1 ? arguments[1] : "";
    // A single argument is taken as the folder, whatever it says; the modes are only looked at
    // with more arguments.
    if (count == 2) {
        WriteAtlas(country, arguments[1]);
        return 0;
    }
    if (count == 4 && mode == "--sheet") {
        WriteSheet(country, arguments[2], arguments[3]);
        return 0;
    }
    std::vector<int> levels;
    // Words that are not numbers become 0 here, which isLevel then refuses.
    for (int i = 3; i < count; i++) levels.push_back(std::atoi(arguments[i]));
    const auto isLevel = [](int level) { return level >= 1 && level <= 16; };
    // The test for an empty list is needed because all_of accepts one. A level in the list also
    // proves that arguments[2], the file, exists.
    if (mode == "--look" && !levels.empty() && std::all_of(levels.begin(), levels.end(), isLevel)) {
        WriteBuildingPreview(country, arguments[2], levels);
        return 0;
    }
    fmt::print(stderr, "usage: {0} FOLDER | {0} --look FILE LEVEL... | {0} --sheet FILE FOLDER\n", arguments[0]);
    // Code 2 means a wrong call, in contrast to code 1 for faults in the art.
    return 2;
}
