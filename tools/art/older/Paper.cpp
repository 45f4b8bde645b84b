/*
 * Draws the flat pictures of a table game: cloth, cards, buttons, a ruler, a flag and an icon.
 * Felt is computed pixel by pixel from RandomAt, while most of the others are painted on a Canvas
 * in layers, from the shadow up. Shapes that are to be stretched go through Draw with a corner
 * size; the rest are finished pictures, which AddPaper puts into the atlas.
 */
#include <cmath>

#include "tools/art/icons/IconKit.h"
#include "tools/art/match/Things.h"
#include "tools/art/older/Older.h"

using namespace table;

namespace {

// A pseudo-random number for a position.
float RandomAt(int x, int y) {
    // A hash, so the same position gives the same value in each run. The arithmetic must be
    // unsigned, since it relies on wrapping round. The lowest 16 bits become a number from 0 to 1,
    // both included.
    unsigned n = static_cast<unsigned>(x) * 374761393u + static_cast<unsigned>(y) * 668265263u;
    n = (n ^ n >> 13) * 1274126177u;
    return static_cast<float>((n ^ n >> 16) & 0xFFFF) / 65535;
}

// Repeats seamlessly: fibres continue at the opposite edge.
Picture Felt() {
    // Must be a power of two, because the fibres wrap with a bit mask.
    constexpr int size = 256;
    Picture felt(size, size, ::Colour(0x2C7A57));
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            // Fine grain for each pixel plus blotches of three by three pixels; the light stays
            // between 0.94 and 1.06.
            const float light = 0.94f + 0.07f * RandomAt(x, y) + 0.05f * RandomAt(x / 3 + 91, y / 3);
            Pixel& pixel = felt.At(x, y);
            pixel = {pixel.r * light, pixel.g * light, pixel.b * light, 1};
        }
    }
    for (int fibre = 0; fibre < 420; ++fibre) {
        // The second argument of RandomAt serves as a channel: angle, length, light and start of a
        // fibre each use another number and so don't depend on each other.
        const float angle = 6.28f * RandomAt(fibre, 3), length = 5 + 9 * RandomAt(fibre, 7);
        const float light = RandomAt(fibre, 11) > 0.5f ? 1.05f : 0.955f;
        // Steps shorter than a pixel leave no holes in the fibre.
        for (float at = 0; at < length; at += 0.8f) {
            // The mask brings positions beyond an edge back in at the opposite one: 260 becomes 4,
            // and -3 becomes 253.
            const int x = static_cast<int>(size * RandomAt(fibre, 1) + at * std::cos(angle)) & (size - 1);
            const int y = static_cast<int>(size * RandomAt(fibre, 2) + at * std::sin(angle)) & (size - 1);
            Pixel& pixel = felt.At(x, y);
            pixel = {pixel.r * light, pixel.g * light, pixel.b * light, 1};
        }
    }
    return felt;
}

// A card with the thin printed border of all cards.
void Card(Atlas& atlas, const char* name, unsigned face, unsigned line, double radius) {
    // The corner must hold the whole curve of the printed line, which ends at 8 + (radius - 5).
    // For a radius of 20 that is 23 of 30.
    const int corner = static_cast<int>(radius) + 10;
    Draw(atlas, name, 2 * corner + 8, 2 * corner + 8, corner, [&](Canvas& canvas, const Canvas::Box& area) {
        canvas.Shadow(5, 8, 0x0C2A1C, 0.4, [&](Canvas& c) { c.Round(area.Inset(1), radius).Fill(ink); });
        // Cuts the shadow away beneath the card, so that it remains only around it.
        canvas.Round(area, radius).Clear();
        canvas.Round(area, radius).Fill(paperEdge);
        // The face is 3 shorter than the card, so a strip of the edge colour stays visible below
        // it.
        canvas.Round({area.x, area.y, area.width, area.height - 3}, radius).Fill(face);
        canvas.Round(area.Inset(8), radius - 5).Stroke(1.6, line, 0.75);
    });
}

// Thick cardboard, cut out.
void CardboardButton(Atlas& atlas, const char* name, ButtonColours colours) {
    Draw(atlas, name, 68, 84, {28, 36, 28, 28}, [&](Canvas& canvas, const Canvas::Box& area) {
        // As with the card, the shorter top leaves a lip, here of 7.
        const Canvas::Box top{area.x, area.y, area.width, area.height - 7};
        canvas.Shadow(5, 7, 0x0C2A1C, 0.4, [&](Canvas& c) { c.Round(area.Inset(1), 18).Fill(ink); });
        canvas.Round(area, 18).Clear();
        canvas.Round(area, 18).Fill(colours.lip);
        canvas.Round(top, 18).Fill(colours.rgb);
        canvas.Round(top.Inset(6), 13).Stroke(1.6, 0xFFFFFF, 0.5);
    });
}

// 600 units long: ten large steps, each of five small ones.
Picture Ruler() {
    Canvas sheet(640, 74);
    sheet.Shadow(4, 6, 0x0C2A1C, 0.4, [](Canvas& c) { c.Round({4, 6, 632, 56}, 7).Fill(0); });
    sheet.Round({4, 4, 632, 58}, 7).Fill({{0, 0xE8BC7C}, {0.5, 0xD7A55F}, {1, 0xB98243}});
    sheet.Round({4, 4, 632, 8}, 4).Fill(0xFBE0AE, 0.8);
    for (int grain = 0; grain < 7; ++grain) {
        const double y = 20 + grain * 5.6;
        // The remainders vary where the grain lines start and end, so that they don't line up.
        sheet.Line({{12.0 + 37 * (grain % 3), y}})
            .Curve(200, y - 3 + grain % 4, 420, y + 3, 620.0 - 23 * (grain % 4), y);
        sheet.Stroke(1, 0x8A5A28, 0.22);
    }
    // 51 marks, 12 apart, from x 20 to 620. Each fifth one is long and thick, which makes a large
    // step 60 wide.
    for (int i = 0; i <= 50; ++i) {
        const double x = 20 + i * 12, length = i % 5 == 0 ? 26 : 14;
        sheet.Line({{x, 5}, {x, 5 + length}}).Stroke(i % 5 == 0 ? 2.4 : 1.4, ink, 0.85);
    }
    return sheet.ToPicture();
}

// The cloth is white, to be tinted; the pole ends at the lower edge of the sprite.
Picture FlagCloth() {
    // Cloth and pole use sheets of the same size, and the cloth begins at x 8, the axis of the
    // pole. Both can therefore be drawn at the same place, but must be changed together.
    Canvas sheet(64, 96);
    sheet.Line({{8, 8}}).Curve(22, 0, 34, 18, 58, 10).Curve(54, 20, 54, 28, 58, 40);
    sheet.Curve(34, 48, 22, 30, 8, 40).Fill({{0, 0xFFFFFF}, {0.5, 0xE6E6E6}, {1, 0xF8F8F8}});
    return sheet.ToPicture();
}
Picture FlagPole() {
    Canvas sheet(64, 96);
    sheet.Round({2, 86, 14, 8}, 4).Fill(0x3B2010);
    sheet.Line({{8, 8}, {8, 88}}).Stroke(4.4, {{0, 0x9A6238}, {1, 0x6B3F24}});
    sheet.Circle(8, 6, 5).Fill({{0, 0xFFE7A6}, {1, darkBrass}});
    return sheet.ToPicture();
}

// A stone, and what breaks it.
Picture RemoveStone() {
    Picture icon(208, 208);
    const Picture stone = Stone(0xFFB62E).Crop({60, 250, 216, 200});
    icon.Draw(ScaledToFit(stone, 176, 176), 6, 32);
    constexpr View view{
        .width = 256, .height = 256, .middle = {128, 128}, .scale = 16, .samples = 4, .hasGround = false};
    // Drawn last, so that the hammer lies over the stone.
    icon.Draw(ScaledToFit(RenderPicture(Hammer, view), 136, 136), 72, 0);
    return icon;
}

}  // namespace

void AddPaper(Atlas& atlas) {
    // With a border, Atlas::Add stores the picture whole instead of trimming it.
    atlas.Add("felt", Felt(), {1, 1, 1, 1});
    Card(atlas, "card", paper, 0xB98F52, 20);
    Card(atlas, "card_green", 0x24664A, 0x8FCBA8, 20);
    Card(atlas, "card_small", paper, 0xB98F52, 13);
    CardboardButton(atlas, "button", {paper, 0xCDB88E});
    CardboardButton(atlas, "button_red", {table::red, redLip});
    Draw(atlas, "slot", 72, 72, 20, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Round(area, 16).Fill(0x4A3325, 0.1);
        // A line of 2, inset by 1, ends exactly at the edge of the filled shape.
        canvas.Round(area.Inset(1), 15).Stroke(2, 0x4A3325, 0.28);
    });
    Draw(atlas, "cell", 72, 72, 14, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Round(area, 11).Fill({{0, 0xFFFFFF}, {1, 0xF0F0F0}});
        canvas.Round(area.Inset(1), 10).Stroke(2, 0x4A3325, 0.4);
    });
    atlas.Add("ruler", Ruler());
    atlas.Add("flag_cloth", FlagCloth());
    atlas.Add("flag_pole", FlagPole());
    atlas.Add("removestone_button_icon", RemoveStone());
}
