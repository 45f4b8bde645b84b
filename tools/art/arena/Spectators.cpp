#include <fmt/ranges.h>

#include <fstream>
#include <numbers>

#include "tools/art/arena/Arena.h"

namespace {

using namespace Arena;

// Of the four seats; the last two are neutral.
constexpr std::array<unsigned, 6> SHIRT_COLOURS{0xF0523F, 0x3D8BFF, 0x35B56A, 0xFFB62E, 0xF6EFE2, 0x7C6CA8};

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
    constexpr View view{.width = 88,
                        .height = 124,
                        .middle = {44, 104},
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
    Picture picture = Render(m, view).day;
    AddHaze(picture);
    return picture;
}

// A straight stand for the background. Its ends match, so that it can be repeated.
namespace Straight {
constexpr View view{
    .width = 640, .height = 440, .middle = {320, 427}, .scale = SCALE, .samples = 3, .hasGround = false};
constexpr float LENGTH = static_cast<float>(view.width) / (SCALE * std::numbers::sqrt2_v<float>);

Vec3 PlaceAt(float along, float back, float height) {
    return MIDDLE + Vec3{along + back, back - along, 0} * 0.70711f + Vec3{0, 0, height};
}

Picture Stand() {
    constexpr float HALF_WIDTH = 60, STAND_DEPTH = ROWS * ROW_DEPTH,
                    WALL_HEIGHT = FIRST_ROW_HEIGHT + ROW_RISE * ROWS + 1.2f;
    Model m;
    const auto add = [&m](float y, float depth, float z, float height, unsigned colour) {
        m.Within(Turned(-45, MIDDLE), [&] {
            m.Box({MIDDLE.x - HALF_WIDTH, MIDDLE.y + y, z, 2 * HALF_WIDTH, depth, height}, {colour}, 0.02f);
        });
    };
    add(-0.9f, 0.6f, 0, FIRST_ROW_HEIGHT, 0xF3E7D2);
    add(-1, 0.7f, FIRST_ROW_HEIGHT - 0.9f, 1, SHIRT_COLOURS.back());
    for (int row = 0; row < ROWS; ++row) {
        const float y = ROW_DEPTH * static_cast<float>(row) - 0.4f;
        add(y, STAND_DEPTH - y, 0, FIRST_ROW_HEIGHT + ROW_RISE * static_cast<float>(row),
            row % 2 == 0 ? 0xD9C3A2 : 0xCDB491);
    }
    add(STAND_DEPTH, 0.7f, 0, WALL_HEIGHT, 0xE9D9BE);
    add(STAND_DEPTH - 0.15f, 1, WALL_HEIGHT, 0.5f, SHIRT_COLOURS.back());
    Picture picture = Render(m, view).day;
    AddHaze(picture);
    return picture;
}
}  // namespace Straight

struct Seat {
    Vec3 place;
    unsigned shirt, animal;
};

// The same sequence in each run.
class Random {
public:
    unsigned Next() { return i_state = i_state * 1664525u + 1013904223u, i_state >> 16; }

private:
    unsigned i_state = 7;
};

constexpr float SEAT_SPACING = 2.35f;
float HeightOf(int row) { return FIRST_ROW_HEIGHT + ROW_RISE * static_cast<float>(row); }
float DepthOf(int row) { return 0.75f + ROW_DEPTH * static_cast<float>(row); }

// A row of seats with some free ones. `place` receives a fraction of the row's length.
template <class Place>
void AddRow(std::vector<Seat>& seats, int row, float length, Random& luck, Place place) {
    const int count = static_cast<int>(length / SEAT_SPACING);
    for (int i = 0; i < count; ++i) {
        const unsigned random = luck.Next();
        if (random % 13 == 0) continue;
        const float part = (static_cast<float>(i) + (row % 2 == 0 ? 0.35f : 0.65f)) / static_cast<float>(count);
        const auto [at, supported] = place(part, static_cast<float>(random % 7) * 0.05f);
        const unsigned shirt = random % 4 == 0 ? 4 + (random >> 4) % 2 : supported;
        seats.push_back({at - MIDDLE, shirt + 1, luck.Next() % static_cast<unsigned>(ANIMALS.size()) + 1});
    }
}

// From back to front, in screen units, moved up by `up`.
std::string ToJson(std::vector<Seat> seats, float up) {
    constexpr float SCREEN_SCALE = SCALE * 100 / PIXELS_PER_UNIT;  // screen units per unit of x - y
    std::ranges::sort(seats, std::greater{}, [](const Seat& seat) { return seat.place.x + seat.place.y; });
    std::string x, y, shirt, animal;
    for (const Seat& seat : seats) {
        const char* comma = x.empty() ? "" : ",";
        const Vec3 at = seat.place;
        x += fmt::format("{}{:.1f}", comma, SCREEN_SCALE * (at.x - at.y));
        y += fmt::format("{}{:.1f}", comma, SCREEN_SCALE * ((at.x + at.y) / 2 + std::sqrt(1.5f) * at.z) + up);
        shirt += fmt::format("{}{}", comma, seat.shirt);
        animal += fmt::format("{}{}", comma, seat.animal);
    }
    return fmt::format("{{\"x\":[{}],\"y\":[{}],\"shirt\":[{}],\"animal\":[{}]}}", x, y, shirt, animal);
}

}  // namespace

void Arena::AddSpectators(Atlas& atlas) {
    atlas.Add("wing", Straight::Stand());
    for (size_t shirt = 0; shirt < SHIRT_COLOURS.size(); ++shirt) {
        for (size_t animal = 0; animal < ANIMALS.size(); ++animal) {
            const std::string name = fmt::format("{}_{}", shirt + 1, animal + 1);
            atlas.Add(name, Spectator(SHIRT_COLOURS[shirt], ANIMALS[animal], false));
            atlas.Add(name + "_up", Spectator(SHIRT_COLOURS[shirt], ANIMALS[animal], true));
        }
    }
}

void Arena::WriteSeats(const std::string& path) {
    Random luck;
    std::vector<std::string> blocks;
    for (int block = 0; block < BLOCKS; ++block) {
        std::vector<Seat> seats;
        for (int row = 0; row < ROWS; ++row) {
            const float radius = FIRST_ROW_RADIUS + DepthOf(row);
            AddRow(seats, row, BLOCK_DEGREES / 360 * tau * radius, luck, [&](float part, float shift) {
                const float at = BEGIN_DEGREES + BLOCK_DEGREES * (static_cast<float>(block) + part);
                return std::pair{PlaceAt(radius + shift, at, HeightOf(row)), static_cast<unsigned>(SeatAt(at))};
            });
        }
        blocks.push_back(ToJson(seats, 0));
    }
    std::vector<Seat> straight;
    for (int row = 0; row < ROWS; ++row) {
        AddRow(straight, row, Straight::LENGTH, luck, [&](float part, float shift) {
            const Vec3 place = Straight::PlaceAt((part - 0.5f) * Straight::LENGTH, DepthOf(row) + shift, HeightOf(row));
            return std::pair{place, luck.Next() % 4};
        });
    }
    const float middle = static_cast<float>(Straight::view.height) / 2 - Straight::view.middle.y;
    blocks.push_back(ToJson(straight, middle * 100 / PIXELS_PER_UNIT));
    std::ofstream(path) << fmt::format("{{\"blocks\":[\n{}\n]}}\n", fmt::join(blocks, ",\n"));
}
