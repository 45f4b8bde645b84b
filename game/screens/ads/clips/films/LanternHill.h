#pragma once

// Positions on the hill of Lantern Post, shared by the film and the art program that draws the hill. In units of the
// film, relative to the bottom centre of the picture, y points up.
namespace LanternHill {

struct Spot {
    float x, y;
};

constexpr float WIDTH = 840, HEIGHT = 1620;
// The country on both sides of the hill, only visible in wide windows. Its pictures have half the resolution.
constexpr float SIDE_WIDTH = 1120, SIDE_HEIGHT = 960;

// The bends of the road, and its end in front of the post office.
constexpr Spot BENDS[] = {{-460, 95}, {255, 265}, {-245, 490}, {235, 710}, {-205, 915}, {175, 1105}, {-20, 1235}};

// A door at the road: after the bend with this index, at this fraction of the way to the next bend.
struct Door {
    int bend;
    float way;
};
constexpr Door DOORS[] = {{0, 0.27f}, {0, 0.58f}, {1, 0.24f}, {1, 0.6f}, {2, 0.2f},
                          {2, 0.58f}, {3, 0.2f},  {3, 0.6f},  {4, 0.2f}, {4, 0.62f}};

constexpr Spot RoadPlace(Door door) {
    const Spot from = BENDS[door.bend], to = BENDS[door.bend + 1];
    return {from.x + (to.x - from.x) * door.way, from.y + (to.y - from.y) * door.way};
}

// The area around a door's house that is lit together with it.
constexpr float HOUSE_WIDTH = 190, HOUSE_HEIGHT = 200;
constexpr Spot HousePlace(Door door) { return {RoadPlace(door).x, RoadPlace(door).y + 104}; }

}  // namespace LanternHill
