// Renders the objects beside the road of stages: `art_road FOLDER BADGE... ATLAS...` writes the atlas road. The folder
// must already contain the countries' atlases; BADGE are the badges of the countries.
//   us_house_1 ... cn_house_6   small houses of a country, centred at the lower edge
//   us_tree, us_own_1, us_own_2 a tree, and two objects that only this country has
//   us_sign                     a post with its badge
//   stone, globe, meadow, cloud a stepping stone, the marker of a stage that unlocks a building, the ground, fog

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <filesystem>

#include "tools/art/caster/Caster.h"
#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/AtlasReader.h"
#include "tools/art/picture/Shapes.h"
#include "tools/art/places/Land.h"
#include "tools/art/road/Roadside.h"

namespace {

constexpr int houses = 6, maxWidth = 256, maxHeight = 250;  // in pixels, two per screen unit

// Scaled to fit, centred at the lower edge.
Picture ScaledToFit(const Picture& picture, float size) {
    const Region seen = picture.VisibleRegion();
    const float scale = std::min({size, float(maxWidth) / seen.width, float(maxHeight) / seen.height});
    return picture.Crop(seen).Resized(std::max(1, int(seen.width * scale)), std::max(1, int(seen.height * scale)));
}

Picture RenderPicture(void (*build)(Model&)) {
    Model model;
    build(model);
    return Render(model).day;
}

Picture Signpost(const std::string& badge) {
    constexpr int width = 168, height = 250, face = 148;
    const Picture wood = ScaledToFit(RenderPicture(Post), 0.8f);
    Picture sign(width, height);
    sign.Draw(wood, (width - wood.Width()) / 2, height - wood.Height());
    const Picture ring = DrawShape(width, width, [](float x, float y) { return std::hypot(x - 84, y - 84) < 82; });
    sign.Draw(ring, 0, 0);
    sign.Draw(Picture::Read(badge).Resized(face, face), (width - face) / 2, (width - face) / 2);
    return sign;
}

// White, to be tinted: soft patches, tufts and pebbles. It can be tiled in both directions.
Picture Meadow() {
    constexpr int size = 512;
    const auto patches = [](float x, float y) {
        // Noise that repeats after `size`: four copies, blended into one another.
        const auto at = [](float u, float v) { return FractalNoise(u / 90, v / 60); };
        const float s = x / size, t = y / size;
        return (at(x, y) * (1 - s) + at(x - size, y) * s) * (1 - t) +
               (at(x, y - size) * (1 - s) + at(x - size, y - size) * s) * t;
    };
    Picture meadow(size, size);
    for (int y = 0; y < size; y++) {
        for (int x = 0; x < size; x++)
            meadow.At(x, y) = Lerp(0xFFFFFF, 0xF0F1EC, Smoothstep(0.42f, 0.58f, patches(float(x), float(y))));
    }
    Random chance(5);
    for (int i = 0; i < 40; i++) {
        const int x = int(chance.Between(10, size - 24)), y = int(chance.Between(10, size - 24));
        const bool isTuft = i % 3 != 0;
        for (int blade = 0; blade < (isTuft ? 3 : 1); blade++) {
            Picture dab(isTuft ? 4 : 9, isTuft ? 12 - 4 * (blade != 1) : 6);
            for (int v = 0; v < dab.Height(); v++) {
                for (int u = 0; u < dab.Width(); u++) {
                    const float across = 2 * (u + 0.5f) / dab.Width() - 1, down = 2 * (v + 0.5f) / dab.Height() - 1;
                    dab.At(u, v) = Colour(0xDDE0D8, 1 - Smoothstep(0.6f, 1.1f, std::hypot(across, down)));
                }
            }
            meadow.Draw(dab, x + 5 * blade, y + 4 * (isTuft && blade != 1));
        }
    }
    return meadow;
}

// Soft at the top and bottom; a bank of clouds hides the area behind it.
Picture Cloud() {
    constexpr int width = 420, height = 200;
    constexpr std::array<std::array<float, 3>, 6> puffs{
        {{110, 118, 62}, {180, 84, 72}, {256, 96, 70}, {318, 122, 56}, {70, 136, 38}, {212, 128, 62}}};
    return DrawGlow(width, height, [&](float x, float y) {
        float alpha = 0;
        for (const auto& [u, v, radius] : puffs)
            alpha = std::max(alpha, 1 - Smoothstep(0.72f, 1.02f, std::hypot(x - u, y - v) / radius));
        return alpha;
    });
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "usage: {} FOLDER BADGE... ATLAS...\n", arguments[0]);
        return 2;
    }
    const std::string folder = arguments[1];
    Atlas atlas(200);
    for (int i = 2; i < count; i++) {
        const std::filesystem::path badge = arguments[i];
        const std::string code = badge.stem();
        if (code.size() != 2) continue;  // an atlas: only listed as a dependency
        std::string name = code;
        std::transform(name.begin(), name.end(), name.begin(), ::tolower);

        AtlasReader theme;
        theme.Load(folder, "theme_" + code);
        for (int level = 1; level <= houses; level++)
            atlas.Add(fmt::format("{}_house_{}", name, level),
                      ScaledToFit(theme.Get(fmt::format("tile_building_{:02}", level)), 1));
        const Roadside* side = RoadsideOf(code);
        if (!side) {
            fmt::print(stderr, "art: nothing grows beside the road of {}\n", code);
            return 1;
        }
        atlas.Add(name + "_tree", ScaledToFit(RenderPicture(side->tree), 1));
        atlas.Add(name + "_own_1", ScaledToFit(RenderPicture(side->own), 1));
        atlas.Add(name + "_own_2", ScaledToFit(RenderPicture(side->other), 1));
        atlas.Add(name + "_sign", Signpost(badge));
    }
    atlas.Add("stone", ScaledToFit(RenderPicture(SteppingStone), 1));
    Model planet;
    Globe(planet);
    atlas.Add("globe",
              Render(planet, {.width = 128, .height = 128, .middle = {64, 64}, .scale = 9, .hasGround = false}).day);
    atlas.Add("meadow", Meadow());
    atlas.Add("cloud", Cloud());
    atlas.Write(folder, "road");
}
