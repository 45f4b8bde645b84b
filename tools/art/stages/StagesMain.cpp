// Renders the obstacles of stages: `art_stages FOLDER` writes the atlas stages.

#include <fmt/format.h>

#include "tools/art/caster/Caster.h"
#include "tools/art/picture/Atlas.h"

namespace {

// --- a gap: a round pond, sunk into the board

void Pond(Model& m) {
    // The board's surface is at height 0 and the cell's centre at (5, 5), so negative heights lie
    // inside the ground.
    constexpr Paint stone{0xC9CDD2}, wall{0x7F8C99}, water{0x3FA9D8}, deep{0x2F8FC4}, leaf{0x6FBF5A};
    const Vec3 middle{5, 5, 0};
    m.Cylinder({5, 5, -0.4f}, 3.72f, 0.2f, water, {.sides = 40});
    // Starts 0.01 higher than the water around it. At the same height the two surfaces would
    // coincide and the darker middle might not show.
    m.Cylinder({5, 5, -0.39f}, 2.3f, 0.2f, deep, {.sides = 32});
    // Its wall and the stones around.
    m.Lathe(middle, {{3.72f, -0.3f}, {3.75f, 0.2f}}, wall, {.sides = 40, .open = true});
    constexpr int STONES = 16;
    // The stones are 22.5 degrees apart. Each is the same box, 3.55 to 4.5 from the centre, turned
    // into its place; it reaches inwards over the wall at 3.75 and so covers the wall's upper
    // edge. Stones 0, 3, 6 and so on are darker.
    for (int i = 0; i < STONES; i++) {
        m.Within(Turned(360.0f / STONES * static_cast<float>(i)),
                 [&] { m.Box({8.55f, 4.2f, -0.1f, 0.95f, 1.6f, 0.55f}, i % 3 ? stone : Paint{0xB4BAC1}, 0.14f); });
    }
    // The leaves start below the surface of the water and end above it, so they seem to float
    // without a gap.
    m.Cylinder({3.7f, 6.0f, -0.25f}, 0.62f, 0.12f, leaf, {.sides = 14});
    m.Cylinder({4.7f, 6.9f, -0.25f}, 0.45f, 0.12f, leaf, {.sides = 14});
    m.Ball({3.75f, 6.0f, 0.0f}, 0.28f, {0xFF9FC0});
}

// --- building site

constexpr Paint red{0xE0503C}, white{0xF7F4EE}, yellow{0xF7BE2E}, dark{0x3C4656}, amber = Lamp(0xFFB545);

// From one post to the next along x; the boards are striped.
void Fence(Model& m, float length) {
    // With an odd number of fields a board begins and ends in the same colour. A fence 7.4 long
    // has fields of 1.48.
    constexpr int FIELDS = 5;
    const float field = length / FIELDS;
    // The upper board, the one with z above 1, is shifted by one field: the lower starts with red,
    // the upper with white, so the colours alternate vertically too.
    for (const float z : {0.75f, 1.75f}) {
        for (int i = 0; i < FIELDS; i++)
            m.Box({static_cast<float>(i) * field, 0, z, field, 0.28f, 0.68f}, (i + (z > 1)) % 2 ? white : red, 0.04f);
    }
    // Both posts stand just inside the ends: the second is 0.4 wide and stops 0.05 before the full
    // length. They are deeper than the boards and enclose them, and each lamp sinks 0.1 into the
    // top of its post.
    for (const float x : {0.1f, length - 0.45f}) {
        m.Box({x, -0.1f, 0, 0.4f, 0.5f, 2.6f}, white, 0.06f);
        m.Ball({x + 0.2f, 0.15f, 2.95f}, 0.45f, amber);
    }
}

// Built around its own origin, with the bucket reaching to x = -2.4; the caller has to leave that
// much space on the left.
void Digger(Model& m) {
    for (const float y : {0.0f, 1.75f}) m.Box({0, y, 0, 3.0f, 0.75f, 0.85f}, dark, 0.3f);
    m.Box({0.25f, 0.2f, 0.75f, 2.7f, 2.1f, 0.95f}, yellow, 0.15f);
    // The cabin starts 0.1 below the top of the body, so no gap opens between them. Its block is
    // kept because the windows are placed on its sides.
    const Block cabin = m.Box({1.35f, 0.45f, 1.6f, 1.45f, 1.6f, 1.6f}, yellow, 0.12f);
    m.Windows(cabin.Left(), {.width = 1.0f, .height = 0.95f, .frame = yellow, .sill = false});
    m.Windows(cabin.Right(), {.width = 0.9f, .height = 0.95f, .frame = yellow, .sill = false});
    // The second beam begins at the very point where the first ends, so the arm bends there
    // without a break. Move both points together.
    m.Beam({0.9f, 1.2f, 1.6f}, {-0.5f, 1.2f, 3.9f}, 0.3f, yellow);
    m.Beam({-0.5f, 1.2f, 3.9f}, {-1.9f, 1.2f, 2.0f}, 0.25f, yellow);
    m.Box({-2.4f, 0.75f, 1.15f, 0.95f, 0.95f, 0.9f}, dark, 0.2f);
}

void Site(Model& m) {
    constexpr Paint sand{0xE9C583}, darkSand{0xD9AE66};
    // Moved by 4.6, the tip of the bucket is at x = 2.2, clear of the fence along the left side.
    m.Within(Moved({4.6f, 4.9f, 0}), [&] { Digger(m); });
    m.Cone({3.6f, 7.4f, 0}, 2.4f, 3.3f, sand, {.sides = 18});
    m.Cone({5.6f, 8.3f, 0}, 1.5f, 2.2f, darkSand, {.sides = 16});
    m.Within(Moved({1.4f, 1.3f, 0}), [&] { Fence(m, 7.4f); });
    // The fence's x axis runs along -y here, from y = 8.7 to 1.5, and its depth along +x. Turning
    // both axes keeps the fence from being mirrored.
    m.Within({{1.5f, 8.7f, 0}, {0, -1, 0}, {1, 0, 0}, {0, 0, 1}}, [&] { Fence(m, 7.2f); });
}

// --- ice: transparent walls with bright edges, so that the building stays recognisable

void Edges(Model& m, const Block& block) {
    // Only the upright edges at three corners and the four edges of the top get beams. The upright
    // at the far corner and the edges at the bottom are left out, and beams further back are
    // thinner.
    constexpr Paint bright{0xFFFFFF};
    const float x = block.x, y = block.y, z = block.z, right = x + block.width, back = y + block.depth;
    const float top = block.Top();
    // The corner with the smallest x and y is the one nearest to the viewer.
    const Vec3 front{x, y, top}, toRight{right, y, top}, toLeft{x, back, top}, behind{right, back, top};
    m.Beam({x, y, z}, front, 0.09f, bright);
    m.Beam({right, y, z}, toRight, 0.07f, bright);
    m.Beam({x, back, z}, toLeft, 0.07f, bright);
    m.Beam(front, toRight, 0.09f, bright);
    m.Beam(front, toLeft, 0.09f, bright);
    m.Beam(toRight, behind, 0.06f, bright);
    m.Beam(toLeft, behind, 0.06f, bright);
    // Two glints along the walls.
    m.Beam({x, y + 2.2f, top - 0.7f}, {x, y + 3.4f, top - 2.0f}, 0.12f, bright);
    m.Beam({x + 5.6f, y, top - 0.7f}, {x + 6.8f, y, top - 1.9f}, 0.12f, bright);
}

// The heaps lie on the top of the block, so they need the same block as the walls.
void Snow(Model& m, const Block& block) {
    constexpr Paint snow{0xFAFDFF};
    const float top = block.Top();
    const float right = block.x + block.width, back = block.y + block.depth;
    // Heaps of snow along the two back edges, highest in the corner.
    constexpr float HEAP_RADII[] = {1.5f, 1.25f, 1.4f, 1.05f, 1.2f, 0.85f};
    // The centres run from 0.9 to 7.9 along an edge, within the 8.8 of the block. At i = 0 both
    // rows place a heap at the same point, which builds up the corner.
    for (int i = 0; i < 6; i++) {
        const float along = 0.9f + 1.4f * static_cast<float>(i);
        m.Ball({right - along, back - 0.9f, top}, HEAP_RADII[i], snow, 0.55f);
        // The second row takes the mean of the radii i and 5 - i, for example (1.5 + 0.85) / 2 =
        // 1.175, so it is more even than the first and doesn't repeat its pattern.
        m.Ball({right - 0.9f, back - along, top}, HEAP_RADII[5 - i] * 0.5f + HEAP_RADII[i] * 0.5f, snow, 0.55f);
    }
}

// Walls, edges and snow are separate models because each layer needs its own opacity. The same
// view and the same position keep them aligned, and they are drawn from the bottom up: faint
// walls, brighter edges, almost solid snow.
Picture Ice(float height, bool hasSnow) {
    constexpr View VIEW{.hasGround = false};
    const Block block = Centred(8.8f, 8.8f, height);
    Model walls, edges, snow;
    walls.Box(block, {0x9FE0FF}, 0.25f);
    Edges(edges, block);
    Picture picture(VIEW.width, VIEW.height);
    picture.Draw(Render(walls, VIEW).day, 0, 0, 0.43f);
    picture.Draw(Render(edges, VIEW).day, 0, 0, 0.8f);
    if (!hasSnow) return picture;
    Snow(snow, block);
    picture.Draw(Render(snow, VIEW).day, 0, 0, 0.95f);
    return picture;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Model pond, site;
    Pond(pond);
    Site(site);
    // One rendering supplies both the picture by day and the lights, so the two entries in the
    // atlas fit exactly over each other.
    const RenderResult roadBlock = Render(site);

    Atlas atlas(200);
    atlas.Add("obstacle_01", Render(pond, {.hasGround = false}).day);
    atlas.Add("obstacle_02", roadBlock.day);
    atlas.Add("tile_buildingLight_roadblockLight", roadBlock.lights);
    // The second block is twice as high as the first and is the only one with snow.
    atlas.Add("iceBlock_01", Ice(3.2f, false));
    atlas.Add("iceBlock_02", Ice(6.4f, true));
    atlas.Write(arguments[1], "stages");
}
