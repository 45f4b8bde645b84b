// Renders the icons: thick shapes with the same lighting as the buildings, 256 pixels. `art_icons FOLDER BADGE...`
// writes the atlas icons, including the badges of the countries.

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <string_view>

#include "tools/art/caster/Caster.h"
#include "tools/art/icons/IconKit.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/AtlasReader.h"

namespace {

void TripleGem(Model& m) {
    for (const Vec3 place : {Vec3{0, 0, 1.9f}, Vec3{-2.0, 2.0, -1.5}, Vec3{2.0, -2.0, -1.5}}) {
        // Only the two lower gems are moved, by the same amount in x and y: (-2, 2) becomes (-0.5,
        // 3.5) and (2, -2) becomes (3.5, -0.5).
        const float near = place.z < 0 ? 1.5f : 0;
        m.Within(Frame{place + Vec3{near, near, 0}, {0.62f, 0, 0}, {0, 0.62f, 0}, {0, 0, 0.62f}}, [&] { Gem(m); });
    }
}

void EmptyStar(Model& m) {
    Facing(m, [&] { Shape(m, StarShape(5, 4.9, 2.5, {0, -0.3}), {0xD5DCE8}, {0xAEB9CC}, 1.8, 0.6); });
}

void Star(Model& m) {
    Facing(m, [&] { Shape(m, StarShape(5, 4.9, 2.5, {0, -0.3}), gold, darkGold, 1.8, 0.6); });
}

void House(Model& m) {
    // The walls end at z = 0.2 (-3.2 + 3.4), and the roof is put on this block. Windows and door
    // sit on different walls, so both visible sides show something.
    const Block house = m.Box(Centred(4.6, 4.6, 3.4, {5.4, 5.4, -3.2}), white);
    m.GableRoof(house, 3.0, {0xF2663B}, white, Axis::X, 0.6);
    m.Windows(house.Left(), {.width = 1.5, .height = 1.5, .frame = {0x4F7FB8}, .border = 0.2});
    m.Door(house.Right().Span(0, 2.6), 1.3, 2.3, {0x4F7FB8}, {0x4F7FB8});
}

void HouseWithSign(Model& m, Paint disc, Paint edge, const Model::Outline& sign) {
    House(m);
    m.Within(FacingCamera(0, 0), [&] {
        // In a frame that faces the camera, smaller y is nearer to the viewer. At -6 the disc
        // stands in front of the house, which is built outside this frame.
        const Wall near{{-1, -6, 0}, {1, -6, 0}, 1};
        m.Plate(near, Circle(2.0, 40, {3.0, -2.7}), 0.6, 0.2, disc, edge);
        // Shares the centre of the disc and is 0.3 thicker, so the sign stands out from it. The
        // outline of a sign is therefore given around (0, 0) and has to fit into a radius of 2.
        m.Plate(near, Placed(sign, 0, {3.0, -2.7}), 0.9, 0.1, white, white);
    });
}

void HouseWithPlus(Model& m) {
    const Model::Outline plus{{-0.42, -1.3}, {0.42, -1.3}, {0.42, -0.42}, {1.3, -0.42}, {1.3, 0.42},   {0.42, 0.42},
                              {0.42, 1.3},   {-0.42, 1.3}, {-0.42, 0.42}, {-1.3, 0.42}, {-1.3, -0.42}, {-0.42, -0.42}};
    HouseWithSign(m, {0x1FA673}, {0x14805A}, plus);
}

// A house that is paid for by watching a video.
void HouseWithVideo(Model& m) { HouseWithSign(m, {0xF2663B}, {0xC74A24}, {{-0.8f, -1.2f}, {1.3f, 0}, {-0.8f, 1.2f}}); }

void Trophy(Model& m) {
    const Paint metal = Metal(0xFFC22E);
    m.Within(FacingCamera(0, -10), [&] {
        m.Cylinder({0, 0, -5}, 2.2, 1.2, {0x7A4B2E}, {.sides = 32});
        // The profile goes up the foot, stem and cup to the rim at height 8.0, then turns inwards
        // and down a little, which gives the rim its thickness.
        m.Lathe(
            {0, 0, -3.8},
            {{1.6, 0}, {0.5, 0.8}, {0.5, 1.6}, {1.6, 2.4}, {2.6, 3.8}, {2.9, 5.6}, {3.0, 8.0}, {2.6, 8.0}, {2.5, 7.4}},
            metal, {.sides = 40});
        for (const float side : {-1.0f, 1.0f}) {
            for (int i = 0; i < 10; i++) {
                const auto at = [&](int k) {
                    // Ten segments lead from 97 to -97 degrees, slightly more than a half circle.
                    // The ends at x = 2.36 therefore lie inside the cup, whose radius is about 2.4
                    // at the lower end and 3 at the upper one, and no ball is needed after the
                    // last segment.
                    const float angle = (0.27f - k * 0.054f) * tau;
                    return Vec3{side * (2.6f + 1.9f * std::cos(angle)), 0, 1.6f + 1.9f * std::sin(angle)};
                };
                m.Beam(at(i), at(i + 1), 0.36, metal, 12);
                m.Ball(at(i), 0.36, metal);  // fills the gap between two segments
            }
        }
        // The cup has a radius of about 2.9 at this height, so a wall at y = -2.75 puts the star
        // on its front.
        m.Plate({{-1, -2.75, 1.6}, {1, -2.75, 1.6}, 1}, StarShape(5, 1.35, 0.65), 0.5, 0.15, white, white);
    });
}

void Calendar(Model& m) {
    Facing(m, [&] {
        // All parts lie on the same wall, and their thickness decides what is on top: page 1.3,
        // days 1.45, header 1.6, rings 2.0.
        Shape(m, RoundedRectangle(8.4, 8.4, 1.0, {0, -0.4}), white, {0xD5DBE6}, 1.3, 0.2);
        Shape(m, RoundedRectangle(8.4, 2.4, 0.9, {0, 2.6}), red, {0xC93E2E}, 1.6, 0.2);
        for (const float x : {-2.2f, 2.2f})
            Shape(m, RoundedRectangle(0.8, 2.2, 0.39, {x, 3.9}), {0x5C6B8A}, {0x46536E}, 2.0, 0.15);
        for (int i = 0; i < 9; i++) {
            // Column and row come from the integer remainder and quotient: day 5 is in column 2
            // and row 1, at (2.4, -1.55). Day 4, in the middle, is the highlighted one.
            const Vec2 at{(i % 3 - 1) * 2.4f, 0.2f - i / 3 * 1.75f};
            const Paint day = i == 4 ? Paint{0xF2663B} : Paint{0xB4C0D4};
            Shape(m, RoundedRectangle(1.5, 1.15, 0.3, at), day, day, 1.45, 0.05);
        }
    });
}

// A crane hook. The screen that lowers it draws the rope; its tip is at the lower edge.
void Hook(Model& m) {
    constexpr float outer = 2.5f, inner = 1.4f;
    Model::Outline bend;
    // The bend runs from the top over the left and the bottom to 342 degrees, which leaves the
    // mouth open at the upper right. The second loop goes back along the inside, with the same
    // angles, to close the outline. The lowest point is at -2.1 - 2.5 = -4.6.
    for (int i = 0; i <= 16; i++) {
        const float angle = tau * (0.25f + static_cast<float>(i) * 0.7f / 16);
        bend.push_back({outer * std::cos(angle), outer * std::sin(angle) - 2.1f});
    }
    for (int i = 16; i >= 0; i--) {
        const float angle = tau * (0.25f + static_cast<float>(i) * 0.7f / 16);
        bend.push_back({inner * std::cos(angle), inner * std::sin(angle) - 2.1f});
    }
    Facing(m, [&] {
        Shape(m, bend, steel, steel, 1.0f, 0.2f);
        // The shank reaches from -0.2 to 2.0, so it overlaps both the top of the bend, which ends
        // at 0.4, and the gold block, which starts at 1.5. Without the overlaps the hook would
        // fall into pieces.
        Shape(m, RoundedRectangle(1.1f, 2.2f, 0.2f, {0, 0.9f}), steel, steel, 1.0f, 0.2f);
        m.Within(Moved({0, -0.3f, 0}),
                 [&] { Shape(m, RoundedRectangle(4.2f, 3.0f, 0.7f, {0, 3.0f}), gold, darkGold, 1.6f, 0.3f); });
    });
}

void Map(Model& m) {
    constexpr Paint land{0x8ED081}, sea{0x7CCBEA};
    m.Within(FacingCamera(0, 12), [&] {
        for (int i = 0; i < 3; i++) {  // three panels, folded alternately
            const float x = -4.5f + i * 3, near = i % 2 ? 0.9f : 0.0f;
            // Each panel starts where the one before ends: y goes from 0 to 0.9, back to 0 and to
            // 0.9 again, while x advances by 3.
            const Wall fold{{x, near, -3.4}, {x + 3, 0.9f - near, -3.4}, 6.8};
            m.Panel(fold, 0.25, white, 0.02);
            // The coloured area leaves a white margin of about 0.4 at the outer edges only and
            // runs through at the folds. 3.13 is the length of a slanted panel, the root of 3 x 3
            // + 0.9 x 0.9.
            m.Panel(fold.Band(0.4, 6.4).Span(i == 0 ? 0.4 : 0, i == 2 ? 2.7 : 3.13), 0.3, i == 1 ? sea : land, 0.01);
        }
        const Wall above{{-1, -0.4, 0}, {1, -0.4, 0}, 1};
        Model::Outline pin{{0, -0.6}};
        for (int i = 0; i <= 24; i++) {
            // From -29 to 209 degrees, symmetrical about the top. The outline closes with straight
            // lines from both ends to the tip at -0.6.
            const float angle = (-0.08f + 0.66f * i / 24) * tau;
            pin.push_back({1.75f * std::cos(angle), 2.9f + 1.75f * std::sin(angle)});
        }
        m.Plate(above, Placed(pin, 0, {1.7, 0}), 1.2, 0.35, red, {0xC93E2E});
        m.Plate(above, Circle(0.7, 24, {1.7, 2.9}), 1.35, 0.05, white, white);
    });
}

void Cart(Model& m) {
    constexpr Paint blue{0x5B8DEF}, dark{0x3F4A66};
    Facing(m, [&] {
        Shape(m, {{-2.2, -1.6}, {3.2, -1.6}, {4.5, 2.6}, {-3.0, 2.6}}, blue, {0x4273DB}, 2.2, 0.3);
        // The bars lean outwards like the sides of the basket: the left one by 6 degrees to the
        // left, the right one by 8 to the right.
        for (const float x : {-1.4f, 0.3f, 2.0f})
            Shape(m,
                  Placed(RoundedRectangle(0.5, 2.6, 0.24),
                         x < 0   ? 6
                         : x > 1 ? -8
                                 : -2,
                         {x + 0.3f, 0.5}),
                  white, white, 2.35, 0.05);
        // The handle and the bar above the wheels are at y = -1.1, towards the viewer, because the
        // flat parts have thickness around the front wall.
        m.Beam({-2.9, -1.1, 2.4}, {-3.6, -1.1, 4.0}, 0.36, dark, 12);
        m.Beam({-3.6, -1.1, 4.0}, {-5.0, -1.1, 4.0}, 0.36, dark, 12);
        // Fills the gap at the bend of the handle, where two beams meet.
        m.Ball({-3.6, -1.1, 4.0}, 0.36, dark);
        m.Beam({-2.0, -1.1, -2.3}, {3.0, -1.1, -2.3}, 0.32, dark, 12);
        for (const float x : {-1.3f, 2.4f}) {
            Shape(m, Circle(1.05, 28, {x, -3.6}), dark, dark, 1.9, 0.2);
            Shape(m, Circle(0.45, 20, {x, -3.6}), gold, gold, 2.05, 0.05);
        }
    });
}

void Album(Model& m) {
    Facing(m, [&] {
        // From back to front: back cover, pages, front cover, and the spine, which reaches across
        // all of them. The pages are smaller than the covers, so the covers stick out around them.
        m.Box({-3.7, -0.2, -4.3, 7.6, 0.3, 8.6}, {0x7F4DCB}, 0.1);
        m.Box({-3.5, -1.3, -4.0, 7.1, 1.2, 8.0}, white, 0.05);
        m.Box({-3.9, -1.7, -4.3, 7.8, 0.5, 8.6}, {0x9B6BE0}, 0.2);
        m.Box({-3.9, -1.85, -4.3, 1.3, 1.9, 8.6}, {0x7F4DCB}, 0.25);
        // The middle of this wall is at x = 0.65, not 0, because the spine takes up the left part
        // of the cover.
        const Wall cover{{-0.35, -1.7, 0}, {1.65, -1.7, 0}, 1};
        m.Plate(cover, RoundedRectangle(4.6, 4.6, 0.5, {0, 0.5}), 0.15, 0.05, white, white);
        m.Plate(cover, StarShape(5, 1.9, 0.95, {0, 0.4}), 0.55, 0.2, gold, darkGold);
    });
}

// Upright, in the colour of a match seat.
template <uint32_t colour>
void Rocket(Model& m) {
    m.Within(FacingCamera(0, -6), [&] {
        // The colour is a template argument because NamedIcon holds a plain function pointer,
        // which could not carry it. The body ends at 2.8 (-3.1 + 5.9) with radius 1.0, exactly
        // where the nose begins.
        m.Lathe({0, 0, -3.1}, {{0.9, 0}, {1.45, 0.9}, {1.6, 2.6}, {1.35, 4.6}, {1.0, 5.9}}, white, {.sides = 24});
        m.Lathe({0, 0, 2.8}, {{1.0, 0}, {0.62, 1.0}, {0.02, 2.0}}, {colour}, {.sides = 24});
        m.Lathe({0, 0, -3.9}, {{1.05, 0}, {0.75, 0.9}}, steel, {.sides = 24});
        Shape(m, {{-3.0, -4.3}, {-1.2, -3.2}, {-1.3, -0.4}, {-2.8, -2.2}}, {colour}, {colour}, 0.5f, 0.15f);
        // Mirrored from the left fin, with the points in reverse order so that both outlines still
        // run anticlockwise.
        Shape(m, {{3.0, -4.3}, {2.8, -2.2}, {1.3, -0.4}, {1.2, -3.2}}, {colour}, {colour}, 0.5f, 0.15f);
        // The body has a radius of about 1.5 at the height of the window, so the rim has to move
        // forward to be seen. The glass moves 0.2 further, to -1.55 in all.
        m.Within(Moved({0, -1.35f, 0}), [&] {
            Shape(m, Circle(0.85, 24, {0, 0.3}), {colour}, {colour}, 0.4f, 0.12f);
            m.Within(Moved({0, -0.2f, 0}),
                     [&] { Shape(m, Circle(0.55, 24, {0, 0.3}), {0x9FE4FF}, white, 0.4f, 0.1f); });
        });
    });
}

// A copper coin with a paw: earned in matches and spent on characters.
void MatchCoin(Model& m) {
    const Paint copper{0xF08A3C}, edge{0xC9602A}, field{0xFFB25E}, paw{0x9C4420};
    Facing(m, [&] {
        Shape(m, Circle(4.3f, 48), copper, edge, 1.3f, 0.35f);
        // Every layer moves a little further towards the viewer than the one below: the field by
        // 1.1, the paw by 1.35.
        m.Within(Moved({0, -1.1f, 0}), [&] { Shape(m, Circle(3.5f, 48), field, {0xE07A32}, 0.3f, 0.1f); });
        m.Within(Moved({0, -1.35f, 0}), [&] {
            const auto pad = [&](float radius, Vec2 middle) {
                Shape(m, Circle(radius, 28, middle), paw, paw, 0.35f, 0.12f);
            };
            pad(1.4f, {0, -0.9f});
            pad(0.64f, {-1.9f, 0.45f});
            pad(0.64f, {-0.72f, 1.55f});
            pad(0.64f, {0.72f, 1.55f});
            pad(0.64f, {1.9f, 0.45f});
        });
    });
}

// Box and lid need the same size, as Draw derives the scale from it; otherwise the lid would not
// fit the box.
constexpr int OPEN_GIFT_SIZE = 400;  // size of presents that open in the centre of the screen

// A row with its own size needs the empty list before it, since the size comes after the other
// names. Rows without one get 256.
const NamedIcon icons[] = {
    {"icon_gem", Gem},
    {"icon_doubleGem", DoubleGem},
    {"icon_tripleGem", TripleGem},
    {"icon_heart", Heart, {"icon_heart_full"}},
    {"icon_heart_empty", EmptyHeart},
    {"icon_heart_broken", BrokenHeart},
    {"icon_heart_left", LeftHeartHalf},
    {"icon_heart_right", RightHeartHalf},
    {"icon_mpcoin", MatchCoin},
    {"icon_star", Star, {"icon_mission_state_done"}},
    {"icon_mission_state_notdone", EmptyStar},
    {"icon_ticket", Ticket},
    {"icon_house", House},
    {"icon_buyBuilding_individual", HouseWithPlus},
    {"icon_buyBuilding_ad", HouseWithVideo},
    {"icon_trophy", Trophy},
    {"icon_calendar", Calendar},
    {"icon_gift", Gift<red_gift>},
    {"icon_gift_open", OpenGift<red_gift>},
    {"icon_gift_lid", GiftLid<red_gift>},
    {"icon_gift_white", Gift<white_gift>},
    {"icon_gift_white_open", OpenGift<white_gift>, {}, OPEN_GIFT_SIZE},
    {"icon_gift_white_lid", GiftLid<white_gift>, {}, OPEN_GIFT_SIZE},
    {"icon_gift_golden", Gift<golden_gift>},
    {"icon_gift_golden_open", OpenGift<golden_gift>, {}, OPEN_GIFT_SIZE},
    {"icon_gift_golden_lid", GiftLid<golden_gift>, {}, OPEN_GIFT_SIZE},
    {"icon_hook", Hook},
    {"icon_map", Map},
    {"icon_cart", Cart},
    {"icon_album", Album},
    {"icon_boxlimt", Crate},
    {"icon_countdown", StopWatch},
    {"rocket_01", Rocket<0xF0523F>},
    {"rocket_02", Rocket<0x3D8BFF>},
    {"rocket_03", Rocket<0x35B56A>},
    {"rocket_04", Rocket<0xFFB62E>},
};

// Icons of counters and of the buildings on the world map, in their display size.
struct SmallIcon {
    const char* name;
    // The main name of an icon in icons or toolIcons. Add does not compare other names, and a name
    // that matches nothing leaves the small icon out without a message.
    const char* of;
    int width, height;
};

constexpr SmallIcon smallIcons[] = {
    {"currency", "icon_gem", 53, 49},
    {"icon_worldmap_removeminors", "icon_removeminors", 50, 50},
    {"icon_worldmap_rewind", "icon_rewind", 50, 50},
    {"icon_worldmap_remove", "icon_remove", 50, 50},
    {"icon_worldmap_upgrade", "icon_upgrade", 50, 50},
    {"icon_worldmap_ticket", "icon_ticket", 50, 50},
};

Picture Draw(const NamedIcon& icon) {
    Model model;
    icon.build(model);
    // The scale follows the size, so a model takes up the same share of every picture: 256 pixels
    // give a scale of 16 and 400 pixels give 25, which is 16 units across in both cases.
    const float middle = static_cast<float>(icon.size) / 2;
    return Render(model, {.width = icon.size,
                          .height = icon.size,
                          .middle = {middle, middle},
                          .scale = middle / 8,
                          .samples = 6,
                          .hasGround = false})
        .day;
}

void Add(Atlas& atlas, const NamedIcon& icon) {
    // Rendered once; the small versions are reduced from the same picture.
    const Picture picture = Draw(icon);
    atlas.Add(icon.name, picture);
    for (const char* name : icon.otherNames) atlas.AddAlias(name, icon.name);
    // The string_view makes this a comparison of the text. Two plain pointers would be compared by
    // address.
    for (const SmallIcon& small : smallIcons)
        if (std::string_view(small.of) == icon.name)
            atlas.Add(small.name, ScaledToFit(picture, small.width, small.height));
}

// The roofs of all countries side by side, cut off at the bottom.
Picture Skyline(const std::string& folder, const std::vector<std::string>& codes) {
    constexpr int levels[] = {13, 10, 16, 12, 15, 9};
    constexpr int size = 1000, height = 200, most = 210;
    Picture skyline(size, height);
    // Five countries get 200 pixels each. A building may be 210 wide, so it then starts at -5
    // within its place and overlaps its neighbours slightly.
    const int place = size / static_cast<int>(codes.size());
    for (size_t i = 0; i < codes.size(); i++) {
        AtlasReader theme;
        theme.Load(folder, "theme_" + codes[i]);
        // Neighbours get different levels, and the seventh country starts again with 13. The
        // number has two digits: level 9 is tile_building_09.
        const Picture all = theme.Get(fmt::format("tile_building_{:02}", levels[i % std::size(levels)]));
        const Picture building = all.Crop(all.VisibleRegion());
        const int width = std::min(building.Width(), most);
        // Multiplied before the division, since integers would otherwise lose the ratio: 300 x 600
        // becomes 210 x 420. Narrower buildings keep their size.
        const int high = building.Height() * width / building.Width();
        // Every second roof starts 30 pixels lower. What reaches below the height of 200 is lost.
        const int top = i % 2 ? 34 : 4;
        skyline.Draw(building.Resized(width, high), place * static_cast<int>(i) + (place - width) / 2, top);
    }
    return skyline;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "usage: {} FOLDER BADGE...\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100);
    for (const NamedIcon& icon : icons) Add(atlas, icon);
    for (const NamedIcon& icon : toolIcons) Add(atlas, icon);
    std::vector<std::string> codes;
    for (int i = 2; i < count; i++) {
        std::string code = std::filesystem::path(arguments[i]).stem();
        // Stored before the conversion to lower case: for DE.png the Skyline loads theme_DE, while
        // the flag is called themeflag_de.
        codes.push_back(code);
        std::transform(code.begin(), code.end(), code.begin(), ::tolower);
        atlas.Add("themeflag_" + code, Picture::Read(arguments[i]));
    }
    // Reads the theme atlases from the folder into which the icons are written, so the themes have
    // to be there before this program runs.
    atlas.Add("skyline", Skyline(arguments[1], codes));
    atlas.Write(arguments[1], "icons");
}
