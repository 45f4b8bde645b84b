/*
 * Models a round table, a chair and a pawn from simple solids and adds their pictures to the
 * atlas. The chair exists once, as a seat and a back in the same coordinates; RenderTurned turns
 * it by quarters to get all four. Seat and back share one view, so their pictures fit together
 * when drawn at the same place.
 */
#include <string>

#include "tools/art/match/Things.h"
#include "tools/art/older/Older.h"

// A round table with its players. Chairs are numbered counter-clockwise from the lower left one. The backs of the two
// front chairs are separate pictures, because they hide a part of the player.

namespace {

constexpr Paint oak{0xC58F57}, dark{0x7A4A2A}, cushion{0xB8402E};
constexpr View near{.width = 300, .height = 360, .middle = {150, 250}, .scale = 27, .groundReach = 7};

void Table(Model& m) {
    // From foot to cloth, each part starts slightly below the top of the previous one, so that no
    // gap shows. The cloth is 0.7 smaller in radius than the top and leaves a ring of oak.
    m.Cylinder({5, 5, 0}, 2.3f, 0.5f, dark, {.sides = 40});
    m.Cylinder({5, 5, 0.4f}, 0.9f, 2.6f, dark, {.sides = 24});
    m.Cylinder({5, 5, 2.9f}, 5.6f, 0.55f, oak, {.sides = 64});
    m.Cylinder({5, 5, 3.4f}, 4.9f, 0.12f, {0x2F8059}, {.sides = 64});
}

void Seat(Model& m) {
    for (const float x : {3.6f, 6.1f})
        for (const float y : {3.6f, 6.1f}) m.Box({x, y, 0, 0.36f, 0.36f, 1.8f}, dark, 0.05f);
    m.Box({3.4f, 3.4f, 1.7f, 3.3f, 3.3f, 0.36f}, oak, 0.12f);
    m.Box({3.65f, 3.65f, 2.0f, 2.8f, 2.8f, 0.3f}, cushion, 0.14f);
}

void Back(Model& m) {
    // The posts start at 1.9, inside the seat board, which ends at 2.06.
    for (const float y : {3.5f, 6.2f}) m.Box({3.4f, y, 1.9f, 0.36f, 0.4f, 2.9f}, dark, 0.06f);
    m.Box({3.42f, 3.6f, 3.9f, 0.3f, 2.9f, 0.95f}, oak, 0.1f);
    m.Box({3.42f, 3.6f, 2.7f, 0.3f, 2.9f, 0.5f}, oak, 0.1f);
}

Picture RenderTurned(void (*build)(Model&), int quarters, bool hasGround) {
    Model m;
    m.Within(Turned(static_cast<float>(quarters * 90)), [&] { build(m); });
    // Only the ground differs between seat and back. The back needs none, as it is drawn with a
    // seat that has one.
    View view = near;
    view.hasGround = hasGround;
    return Render(m, view).day;
}

Picture Pawn(Paint paint) {
    Model m;
    m.Lathe({5, 5, 0},
            {{1.35f, 0}, {1.4f, 0.35f}, {1.05f, 0.75f}, {0.62f, 1.5f}, {0.5f, 2.4f}, {0.78f, 2.62f}, {0.4f, 2.8f}},
            paint, {.sides = 36});
    // The head reaches down to 2.53 and so covers the end of the neck at 2.8.
    m.Ball({5, 5, 3.55f}, 1.02f, paint);
    return Render(m, {.width = 160, .height = 200, .middle = {80, 160}, .scale = 27, .hasGround = false}).day;
}

}  // namespace

void AddChairs(Atlas& atlas) {
    Model table;
    Table(table);
    atlas.Add("table",
              Render(table, {.width = 960, .height = 560, .middle = {480, 330}, .scale = 40, .groundReach = 16}).day);
    // Sprites count from 1, turns and colours from 0: chair_1 is not turned, and pawn_1 has the
    // first colour.
    for (int i = 0; i < 4; ++i) {
        const std::string name = "chair_" + std::to_string(i + 1);
        atlas.Add(name, RenderTurned(Seat, i, true));
        atlas.Add(name + "_back", RenderTurned(Back, i, false));
        atlas.Add("pawn_" + std::to_string(i + 1), Pawn({seatColours[size_t(i)]}));
    }
}
