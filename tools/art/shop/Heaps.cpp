// Packs of consumable goods: the larger the pack, the higher the heap.
#include "tools/art/shop/ShopKit.h"

namespace {

constexpr float SQRT_HALF = 0.70710678f;
// Both are unit vectors on the ground: one runs to the right in the picture, the other towards the
// viewer. Spots are given along these two instead of along x and y.
constexpr Vec3 right{SQRT_HALF, -SQRT_HALF, 0}, nearer{-SQRT_HALF, -SQRT_HALF, 0};
// Direction to the camera: 30 degrees above the ground.
constexpr Vec3 view{-SQRT_HALF * 0.8660254f, -SQRT_HALF * 0.8660254f, 0.5f};

// Rodrigues' rotation formula. The axis must have length 1, as `view` does, or the result is
// distorted.
Vec3 RotateAround(Vec3 axis, Vec3 v, float degrees) {
    const float angle = degrees / 360 * tau, c = std::cos(angle), s = std::sin(angle);
    return v * c + Cross(axis, v) * s + axis * (Dot(axis, v) * (1 - c));
}

void PutAll(Model& m, void (*thing)(Model&), std::initializer_list<Spot> spots) {
    for (const Spot& spot : spots) Put(m, spot, thing);
}

void Sack(Model& m, float x, float near, float size) {
    constexpr Paint cloth{0xD9A866}, seam{0xB98445};
    const Vec3 foot = Vec3{5, 5, 0} + right * x + nearer * near;
    // Pairs of radius and height. Body, seam and collar overlap by 0.1 times the size, so no slit
    // opens between them at any size.
    m.Lathe(foot,
            {{2.2f * size, 0},
             {3.0f * size, 0.9f * size},
             {3.1f * size, 2.2f * size},
             {2.3f * size, 3.9f * size},
             {1.6f * size, 4.6f * size}},
            cloth, {.sides = 40});
    m.Lathe(foot + Vec3{0, 0, 4.5f * size},
            {{1.7f * size, 0}, {1.75f * size, 0.35f * size}, {1.7f * size, 0.7f * size}}, seam, {.sides = 40});
    m.Lathe(foot + Vec3{0, 0, 5.1f * size}, {{1.6f * size, 0}, {2.2f * size, 0.7f * size}, {2.0f * size, 0.75f * size}},
            cloth, {.sides = 40});
}

}  // namespace

void Put(Model& m, const Spot& spot, void (*thing)(Model&)) {
    const Vec3 middle{5, 5, 0};
    // Leaning turns the thing around the line to the camera, so it tilts within the picture
    // without showing another side. Positive degrees tip its top to the left.
    const auto axis = [&](Vec3 v) { return RotateAround(view, v, spot.lean) * spot.size; };
    Frame frame{{}, axis({1, 0, 0}), axis({0, 1, 0}), axis({0, 0, 1})};
    // Things are built around (5, 5, 0), so the place to which the axes carry that point is
    // subtracted. At size 0.5 without lean this is (2.5, 2.5, 0); left out, the thing would miss
    // its spot by that much. The axes must be set before this line.
    frame.origin = middle + right * spot.x + nearer * spot.near + Vec3{0, 0, spot.z} - frame.TransformDirection(middle);
    m.Within(frame, [&] { thing(m); });
}

void PutAt(Model& m, Vec3 at, float size, float lean, void (*thing)(Model&)) {
    // Converts a point in the cell to a spot by projecting its distance from (5, 5) onto `right`
    // and `nearer`. For x = 1.9 and y = 5.0 both come to magnitude 2.19, to the left and towards
    // the viewer. The values follow the order of Spot: x, z, size, near, lean.
    Put(m, {(at.x - at.y) * SQRT_HALF, at.z, size, (10 - at.x - at.y) * SQRT_HALF, lean}, thing);
}

void Continue(Model& m) {
    constexpr Paint green{0x35B56A}, dark{0x1F8A4C};
    Facing(m, [&] {
        Shape(m, Circle(4.7, 72), green, dark, 1.7, 0.5);
        Shape(m, Circle(3.7, 64), {0x4CCB80}, {0x4CCB80}, 1.85, 0.1);
        // The corners average to about x = -0.07, so the triangle looks centred although it
        // reaches farther right than left.
        Shape(m, {{-1.35, -2.3}, {2.5, 0}, {-1.35, 2.3}}, white, white, 2.3, 0.2);
    });
}

// --- tools

void Tools1(Model& m) {
    PutAll(m, Hammer, {{-1.5, 3.3, 0.5, -1.6, 12}});
    PutAll(m, Broom, {{1.9, 3.2, 0.5, -1.6, -8}});
    PutAll(m, Rewind, {{-2.3, 2.1, 0.4, 0.6, 8}});
    PutAll(m, Upgrade, {{1.3, 2.0, 0.4, 1.4, -6}});
}

void Tools2(Model& m) {
    // The tall tools form the back row, with negative `near`, and lean outwards like a fan. The
    // lower row below stands closer to the viewer and overlaps their feet.
    PutAll(m, Hammer, {{-4.0, 4.2, 0.38, -2.6, 24}, {-2.1, 4.8, 0.4, -2.8, 8}, {-0.3, 4.4, 0.38, -2.4, -8}});
    PutAll(m, Broom, {{1.5, 4.6, 0.4, -2.6, 6}, {3.1, 4.3, 0.4, -2.4, -10}, {4.6, 3.4, 0.38, -1.8, -26}});
    PutAll(m, Rewind, {{-4.4, 1.9, 0.33, 0, 12}, {-2.7, 1.7, 0.33, 1.2, 0}, {-1.0, 1.9, 0.33, 0.4, -8}});
    PutAll(m, Upgrade, {{0.8, 1.6, 0.31, 1.4, 6}, {2.6, 1.7, 0.31, 1.0, 0}, {4.3, 1.4, 0.29, 1.8, -10}});
}

void Tools3(Model& m) {
    // Heights are counted from the rim, so the heap follows when the height of the chest changes.
    // The f suffixes keep these sums float, since a double computed at run time may not narrow
    // inside braces.
    const float rim = OpenChest(m, 8.6, 4.8, 3.3, {0xE0A35C}, {0x8A5A30});
    PutAll(m, Hammer,
           {{-2.2, rim + 2.7f, 0.36, -1.2, 22}, {0.4, rim + 3.1f, 0.36, -1.2, -4}, {2.9, rim + 2.5f, 0.36, -1.2, -30}});
    PutAll(m, Rewind, {{-2.4, rim + 0.9f, 0.33, 0.2, 10}});
    PutAll(m, Broom, {{0.9, rim + 1.5f, 0.36, 0, -12}, {-0.9, rim + 2.2f, 0.36, -0.6, 18}});
    PutAll(m, Upgrade, {{2.6, rim + 0.9f, 0.3, 0.4, -8}, {0.0, rim + 0.5f, 0.28, 1.2, 0}});
}

// --- continues

void Continues1(Model& m) { PutAll(m, Continue, {{0, 2.9, 0.6, 0, 0}}); }

void Continues2(Model& m) {
    PutAll(m, Continue, {{-2.6, 2.6, 0.46, -1.5, 10}, {2.5, 2.6, 0.46, -1.5, -10}, {0, 2.4, 0.5, 1.6, 0}});
}

void Continues3(Model& m) {
    // Three rows, from the back at the top to the front at the bottom. Each lower row is nearer,
    // so it covers the lower edges of the one behind.
    PutAll(m, Continue,
           {{-1.7, 6.4, 0.34, -3, 10},
            {1.7, 6.4, 0.34, -3, -8},
            {0.1, 7.0, 0.34, -4, 0},
            {-3.4, 4.2, 0.36, -1.5, 14},
            {0, 4.3, 0.37, -1.2, 0},
            {3.4, 4.2, 0.36, -1.5, -12},
            {-4.6, 1.9, 0.36, 0.4, 8},
            {-1.6, 1.9, 0.38, 1.2, -6},
            {1.6, 1.9, 0.38, 1.2, 8},
            {4.6, 1.9, 0.36, 0.4, -10}});
}

// --- hearts

void Hearts1(Model& m) {
    PutAll(m, Heart, {{-2.5, 2.4, 0.42, -1, 14}, {2.5, 2.4, 0.42, -1, -14}, {0, 2.5, 0.52, 1.4, 0}});
}

void Hearts2(Model& m) {
    PutAll(m, Heart,
           {{0, 6.3, 0.4, -3, 0},
            {-2.3, 4.6, 0.42, -2, 12},
            {2.3, 4.6, 0.42, -2, -12},
            {-4.0, 2.2, 0.42, -0.5, 16},
            {4.0, 2.2, 0.42, -0.5, -16},
            {0, 2.7, 0.5, 1.4, 0}});
}

void Hearts3(Model& m) {
    const float rim = OpenChest(m, 8.8, 5.0, 3.0, {0xF7B4C2}, {0xE86A86});
    PutAll(m, Heart,
           {{0, rim + 4.0f, 0.34, -1.5, 0},
            {-2.0, rim + 2.8f, 0.34, -1, 16},
            {2.0, rim + 2.8f, 0.34, -1, -16},
            {-3.1, rim + 1.0f, 0.34, -0.4, 24},
            {3.1, rim + 1.0f, 0.34, -0.4, -24},
            {-1.1, rim + 1.1f, 0.36, 0.6, 8},
            {1.2, rim + 1.1f, 0.36, 0.8, -8}});
}

// --- gems

void Gems1(Model& m) {
    PutAll(m, Gem, {{-2.4, 1.8, 0.38, -0.6, 12}, {2.4, 1.8, 0.38, -0.6, -12}, {0, 2.1, 0.48, 1.4, 0}});
}

void Gems2(Model& m) {
    // At this size the collar ends at about 6.4, just below the centres of the first three gems,
    // which seem to well out of it. The other three lie on the ground in front.
    Sack(m, 0, -0.6, 1.1);
    PutAll(m, Gem,
           {{-0.9, 6.6, 0.3, -0.6, 18},
            {1.0, 6.6, 0.3, -0.6, -14},
            {0.1, 6.9, 0.32, 0.4, 0},
            {-3.9, 1.2, 0.28, 2.4, 20},
            {3.8, 1.2, 0.3, 2.4, -16},
            {2.1, 0.9, 0.25, 4, 4}});
}

void Gems3(Model& m) {
    const float rim = OpenChest(m, 8.4, 5.0, 3.2, {0xC98A4B}, {0xFFC22E});
    // The last two lie outside in front of the chest, so their height is counted from the ground
    // and not from the rim.
    PutAll(m, Gem,
           {{0, rim + 2.9f, 0.34, -1, 0},
            {-2.0, rim + 1.9f, 0.32, -0.8, 18},
            {2.0, rim + 1.9f, 0.32, -0.8, -18},
            {-2.9, rim + 0.7f, 0.3, 0, 8},
            {2.9, rim + 0.7f, 0.3, 0, -8},
            {-1.0, rim + 0.9f, 0.34, 0.6, -10},
            {1.1, rim + 0.9f, 0.34, 0.7, 12},
            {-4.8, 1.0, 0.26, 3.6, 14},
            {4.9, 1.0, 0.26, 3.2, -20}});
}

void Gems4(Model& m) {
    constexpr Paint plank{0xE0A35C}, dark{0x8A5A30}, iron{0x5C6B8A};
    const Block cart = m.Box(Centred(9.2, 5.6, 2.6, {5, 5, 2.0}), plank, 0.12);
    m.Box(cart.Above(0.45, 0.25), dark, 0.12);
    for (const float along : {1.6f, 7.6f}) {
        // The axle is at 1.9, the radius of the wheel, so that the wheel just touches the ground.
        // Wheels are added only on the long side that faces the camera.
        m.Within(Moved({cart.x + along, cart.y - 0.1f, 1.9f}), [&] {
            const Wall wheel{{-1, 0, 0}, {1, 0, 0}, 1};
            // The three discs shrink while their thickness grows from 0.7 to 1.0, so each stays
            // visible in front of the one before.
            m.Plate(wheel, Circle(1.9, 40), 0.7, 0.15, iron, iron);
            m.Plate(wheel, Circle(1.3, 40), 0.8, 0.05, plank, plank);
            m.Plate(wheel, Circle(0.45, 24), 1.0, 0.1, gold, gold);
        });
    }
    const float rim = cart.Top() + 0.4f;
    PutAll(m, Gem,
           {{0, rim + 4.2f, 0.36, -1, 0},
            {-1.9, rim + 3.0f, 0.34, -1, 16},
            {1.9, rim + 3.0f, 0.34, -1, -16},
            {-3.4, rim + 1.6f, 0.32, -1, 10},
            {3.3, rim + 1.6f, 0.32, -1, -12},
            {0, rim + 2.2f, 0.36, 0, 8},
            {-1.8, rim + 1.0f, 0.33, 0.6, -14},
            {1.8, rim + 1.0f, 0.33, 0.6, 12},
            {-3.6, rim + 0.4f, 0.3, 0.6, 20},
            {3.6, rim + 0.4f, 0.28, 0.4, -20},
            {0.0, rim + 0.3f, 0.3, 1.6, 0}});
}
