// Renders the planet: `art_planet FOLDER OUTLINES PLACES [COUNTRY]` writes
//   planet.png        its colours by daylight, as an equirectangular map, with city lights and ripples in its alpha
//   clouds.png        clouds and their shadows
//   map_US.png ...    each country as the game's camera sees it at the end of its flight; with COUNTRY only this one
//   beside_US.png ... the land at both sides of it, for wide windows

#include <fmt/format.h>

#include <fstream>
#include <nlohmann/json.hpp>
#include <thread>

#include "tools/art/world/CountryMap.h"
#include "tools/art/world/Ground.h"
#include "tools/art/world/Sky.h"

namespace {

constexpr int width = 2048, height = 1024;

// Four samples per pixel, because trees and coasts are finer than a pixel.
Picture DrawPlanet(const Ground& ground) {
    Picture planet(width, height);
    ParallelForRows(height, [&](int y) {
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

// The same scene data as in the game.
std::vector<Vec2> ReadPlaces(const std::string& path, const std::string& country) {
    std::ifstream file(path);
    const nlohmann::json scene = nlohmann::json::parse(file, nullptr, true, true);
    std::vector<Vec2> places;
    for (const auto& parent : scene["children"]) {
        if (parent["name"] != country) continue;
        for (const auto& building : parent["children"])
            places.push_back({building["position"][0], building["position"][1]});
    }
    return places;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 4) {
        fmt::print(stderr, "usage: {} FOLDER OUTLINES PLACES [COUNTRY]\n", arguments[0]);
        return 2;
    }
    const std::string folder = arguments[1];
    const Ground ground(arguments[2]);
    std::vector<std::jthread> writers;  // compressing a picture takes as long as rendering it
    const auto write = [&](const std::string& name, Picture picture) {
        writers.emplace_back(
            [path = folder + "/" + name + ".png", picture = std::move(picture)] { picture.Write(path); });
    };
    for (const Country& country : countries) {
        if (count > 4 && arguments[4] != std::string(country.code)) continue;
        CountryMap map(ground.GetCoast(), country, ReadPlaces(arguments[3], country.code));
        map.Draw();
        write(fmt::format("map_{}", country.code), map.Middle());
        write(fmt::format("beside_{}", country.code), map.Sides());
    }
    if (count > 4) return 0;
    Picture planet = DrawPlanet(ground);
    AddLightsAndRipples(planet, ground.GetCoast());
    write("planet", std::move(planet));
    write("clouds", DrawClouds(width / 2, height / 2));
}
