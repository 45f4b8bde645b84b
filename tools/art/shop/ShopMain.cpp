// Renders the shop's goods. `art_shop FOLDER` writes the atlas shop for the cards, and larger versions to the folder
// IAP next to FOLDER, for the dialog; `--sheet FILE` renders all on one sheet.

#include <fmt/format.h>

#include <cmath>
#include <filesystem>

#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/Shapes.h"
#include "tools/art/shop/ShopKit.h"

namespace {

// The name serves as the key in the atlas and, for the goods, also as the name of the PNG file.
// The function adds its shapes to an empty model.
struct Offer {
    const char* name;
    void (*build)(Model&);
};

// The order is the order on the sheet, six to a row. The sheet has places for exactly these 24.
constexpr Offer offers[] = {
    {"itemPack1", Tools1},
    {"itemPack2", Tools2},
    {"itemPack3", Tools3},
    {"continuePack1", Continues1},
    {"continuePack2", Continues2},
    {"continuePack3", Continues3},
    {"heartsPack10", Hearts1},
    {"heartsPack50", Hearts2},
    {"heartsPack200", Hearts3},
    {"coinPack1", Gems1},
    {"coinPack2", Gems2},
    {"coinPack3", Gems3},
    {"coinPack4", Gems4},
    {"starter", Toolbox},
    {"boards", Boards},
    {"doubleGem", Mirror},
    {"uses2", Belt},
    {"uses3", Shelf3},
    {"uses5", Cupboard},
    {"headstart", Crane},
    {"bundle1", Chest1},
    {"bundle2", Chest2},
    {"bundle3", Chest3},
    {"cat", Cat},
};

// The tools of the daily deals, and the token.
constexpr Offer icons[] = {
    {"ui_shop_icon_rewind", Rewind},   {"ui_shop_icon_removeui", Hammer}, {"ui_shop_icon_removeminors", Broom},
    {"ui_shop_icon_upgrade", Upgrade}, {"icon_continue", Continue},
};

// The ratio is 4:3, like that of the 400 by 300 cards, so shrinking a picture for the atlas
// doesn't distort it.
constexpr int width = 640, height = 480;

// Tall objects are scaled to fit; small heaps keep their size.
Picture Draw(const Offer& offer, float sharpness = 1) {
    // Every measure in pixels goes through the same factor, so a picture at half sharpness shows
    // the same composition, only smaller.
    const auto scaled = [sharpness](int pixels) { return static_cast<int>(static_cast<float>(pixels) * sharpness); };
    Model model;
    offer.build(model);
    // The canvas is larger than the final picture in both directions, which leaves room for tall
    // objects before they are cropped and shrunk.
    const Picture taken = Render(model, {.width = scaled(820),
                                         .height = scaled(760),
                                         .middle = {410 * sharpness, 560 * sharpness},
                                         .scale = 29 * sharpness,
                                         .samples = 3,
                                         .groundReach = 8})
                              .day;
    const Region seen = taken.VisibleRegion();
    // The smallest of three factors wins. An object of 500 by 600 pixels gets 480 / 600 = 0.8 and
    // becomes 400 by 480. One of 300 by 200 could grow more than twofold but stops at 1.2, at 360
    // by 240, so small packs still look smaller than large ones.
    const float fit = std::min({1.2f, static_cast<float>(scaled(width)) / static_cast<float>(seen.width),
                                static_cast<float>(scaled(height)) / static_cast<float>(seen.height)});
    const int newWidth = static_cast<int>(static_cast<float>(seen.width) * fit);
    const int newHeight = static_cast<int>(static_cast<float>(seen.height) * fit);
    Picture picture(scaled(width), scaled(height));
    // Half of the space left over goes to each side: an object 360 wide starts at (640 - 360) / 2
    // = 140.
    picture.Draw(taken.Crop(seen).Resized(newWidth, newHeight), (picture.Width() - newWidth) / 2,
                 (picture.Height() - newHeight) / 2);
    return picture;
}

// Unlike the goods, icons have no ground, and they are fitted into 192 pixels, which leaves a
// margin of 32 on a background of 256.
Picture DrawIcon(const Offer& offer) {
    Model model;
    offer.build(model);
    const Picture picture =
        Render(model, {.width = 256, .height = 256, .middle = {128, 128}, .samples = 4, .hasGround = false}).day;
    return ScaledToFit(picture, 192, 192);
}

// The round background of a deal.
Picture Background(unsigned colour) {
    // A radius of 126 around the centre at 128 keeps the edge of the disc 2 pixels away from the
    // border.
    Picture background = DrawShape(256, 256, [](float x, float y) { return std::hypot(x - 128, y - 128) < 126; });
    background.Tint(Colour(colour));
    return background;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "usage: {} FOLDER | --sheet FILE\n", arguments[0]);
        return 2;
    }
    // The sheet is for viewing only: this branch returns before the atlas or the large pictures
    // are written.
    if (count == 3) {
        Picture sheet(width / 2 * 6, height / 2 * 4, Colour(0xF4F1EA));
        // At half sharpness a picture is 320 by 240, just the size of a place on the sheet. Number
        // 7 lands in column 1 and row 1, at (320, 240).
        for (int i = 0; i < 24; i++) sheet.Draw(Draw(offers[i], 0.5f), i % 6 * width / 2, i / 6 * height / 2);
        sheet.Write(arguments[2]);
        return 0;
    }
    const std::filesystem::path folder = arguments[1];
    Atlas atlas(200);
    for (const Offer& offer : offers) {
        const Picture picture = Draw(offer);
        // The folder IAP is a sibling of the target: out/shop leads to out/IAP. The path needs to
        // come without a slash at its end, because parent_path would then return the target
        // itself.
        picture.Write(folder.parent_path() / "IAP" / fmt::format("{}.png", offer.name));
        atlas.Add(offer.name, picture.Resized(400, 300));
    }
    // Kept out of the list of offers, so it gets neither a large picture nor a place on the sheet.
    // Draw doesn't read the name, which can stay empty.
    atlas.Add("toolbox_empty", Draw({"", EmptyToolbox}).Resized(400, 300));
    for (const Offer& icon : icons) atlas.Add(icon.name, DrawIcon(icon));
    atlas.Add("ui_shop_s1", Background(0xFFDF9B));
    Picture tickets = Background(0xBFE6F5);
    tickets.Draw(DrawIcon({"", Ticket}), 32, 32);
    atlas.Add("ui_shop_s2", tickets);
    atlas.Write(folder, "shop");
}
