#pragma once

// Where things are on the hill of Lantern Post: the film moves along what the art program has drawn. Units
// of the film, from the middle of the picture's foot, y upwards.
namespace LanternHill {

struct Spot {
    float x, y;
};

constexpr float WIDTH = 840, HEIGHT = 1620;

// The road, bend by bend, and its end before the post office.
constexpr Spot BENDS[] = {{-460, 95}, {255, 265}, {-245, 490}, {235, 710}, {-205, 915}, {175, 1105}, {-20, 1235}};

// Each door lies at the road: behind the bend with this number, so far on the way to the next one.
struct Door {
    int bend;
    float way;
};
constexpr Door DOORS[] = {{0, 0.27f}, {0, 0.58f}, {1, 0.24f}, {1, 0.6f}, {2, 0.2f},
                          {2, 0.58f}, {3, 0.2f},  {3, 0.6f},  {4, 0.2f}, {4, 0.62f}};

constexpr Spot OnRoad(Door door) {
    const Spot from = BENDS[door.bend], to = BENDS[door.bend + 1];
    return {from.x + (to.x - from.x) * door.way, from.y + (to.y - from.y) * door.way};
}

// What lies around a door's house and is lit together.
constexpr float HOUSE_WIDTH = 190, HOUSE_HEIGHT = 200;
constexpr Spot HouseOf(Door door) { return {OnRoad(door).x, OnRoad(door).y + 104}; }

}  // namespace LanternHill
