// Draws what a wheel can give: `art_wheel FOLDER` writes the atlas wheel. The names are those of the atlas
// icons; here all are 66 units large, and sharp at three times that.

#include <fmt/format.h>

#include "tools/art/icons/IconKit.h"
#include "tools/art/picture/Atlas.h"

namespace {

constexpr int units = 66, sharpness = 3;

struct Prize {
    const char* name;
    void (*build)(Model&);
    std::vector<const char*> otherNames = {};
};

const Prize prizes[] = {
    {"currency", Gem},
    {"icon_doubleGem", DoubleGem},
    {"icon_rewind", Rewind, {"icon_item_rewind"}},
    {"icon_remove", Hammer, {"icon_item_remove"}},
    {"icon_removeminors", Broom, {"icon_item_removeminors", "icon_item_renew"}},
    {"icon_upgrade", Upgrade, {"icon_item_upgrade"}},
    {"icon_swap", Swap, {"icon_item_swap"}},
    {"icon_shuffle", Dice, {"icon_item_shuffle"}},
};

Picture Draw(const Prize& prize) {
    Model model;
    prize.build(model);
    const View large{.width = 512, .height = 512, .middle = {256, 256}, .scale = 32, .samples = 4, .hasGround = false};
    const Picture taken = TakePicture(model, large).day;
    return Shrunk(taken, units * sharpness, units * sharpness);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100 * sharpness);
    for (const Prize& prize : prizes) {
        atlas.Add(prize.name, Draw(prize));
        for (const char* name : prize.otherNames) atlas.AddName(name, prize.name);
    }
    atlas.Write(arguments[1], "wheel");
}
