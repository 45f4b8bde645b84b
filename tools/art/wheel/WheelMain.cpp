// Renders the prizes of the wheels: `art_wheel FOLDER` writes the atlas wheel. It uses the same names as the atlas
// icons, but all pictures are 66 units large, at four pixels per unit.

#include <fmt/format.h>

#include "tools/art/icons/IconKit.h"
#include "tools/art/picture/Atlas.h"

namespace {

constexpr int units = 66, sharpness = 4;

Picture Draw(const NamedIcon& icon) {
    Model model;
    icon.build(model);
    const View large{.width = 512, .height = 512, .middle = {256, 256}, .scale = 32, .samples = 4, .hasGround = false};
    const Picture taken = Render(model, large).day;
    return ScaledToFit(taken, units * sharpness, units * sharpness);
}

void Add(Atlas& atlas, const NamedIcon& icon) {
    atlas.Add(icon.name, Draw(icon));
    for (const char* name : icon.otherNames) atlas.AddAlias(name, icon.name);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100 * sharpness);
    Add(atlas, {"currency", Gem});
    Add(atlas, {"icon_doubleGem", DoubleGem});
    for (const NamedIcon& icon : toolIcons) Add(atlas, icon);
    atlas.Write(arguments[1], "wheel");
}
