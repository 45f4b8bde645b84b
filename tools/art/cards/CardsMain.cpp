// Renders the pictures of the country selection: `art_cards FOLDER INPUTS` writes the atlas cards and others. FOLDER
// must already contain the countries' atlases; INPUTS are their scenes, which define the skies.
//   card_US ... card_JP            a place by day without its board, cut from its own pictures
//   landscape_US ... landscape_JP  the same for a wide window, each in an atlas of its own, with more of its ground
//   board_4, board_5, board_6      a white board with this number of cells per side
//   US ... CN                      its finest buildings on their cells, centred on the card, in atlas finest_buildings

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/AtlasReader.h"
#include "tools/art/picture/Shapes.h"

namespace {

// Pixels; one pixel is one screen unit of the landscape. The horizon is measured from the top.
struct Format {
    int width, height, horizon;
};
constexpr Format CARD_FORMAT{598, 676, 400};   // shown at 460 x 520
constexpr Format WIDE_FORMAT{1440, 810, 452};  // shown at 1920 x 1080
constexpr int GROUND_HEIGHT = 200;             // height of the ground that continues below it
constexpr float corner = 44 * 1.3f;            // radius
constexpr int rowWidth = 1440, rowFoot = 20;   // height of the horizon above the lower edge of a strip

float Smoothstep(float from, float to, float x) {
    const float t = std::clamp((x - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

Pixel Lerp(const Pixel& a, const Pixel& b, float share) { return a * (1 - share) + b * share; }

Pixel ParseColour(const std::string& colour) { return Colour(unsigned(std::stoul(colour.substr(1, 6), nullptr, 16))); }

// A part of a building in the landscape that moves in the game, such as the sails of a mill.
struct Thing {
    std::string sprite;
    float x, y, scale;  // the centre, in units from the centre of the landscape
    float haze;
};

// A country by day, from its scene.
struct DayColours {
    std::vector<Pixel> sky;
    float centreX, centreY;  // of the sky gradient, in screen heights from the centre
    Pixel haze;
    float farHaze = 0.4f, nearHaze = 0.12f;
    std::vector<Thing> things = {};
};

const nlohmann::json* FindLand(const nlohmann::json& node) {
    if (node.is_object() && node.value("template", "") == "templates/places/Land") return &node;
    for (const auto& part : node) {
        if (!part.is_structured()) continue;
        if (const auto* found = FindLand(part)) return found;
    }
    return nullptr;
}

DayColours ReadDayColours(const std::string& path) {
    std::ifstream file(path);
    const nlohmann::json scene = nlohmann::json::parse(file, nullptr, true, true);
    const nlohmann::json& land = *FindLand(scene);
    const nlohmann::json& day = land["components"]["Landscape"]["day"];
    DayColours read{{}, day["centre"][0], day["centre"][1], ParseColour(day["haze"])};
    for (const auto& colour : day["sky"]) read.sky.push_back(ParseColour(colour));
    read.farHaze = land["set"].value("Horizon/Far.LandPicture.f_haze", read.farHaze);
    read.nearHaze = land["set"].value("Horizon/Near.LandPicture.f_haze", read.nearHaze);
    // Things that only pass by are deeper in the scene.
    for (const auto& part : land["children"]) {
        if (part.value("template", "") != "templates/places/Thing") continue;
        const auto& picture = part["components"]["LandPicture"];
        read.things.push_back({picture["sprite"], part["position"][0], part["position"][1],
                               part.contains("scale") ? float(part["scale"][0]) : 1, picture.value("f_haze", 0.0f)});
    }
    return read;
}

Pixel Sky(const DayColours& day, const Format& format, int x, int y) {
    constexpr std::array steps{0.0f, 0.1f, 0.35f, 0.7f, 1.0f};
    const float dx = (x - format.width / 2.0f) / format.width - day.centreX;
    const float dy = (format.horizon - y) / float(format.horizon) * 0.6f - day.centreY;
    const float place = std::min((dx * dx * 0.5f + dy * dy) * 1.6f, 0.999f);
    size_t i = 0;
    while (place >= steps[i + 1]) i++;
    return Lerp(day.sky[i], day.sky[i + 1], (place - steps[i]) / (steps[i + 1] - steps[i]));
}

Picture Faded(Picture picture, const Pixel& haze, float share) {
    for (int y = 0; y < picture.Height(); y++)
        for (int x = 0; x < picture.Width(); x++) {
            Pixel& pixel = picture.At(x, y);
            pixel = Lerp(pixel, haze * pixel.a, share);
        }
    return picture;
}

// Draws a strip of landscape over the card, faded by its haze.
void DrawRow(Picture& card, const Picture& row, int top, const Pixel& haze, float share) {
    card.Draw(Faded(row, haze, share), (card.Width() - rowWidth) / 2, top);
}

void DrawThing(Picture& card, const Thing& thing, const Picture& picture, int horizonAt, const Pixel& haze) {
    constexpr float horizonHeight = 100, pixelsPerUnit = 2;
    const float scale = thing.scale / pixelsPerUnit;
    const int width = int(picture.Width() * scale), height = int(picture.Height() * scale);
    card.Draw(Faded(picture, haze, thing.haze).Resized(width, height), int((card.Width() - width) / 2 + thing.x),
              int(horizonAt + horizonHeight - thing.y - height / 2));
}

void DrawMist(Picture& card, int top, int bottom, const Pixel& haze, float alpha) {
    for (int y = std::max(top, 0); y < std::min(bottom, card.Height()); y++)
        for (int x = 0; x < card.Width(); x++)
            card.At(x, y) = Lerp(card.At(x, y), haze, alpha * Smoothstep(float(top), float(bottom), float(y)));
}

void Round(Picture& card) {
    const int width = card.Width(), height = card.Height();
    const Picture shape = DrawShape(width, height, [=](float x, float y) {
        const float dx = std::max({corner - x, x - (width - corner), 0.0f});
        const float dy = std::max({corner - y, y - (height - corner), 0.0f});
        return dx * dx + dy * dy <= corner * corner;
    });
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) card.At(x, y) = card.At(x, y) * shape.At(x, y).a;
}

void DrawCloud(Picture& card, const AtlasReader& effects, const char* name, int x, int y, int wide, float alpha) {
    const Picture cloud = effects.Get(name);
    if (cloud.Width() > 0) card.Draw(cloud.Resized(wide, cloud.Height() * wide / cloud.Width()), x, y, alpha);
}

Picture DrawLandscape(const Format& format, const AtlasReader& place, const AtlasReader& effects,
                      const DayColours& day) {
    const int horizonAt = format.horizon;
    Picture card(format.width, format.height);
    for (int y = 0; y < format.height; y++)
        for (int x = 0; x < format.width; x++) card.At(x, y) = Sky(day, format, x, y);
    DrawCloud(card, effects, "cloud_1", -60, 40, 210, 0.85f);
    DrawCloud(card, effects, "cloud_2", format.width * 2 / 3, 110, 240, 0.8f);
    const Picture far = place.Get("far"), near = place.Get("near");
    DrawRow(card, far, horizonAt + rowFoot - far.Height(), day.haze, day.farHaze);
    DrawMist(card, horizonAt - 100, horizonAt, day.haze, 0.5f);
    DrawRow(card, near, horizonAt + rowFoot - near.Height(), day.haze, day.nearHaze);
    for (const Thing& thing : day.things) DrawThing(card, thing, place.Get(thing.sprite), horizonAt, day.haze);
    const Picture ground = place.Get("ground");
    card.Draw(ground, (format.width - ground.Width()) / 2, horizonAt);
    return card;
}

// A single white mountain and a red gate in the sea, in fog: a country that isn't available yet.
Picture DrawJapan(int width) {
    const int height = CARD_FORMAT.height, middle = (width - CARD_FORMAT.width) * 3 / 10;  // wide: left of the texts
    const Pixel fog = Colour(0x9FB2C6), snow = Colour(0xE9EFF5), rock = Colour(0x8398B0), gate = Colour(0xB4707A);
    Picture card(width, height);
    const float sea = 430;
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            const float u = std::abs(x + 0.5f - middle - 330), v = y + 0.5f;
            Pixel pixel = Lerp(Colour(0xB9C8D8), fog, Smoothstep(0, sea, v));
            const float slope = 150 + 250 * std::pow(u / 330, 0.72f) - (u < 26 ? 0 : 6);
            if (v > slope && v < sea) {
                const float edge = 250 + 20 * std::sin(x * 0.09f) + 9 * std::sin(x * 0.23f);
                pixel = Lerp(Lerp(snow, rock, Smoothstep(edge - 3, edge + 3, v)), fog,
                             0.25f + 0.75f * Smoothstep(230, sea, v));
            }
            if (v >= sea) pixel = Lerp(fog, Colour(0x8CA2B9), Smoothstep(sea, height, v) + 0.05f * std::sin(v * 0.5f));
            card.At(x, y) = pixel;
        }
    const Picture shape = DrawShape(width, height, [middle](float x, float y) {
        const float u = std::abs(x - middle - 210), bow = u * u * 0.0011f;
        const bool post = u > 60 && u < 76 && y > 372 && y < 520;
        const bool top = u < 118 && y > 352 - bow && y < 374 - bow;
        const bool lower = u < 92 && y > 400 && y < 412;
        return post || top || lower || (u < 7 && y > 370 && y < 402);
    });
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
            card.At(x, y) =
                Lerp(card.At(x, y), Lerp(gate, fog, 0.15f + 0.5f * Smoothstep(440, 520, float(y))), shape.At(x, y).a);
    DrawMist(card, 380, 560, fog, 0.35f);
    return card;
}

Picture DrawBoard(int side) {
    constexpr int wide = 144, high = 80;
    return DrawShape(wide, high, [side](float x, float y) {
        const float u = (x - wide / 2.0f) / wide, v = (y - high / 2.0f) / high;
        const float a = (u + v + 0.5f) * side, b = (v - u + 0.5f) * side;
        if (a < 0 || b < 0 || a >= side || b >= side) return false;
        const float gap = 0.09f * side / 4;
        const float p = a - std::floor(a), q = b - std::floor(b);
        return p > gap && q > gap && p < 1 - gap && q < 1 - gap;
    });
}

void WriteLandscape(const std::string& folder, const std::string& code, const Picture& picture,
                    const Picture& ground = {}) {
    Atlas atlas(75);
    atlas.Add("landscape", picture);
    if (ground.Width() > 0) atlas.Add("ground", ground);
    atlas.Write(folder, "landscape_" + code);
}

Picture Rounded(Picture card) {
    Round(card);
    return card;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "usage: {} FOLDER INPUTS...\n", arguments[0]);
        return 2;
    }
    const std::string folder = arguments[1];
    Atlas atlas(100), finestBuildings(200);
    AtlasReader effects;
    effects.Load(folder, "effects");
    for (int i = 2; i < count; i++) {
        const std::string scene = std::filesystem::path(arguments[i]).stem();
        if (!scene.starts_with("game_")) continue;  // an atlas: only listed as a dependency
        const std::string code = scene.substr(5);
        AtlasReader place;
        place.Load(folder, "place_" + code);
        if (!place.Has("ground")) {
            fmt::print(stderr, "art: {} lacks its place\n", code);
            return 1;
        }
        const DayColours day = ReadDayColours(arguments[i]);
        atlas.Add("card_" + code, Rounded(DrawLandscape(CARD_FORMAT, place, effects, day)));
        const Picture all = DrawLandscape({WIDE_FORMAT.width, WIDE_FORMAT.height + GROUND_HEIGHT, WIDE_FORMAT.horizon},
                                          place, effects, day);
        WriteLandscape(folder, code, all.Crop({0, 0, WIDE_FORMAT.width, WIDE_FORMAT.height}),
                       all.Crop({0, WIDE_FORMAT.height, WIDE_FORMAT.width, GROUND_HEIGHT}));
        finestBuildings.Add(code, Picture::Read(fmt::format("{}/../badges/{}_buildings.png", folder, code)));
    }
    atlas.Add("card_JP", Rounded(DrawJapan(CARD_FORMAT.width)));
    WriteLandscape(folder, "JP",
                   DrawJapan(CARD_FORMAT.height * WIDE_FORMAT.width / WIDE_FORMAT.height)
                       .Resized(WIDE_FORMAT.width, WIDE_FORMAT.height));
    for (int side = 4; side <= 6; side++) atlas.Add(fmt::format("board_{}", side), DrawBoard(side));
    atlas.Write(folder, "cards");
    finestBuildings.Write(folder, "finest_buildings");
    return 0;
}
