// Renders the small objects of the globe and the world map: `art_world FOLDER` writes the atlas world. The folder must
// already contain the countries' atlases.
//   US_01 ... CN_16   all buildings, about 100 high, with the centre of their cell 34 above the lower edge
//   liner, freighter, sailboat, buoy, plane_a, plane_b, plane_shadow   from above, bow up

#include <fmt/format.h>

#include <algorithm>

#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/AtlasReader.h"
#include "tools/art/world/Countries.h"
#include "tools/art/world/Vehicles.h"

namespace {

constexpr int width = 144, height = 164, foot = 34;
constexpr float wantedHeight = 100, maxWidth = 116;
constexpr Region whole{0, 0, 336, 480};  // of a building in its country's atlas
constexpr int middleX = 168, middleY = 384;

Picture ShrinkForMap(const Picture& building) {
    const Region seen = building.VisibleRegion();
    const float scale = std::min(wantedHeight / seen.height, maxWidth / seen.width);
    const Picture small = building.Resized(int(whole.width * scale), int(whole.height * scale));
    Picture picture(width, height);
    picture.Draw(small, width / 2 - int(middleX * scale), height - foot - int(middleY * scale));
    return picture;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    const std::string folder = arguments[1];
    Atlas atlas(100);
    for (const Country& country : countries) {
        AtlasReader theme;
        theme.Load(folder, fmt::format("theme_{}", country.code));
        for (int level = 1; level <= 16; level++) {
            const std::string name = fmt::format("tile_building_{:02}", level);
            if (!theme.Has(name)) {
                fmt::print(stderr, "art: theme_{} lacks {}\n", country.code, name);
                return 1;
            }
            Picture building(whole.width, whole.height);
            building.Draw(theme.Get(name), 0, 0);
            atlas.Add(fmt::format("{}_{:02}", country.code, level), ShrinkForMap(building));
        }
    }
    AddVehicles(atlas);
    atlas.Write(folder, "world");
}
