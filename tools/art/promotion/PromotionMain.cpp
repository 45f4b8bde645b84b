// Renders the pictures of the short films for the drawer of other games: `art_promotion FOLDER` writes an icon for
// each, and banners for five, in two sizes; `--sheet FILE` renders all on one sheet.

#include <fmt/format.h>

#include "tools/art/promotion/Fields.h"
#include "tools/art/promotion/Things.h"

namespace {

constexpr int ICON_SIZE = 512, BANNER_WIDTH = 1312, BANNER_HEIGHT = 360;

struct Film {
    const char* name;
    void (*build)(Model&);
    Picture (*field)(int size);
    Picture (*view)();  // null: no banner
};

constexpr Film worlds[] = {
    {"lantern_post", LanternPost, LanternBackground, LanternBanner},
    {"tidewater_tram", TidewaterTram, TramBackground, TramBanner},
    {"clock_garden", ClockGarden, GardenBackground, GardenBanner},
    {"nine_cats", NineCats, CatsBackground, CatsBanner},
    {"paper_express", PaperExpress, PaperBackground, nullptr},
    {"pocket_orchard", PocketOrchard, OrchardBackground, nullptr},
    {"lighthouse_library", LighthouseLibrary, LighthouseBackground, LighthouseBanner},
    {"cloud_inn", CloudInn, InnBackground, nullptr},
};

Picture DrawIcon(const Film& world) {
    Picture icon = world.field(ICON_SIZE);
    DrawObject(icon, world.build, {ICON_SIZE * 0.5f, ICON_SIZE * 0.5f}, ICON_SIZE * 0.84f);
    return icon;
}

}  // namespace

int main(int count, char** arguments) {
    const std::string target = arguments[count - 1];
    if (count == 3) {
        Picture sheet(1312, 512 + 5 * 190 / 2 + 100, Colour(0xF4F1EA));
        int i = 0, banner = 0;
        for (const Film& world : worlds) {
            sheet.Draw(DrawIcon(world).Resized(256, 256), i % 5 * 262, i / 5 * 262);
            if (world.view) {
                sheet.Draw(world.view().Resized(656, 180), banner % 2 * 656, 526 + banner / 2 * 186);
                banner++;
            }
            i++;
        }
        sheet.Write(target);
        return 0;
    }
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER | --sheet FILE\n", arguments[0]);
        return 2;
    }
    const auto write = [&](const std::string& name, const Picture& large) {
        large.Write(fmt::format("{}/{}_hd.png", target, name));
        large.Resized(large.Width() / 2, large.Height() / 2).Write(fmt::format("{}/{}.png", target, name));
    };
    for (const Film& world : worlds) {
        write(world.name, DrawIcon(world));
        if (world.view) write(fmt::format("{}_banner", world.name), world.view());
    }
    return 0;
}
