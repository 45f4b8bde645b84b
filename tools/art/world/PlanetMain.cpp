// Draws the planet: `art_planet FOLDER OUTLINES` writes there
//   planet.png        its colours by daylight, unrolled
//   sky.png           clouds, lights and waves
//   map_US.png ...    each country as the game's camera sees it at the end of its flight

#include <fmt/format.h>

#include <thread>

#include "tools/art/world/Countries.h"
#include "tools/art/world/Ground.h"
#include "tools/art/world/PlanetShader.h"
#include "tools/art/world/Sky.h"

namespace {

constexpr int width = 2048, height = 1024;
constexpr int mapSide = 1296;
constexpr float viewPerSize = 3;  // degrees

// Four looks a pixel: trees and coasts are finer than that.
Picture DrawPlanet(const Ground& ground) {
    Picture planet(width, height);
    ForRows(height, [&](int y) {
        const float pixel = 180.0f / height;
        for (int x = 0; x < width; x++) {
            Pixel sum;
            for (int i = 0; i < 4; i++) {
                const float u = x + 0.25f + 0.5f * (i % 2), v = y + 0.25f + 0.5f * (i / 2);
                const Vec3 place = Direction({u * 360 / width - 180, 90 - v * 180 / height});
                sum = sum + ground.ColourAt(place, pixel / 2);
            }
            planet.At(x, y) = sum * 0.25f;
        }
    });
    return planet;
}

Picture DrawMap(const Ground& ground, const Country& country) {
    const PlanetView view(country.place);
    const float half = std::tan(country.size * viewPerSize / 2 * degrees);
    const float pixel = 2 * half / mapSide * 3.4f / degrees;  // on the ground below
    Picture map(mapSide, mapSide);
    ForRows(mapSide, [&](int y) {
        for (int x = 0; x < mapSide; x++) {
            const float u = ((x + 0.5f) * 2 / mapSide - 1) * half, v = (1 - (y + 0.5f) * 2 / mapSide) * half;
            map.At(x, y) = SeePlanet(view, u, v, [&](Vec3 place) { return ground.ColourAt(place, pixel); });
        }
    });
    return map;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: {} FOLDER OUTLINES\n", arguments[0]);
        return 2;
    }
    const std::string folder = arguments[1];
    const Ground ground(arguments[2]);
    std::vector<std::jthread> writers;  // packing a picture takes as long as drawing it
    const auto write = [&](const std::string& name, Picture picture) {
        writers.emplace_back(
            [path = folder + "/" + name + ".png", picture = std::move(picture)] { picture.Write(path); });
    };
    for (const Country& country : countries) write(fmt::format("map_{}", country.code), DrawMap(ground, country));
    write("planet", DrawPlanet(ground));
    write("sky", DrawSky(ground.GetCoast(), width, height));
}
