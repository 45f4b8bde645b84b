/*
 * Puts roofs and rooftop details on blocks, mostly by lofting between rings of points that list
 * their corners in the same order. The methods build on each other: MansardRoof closes its top
 * with HipRoof and places windows with Dormer, which in turn covers each window with a GableRoof
 * inside the local frame of the wall. Heights start from the top of the given block, so the walls
 * must have their final size first.
 */
#include <algorithm>

#include "tools/art/kit/Model.h"

void Model::GableRoof(const Block& house, float rise, Paint roof, Paint gable, Axis ridge, float overhang) {
    constexpr float thickness = 0.28f;
    const bool isAlongX = ridge == Axis::X;
    const float length = isAlongX ? house.width : house.depth;
    const float span = isAlongX ? house.depth : house.width;
    // With span 4, rise 2 and overhang 0.5, the lower edge lies 0.5 * 2 / 2 = 0.5 below the top of
    // the wall.
    const float eaves = overhang * rise / (span / 2);  // the slope continues below the top of the wall
    // Within this frame x runs along the ridge, y across it, and z is 0 at the top of the wall, so
    // the code below serves both ridge directions.
    const Frame frame{{house.x, house.y, house.Top()},
                      isAlongX ? Vec3{1, 0, 0} : Vec3{0, 1, 0},
                      isAlongX ? Vec3{0, 1, 0} : Vec3{1, 0, 0}};

    Within(frame, [&] {
        const auto triangle = [&](float x) { return std::vector<Vec3>{{x, 0, 0}, {x, span, 0}, {x, span / 2, rise}}; };
        Loft(triangle(0), triangle(length), gable);
        // Each half of the roof is a separate slab from its outer edge to the ridge at span / 2.
        // The thickness is measured vertically, so both slabs meet at the ridge without a step.
        for (const float side : {0.0f, span}) {
            const float out = side > 0 ? span + overhang : -overhang;
            const auto slope = [&](float x) {
                return std::vector<Vec3>{{x, out, -eaves},
                                         {x, span / 2, rise},
                                         {x, span / 2, rise + thickness},
                                         {x, out, thickness - eaves}};
            };
            Loft(slope(-overhang), slope(length + overhang), roof);
        }
    });
}

void Model::HipRoof(const Block& house, float rise, Paint roof, float overhang, float ridge) {
    constexpr float thickness = 0.2f;
    const Block eaves = house.Above(thickness, overhang);
    const Vec3 middle = eaves.TopMiddle();
    // The ridge follows the longer side. Across it the top is at most 0.05 wide, and a ridge of 0
    // makes both sizes 0, which gives a pyramid.
    const float width = eaves.width > eaves.depth ? ridge : std::min(ridge, 0.05f);
    const float depth = eaves.width > eaves.depth ? std::min(ridge, 0.05f) : ridge;
    const auto ring = [&](float w, float d, float z) {
        return std::vector<Vec3>{{middle.x - w / 2, middle.y - d / 2, z},
                                 {middle.x + w / 2, middle.y - d / 2, z},
                                 {middle.x + w / 2, middle.y + d / 2, z},
                                 {middle.x - w / 2, middle.y + d / 2, z}};
    };
    const auto edge = ring(eaves.width, eaves.depth, eaves.Top());
    // First the upright rim of the eaves, then the slopes. Both use `edge`, so they join without a
    // gap.
    Loft(ring(eaves.width, eaves.depth, eaves.z), edge, roof, true, false);
    Loft(edge, ring(width, depth, eaves.Top() + rise), roof, false, true);
}

void Model::MansardRoof(const Block& house, float rise, Paint roof, const Dormers& dormers) {
    constexpr float lean = 0.55f;  // horizontal depth of the slope
    const Block ledge = Box(house.Above(0.2f, 0.15f), dormers.frame);
    // All four sides lean inwards equally, so the house must be more than 2 * lean = 1.1 wide and
    // deep, or the upper ring would turn inside out.
    const auto ring = [&](float inset, float z) {
        const float x1 = house.x + house.width - inset, y1 = house.y + house.depth - inset;
        return std::vector<Vec3>{
            {house.x + inset, house.y + inset, z}, {x1, house.y + inset, z}, {x1, y1, z}, {house.x + inset, y1, z}};
    };
    Loft(ring(0, ledge.Top()), ring(lean, ledge.Top() + rise), roof);
    // This slab reaches 0.1 beyond the upper ring on each side and so covers the top edge of the
    // slope.
    const Block top = Box({house.x + lean - 0.1f, house.y + lean - 0.1f, ledge.Top() + rise,
                           house.width - 2 * lean + 0.2f, house.depth - 2 * lean + 0.2f, 0.16f},
                          dormers.frame);
    HipRoof(top, 0.35f, roof, -0.15f, 0.6f * std::max(house.width, house.depth));

    // Dormers are placed on the upright sides of a block above the house, not on the leaning
    // surface. Their boxes have enough depth of their own to stand out from it.
    const Block slope = house.Above(rise + 0.2f);
    Dormer(slope.Left(), dormers, roof, dormers.left);
    Dormer(slope.Right(), dormers, roof, dormers.right);
}

void Model::Dormer(const Wall& slope, const Dormers& dormers, Paint roof, int count) {
    // Follows the slope up to a limit: a slope height of 1.5 gives 0.93, while 2 would give 1.24
    // and is cut to 1.2.
    const float height = std::min(1.2f, slope.height * 0.62f);
    OnWall(slope, [&] {
        for (int i = 0; i < count; i++) {
            // Centres the dormers in equal shares of the wall: width 9 and count 3 give 1.5, 4.5
            // and 7.5. With count 0 the loop body, and so the division, never runs.
            const float u = slope.Width() * (i + 0.5f) / count;
            const Block body = Box({u - 0.4f, 0.08f, 0.3f, 0.8f, 0.9f, height}, dormers.frame, 0.03f);
            Box({u - 0.25f, 0.03f, 0.45f, 0.5f, 0.2f, height - 0.3f}, dormers.glass, 0.02f);
            GableRoof(body, 0.3f, roof, dormers.frame, Axis::Y, 0.1f);
        }
    });
}

void Model::PagodaRoof(const Block& house, float rise, Paint roof, Paint trim, float overhang, Vec2 top, float lift) {
    constexpr int steps = 6, perSide = 6;
    const Vec3 middle = house.TopMiddle();
    const float width = house.width + 2 * overhang, depth = house.depth + 2 * overhang;
    // One ring of the roof, at the fraction `t` of its height. Corners rise near the eaves.
    const auto ring = [&](float t) {
        // Shrinks faster than the height grows: halfway up, hollow is 0.1875 + 0.125 = 0.3125.
        // This makes the roof flat near the eaves and steep near the top.
        const float k = 1 - t, hollow = k * k * 0.75f + k * 0.25f;
        const float w = width * (top.x + (1 - top.x) * hollow), d = depth * (top.y + (1 - top.y) * hollow);
        const Vec2 corners[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
        std::vector<Vec3> points;
        for (int side = 0; side < 4; side++) {
            const Vec2 a = corners[side], b = corners[(side + 1) % 4];
            // Leaves out the end of each side, because the next side starts there. Corner n
            // therefore has the index n * perSide, which the beams below rely on.
            for (int i = 0; i < perSide; i++) {
                const float s = i / float(perSide), toCorner = std::fabs(2 * s - 1);
                // The full lift applies only at the corners of the lowest ring. It fades with the
                // cube of both distances, so halfway up a corner keeps an eighth.
                const float raised = lift * k * k * k * std::pow(toCorner, 3.0f);
                points.push_back({middle.x + (a.x + (b.x - a.x) * s) * w / 2,
                                  middle.y + (a.y + (b.y - a.y) * s) * d / 2, middle.z + rise * t + raised});
            }
        }
        return points;
    };

    auto lower = ring(0), underside = lower;
    for (Vec3& p : underside) p.z -= 0.24f;
    Loft(underside, lower, trim, true, false);
    for (int i = 1; i <= steps; i++) {
        const auto upper = ring(i / float(steps));
        Loft(lower, upper, roof, false, i == steps);
        for (int corner = 0; corner < 4; corner++) Beam(lower[corner * perSide], upper[corner * perSide], 0.1f, trim);
        lower = upper;
    }
}

void Model::Battlements(const Block& tower, Paint paint, float size) {
    const float thickness = std::min(0.3f, size);
    const auto row = [&](float length, const auto& place) {
        // Spaces the blocks about one block size apart: length 5 and size 0.5 give 6 blocks, 0.9
        // from start to start. At least two are needed, since count - 1 is a divisor below.
        const int count = std::max(2, int(std::lround(length / size / 2)) + 1);
        for (int i = 0; i < count; i++) place((length - size) * i / (count - 1));
    };
    const float z = tower.Top(), farX = tower.x + tower.width - thickness;
    const float farY = tower.y + tower.depth - thickness;
    row(tower.width, [&](float u) {
        Box({tower.x + u, tower.y, z, size, thickness, size}, paint, 0.04f);
        Box({tower.x + u, farY, z, size, thickness, size}, paint, 0.04f);
    });
    row(tower.depth, [&](float u) {
        Box({tower.x, tower.y + u, z, thickness, size, size}, paint, 0.04f);
        Box({farX, tower.y + u, z, thickness, size, size}, paint, 0.04f);
    });
}

void Model::Chimney(Vec3 foot, float height, Paint paint, int pots) {
    const float width = 0.6f + 0.25f * std::max(0, pots - 1);
    const Block stack = Box(Centred(width, 0.65f, height, foot), paint, 0.04f);
    Box(stack.Above(0.18f, 0.08f), paint, 0.04f);
    for (int i = 0; i < pots; i++) {
        const float u = (i + 0.5f) / pots * width - width / 2;
        // The pots start a little above the stack, within the height of the cap, so that no gap
        // shows below them.
        Cylinder(stack.TopMiddle() + Vec3{u, 0, 0.1f}, 0.13f, 0.5f, {0xC8744B}, {.sides = 10});
    }
}
