#include <fmt/format.h>

#include <fstream>

#include "tools/art/arena/Arena.h"

namespace {

using namespace Arena;

// Of the four seats; the last two are neutral.
constexpr std::array<unsigned, 6> SHIRTS{0xF0523F, 0x3D8BFF, 0x35B56A, 0xFFB62E, 0xF6EFE2, 0x7C6CA8};

struct Animal {
    unsigned fur;
    enum Ears { Round, Long, Pointed, Large } ears;
};
constexpr std::array<Animal, 6> ANIMALS{{{0xB98A5E, Animal::Round},
                                         {0xE9E3DA, Animal::Long},
                                         {0xD9793B, Animal::Pointed},
                                         {0x8C93A3, Animal::Large},
                                         {0x6F4E3A, Animal::Round},
                                         {0xF2C98A, Animal::Pointed}}};

constexpr Vec3 right{0.45f, -0.45f, 0}, front{-0.55f, -0.55f, 0};  // in the picture

void AddEar(Model& m, Vec3 head, float way, const Animal& animal) {
    const Paint fur{animal.fur};
    const Vec3 ear = head + right * way + Vec3{0, 0, 0.65f};
    switch (animal.ears) {
        case Animal::Round: return m.Ball(ear, 0.34f, fur);
        case Animal::Large: return m.Ball(ear + right * (0.5f * way), 0.52f, fur);
        case Animal::Long: return m.Beam(ear - Vec3{0, 0, 0.2f}, ear + Vec3{0, 0, 1.1f}, 0.24f, fur, 6);
        case Animal::Pointed: return m.Cone(ear - Vec3{0, 0, 0.25f}, 0.36f, 0.95f, fur, {.sides = 8});
    }
}

Picture Spectator(unsigned shirt, const Animal& animal, bool cheers) {
    constexpr View view{.width = 66,
                        .height = 93,
                        .middle = {33, 78},
                        .scale = SCALE,
                        .samples = 4,
                        .hasGround = true,
                        .groundReach = 1.6f};
    Model m;
    const Paint fur{animal.fur};
    m.Lathe(MIDDLE, {{0.82f, 0}, {0.92f, 0.7f}, {0.5f, 1.7f}, {0.05f, 1.9f}}, {shirt}, {.sides = 12});
    const Vec3 head = MIDDLE + Vec3{0, 0, 2.35f};
    m.Ball(head, 0.86f, fur, 0.94f);
    for (const float way : {-1.0f, 1.0f}) {
        AddEar(m, head, way, animal);
        m.Ball(head + front + right * (0.55f * way) + Vec3{0, 0, 0.12f}, 0.13f, {0x2B2A3A});
        const Vec3 shoulder = MIDDLE + right * (1.2f * way) + Vec3{0, 0, 1.1f};
        const Vec3 hand = cheers ? right * (1.0f * way) + Vec3{0, 0, 1.4f} : right * (0.5f * way) + Vec3{0, 0, -0.7f};
        m.Beam(shoulder, shoulder + hand, 0.3f, fur, 8);
    }
    Picture picture = TakePicture(m, view).day;
    AddHaze(picture);
    return picture;
}

}  // namespace

void Arena::AddSpectators(Atlas& atlas) {
    for (size_t shirt = 0; shirt < SHIRTS.size(); ++shirt) {
        for (size_t animal = 0; animal < ANIMALS.size(); ++animal) {
            const std::string name = fmt::format("{}_{}", shirt + 1, animal + 1);
            atlas.Add(name, Spectator(SHIRTS[shirt], ANIMALS[animal], false));
            atlas.Add(name + "_up", Spectator(SHIRTS[shirt], ANIMALS[animal], true));
        }
    }
}

void Arena::WriteSeats(const std::string& path) {
    constexpr float APART = 2.35f, UNITS = SCALE * 100 / PIXELS_PER_UNIT;  // screen units per unit of x - y
    struct Seat {
        Vec3 place;
        unsigned shirt, animal;
    };
    unsigned random = 7;
    const auto next = [&random] { return random = random * 1664525u + 1013904223u, random >> 16; };
    std::string blocks;
    for (int block = 0; block < BLOCKS; ++block) {
        std::vector<Seat> seats;
        for (int row = 0; row < ROWS; ++row) {
            const float radius = FIRST_ROW + 0.75f + ROW_DEPTH * static_cast<float>(row);
            const float height = FIRST_HEIGHT + ROW_RISE * static_cast<float>(row);
            const int count = static_cast<int>(BLOCK / 360 * tau * radius / APART);
            for (int i = 0; i < count; ++i) {
                const unsigned luck = next();
                if (luck % 13 == 0) continue;  // a free seat
                const float along =
                    (static_cast<float>(i) + (row % 2 == 0 ? 0.35f : 0.65f)) / static_cast<float>(count);
                const float at = BEGIN + BLOCK * (static_cast<float>(block) + along);
                const Vec3 place = PlaceAt(radius + static_cast<float>(luck % 7) * 0.05f, at, height) - MIDDLE;
                const unsigned shirt = luck % 4 == 0 ? 4 + (luck >> 4) % 2 : static_cast<unsigned>(SeatAt(at));
                seats.push_back({place, shirt + 1, next() % static_cast<unsigned>(ANIMALS.size()) + 1});
            }
        }
        std::ranges::sort(seats, std::greater{}, [](const Seat& seat) { return seat.place.x + seat.place.y; });
        std::string x, y, shirt, animal;
        for (const auto& [place, itsShirt, itsAnimal] : seats) {
            const char* comma = x.empty() ? "" : ",";
            x += fmt::format("{}{:.1f}", comma, UNITS * (place.x - place.y));
            y += fmt::format("{}{:.1f}", comma, UNITS * ((place.x + place.y) / 2 + std::sqrt(1.5f) * place.z));
            shirt += fmt::format("{}{}", comma, itsShirt);
            animal += fmt::format("{}{}", comma, itsAnimal);
        }
        blocks += fmt::format("{}\n{{\"x\":[{}],\"y\":[{}],\"shirt\":[{}],\"animal\":[{}]}}", block == 0 ? "" : ",", x,
                              y, shirt, animal);
    }
    std::ofstream(path) << "{\"blocks\":[" << blocks << "\n]}\n";
}
