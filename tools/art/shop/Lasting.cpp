// Permanent advantages, and chests of goods.
#include "tools/art/shop/ShopKit.h"

namespace {

constexpr Paint blue{0x5B8DEF}, darkBlue{0x3E6FCF}, brown{0x8A5A30}, cream{0xF7E9CF};

// A board of side x side cells in two tones.
void Board(Model& m, int side, float size, float z, Paint light, Paint dark) {
    // With 6 cells on 9.6 each is 1.6 wide and the first starts at 0.2, which keeps the board
    // centred on 5.
    const float cell = size / static_cast<float>(side), from = 5 - size / 2;
    m.Box({from - 0.3f, from - 0.3f, z, size + 0.6f, size + 0.6f, 0.7f}, {0x4C6E93}, 0.15);
    for (int x = 0; x < side; x++) {
        for (int y = 0; y < side; y++) {
            // Tiles are inset by 0.06 on every side, leaving grooves of 0.12, and start 0.1 below
            // the top of the base so that they are embedded in it.
            m.Box({from + static_cast<float>(x) * cell + 0.06f, from + static_cast<float>(y) * cell + 0.06f, z + 0.6f,
                   cell - 0.12f, cell - 0.12f, 0.32f},
                  (x + y) % 2 ? light : dark, 0.07);
        }
    }
}

void House(Model& m, Vec3 at, float size, Paint roof) {
    // The frame scales everything about `at`, which becomes the middle of the house's floor. Left
    // and Right are the two walls that the camera sees.
    m.Within(Frame{at, {size, 0, 0}, {0, size, 0}, {0, 0, size}}, [&] {
        const Block house = m.Box({-2, -1.8, 0, 4, 3.6, 2.7}, white);
        m.GableRoof(house, 2.0, roof, white);
        m.Windows(house.Left(), {.columns = 1, .width = 1.2});
        m.Door(house.Right(), 1.1, 1.8, blue, blue);
    });
}

// The unnamed namespace keeps this apart from the function of the same name and signature beside
// the road; with external linkage the two would clash in one program.
void Globe(Model& m) {
    constexpr Paint sea{0x4FB3E8}, land{0x7CC66A};
    m.Ball({5, 5, 0}, 4.4, sea);
    for (const Vec3& p : {Vec3{-0.72f, -0.35f, 0.55f}, Vec3{-0.35f, -0.85f, 0.2f}, Vec3{-0.85f, -0.1f, -0.1f},
                          Vec3{-0.5f, -0.6f, -0.55f}, Vec3{-0.1f, -0.6f, 0.75f}}) {
        // Unit makes the listed values mere directions, all on the side of the camera. The centre
        // at 3.1 and radius of 1.72 let the land rise 0.42 above the sea.
        const Vec3 at = Vec3{5, 5, 0} + Unit(p) * 3.1f;
        m.Ball(at, 1.72, land);
    }
}

}  // namespace

// Builds a solid box that only looks open, and returns the height of its rim. Callers place the
// contents relative to that; whatever reaches below it is swallowed by the box.
float OpenChest(Model& m, float width, float depth, float height, Paint body, Paint bands) {
    const Block box = m.Box(Centred(width, depth, height), body, 0.15);
    // Both straps keep the same distance from their end: for a width of 7.6 they cover 0.9 to 1.7
    // and 5.9 to 6.7.
    for (const float x : {0.9f, width - 1.7f}) m.Panel(box.Right().Span(x, x + 0.8f), 0.18, bands);
    for (const float x : {0.7f, depth - 1.4f}) m.Panel(box.Left().Span(x, x + 0.7f), 0.18, bands);
    // The rim gets bands on three sides only, since the lid occupies the back.
    m.Box({box.x - 0.15f, box.y - 0.15f, height - 0.1f, width + 0.3f, 0.6f, 0.55f}, bands, 0.1);
    m.Box({box.x - 0.15f, box.y - 0.15f, height - 0.1f, 0.6f, depth + 0.3f, 0.55f}, bands, 0.1);
    m.Box({box.x + width - 0.45f, box.y - 0.15f, height - 0.1f, 0.6f, depth + 0.3f, 0.55f}, bands, 0.1);
    // The dark inside is a thin plate whose top lies 0.03 above the box; level with it or lower,
    // it would be hidden.
    m.Box({box.x + 0.4f, box.y + 0.4f, height - 0.02f, width - 0.8f, depth - 0.8f, 0.05f}, {0x5A3A22});
    m.Plate(box.Right(), RoundedRectangle(1.5, 1.7, 0.35, {0, height - 0.7f}), 0.5, 0.12, gold, darkGold);
    // The lid is open at the back.
    m.Within(Moved({box.x, box.y + depth - 0.3f, height + 0.2f}), [&] {
        // The raised lid is an upright slab, 0.72 times as high as the chest is deep: 3.6 for a
        // depth of 5.
        m.Box({-0.1f, 0, 0, width + 0.2f, 0.8f, depth * 0.72f}, body, 0.25);
        m.Box({-0.2f, -0.1f, depth * 0.72f - 0.5f, width + 0.4f, 1.0f, 0.6f}, bands, 0.15);
        for (const float x : {0.9f, width - 1.7f}) m.Box({x, -0.12f, 0, 0.8f, 1.0f, depth * 0.72f}, bands, 0.1);
    });
    return height;
}

// Returns the box of the chest, for adding its contents.
static Block OpenToolbox(Model& m) {
    constexpr Paint dark{0xC93E2E};
    const Block box = m.Box(Centred(9.0, 4.6, 3.1), red, 0.25);
    m.Box({box.x - 0.2f, box.y - 0.2f, 2.75f, 9.4f, 0.6f, 0.55f}, dark, 0.12);
    m.Box({box.x - 0.2f, box.y - 0.2f, 2.75f, 0.6f, 5.0f, 0.55f}, dark, 0.12);
    for (const float x : {2.0f, 6.1f})
        m.Plate(box.Right().Span(x, x + 1), RoundedRectangle(1.1, 1.2, 0.25, {0, 1.9}), 0.4, 0.1, gold, darkGold);
    // This lid stands from 3.1 to 5.4; the upper end of the thread in EmptyToolbox relies on that
    // height.
    m.Box({box.x - 0.1f, box.y + 4.3f, 3.1f, 9.2f, 0.7f, 2.3f}, red, 0.2);
    m.Box({box.x + 0.4f, box.y + 0.4f, 3.08f, 8.2f, 3.8f, 0.05f}, {0x7A2018});
    return box;
}

void Toolbox(Model& m) {
    OpenToolbox(m);
    // These places are absolute and fit the fixed size of the toolbox, so they must be moved along
    // with it.
    PutAt(m, {1.9f, 5.0f, 4.6f}, 0.42, 10, Rewind);
    PutAt(m, {4.1f, 5.6f, 5.6f}, 0.5, 8, Hammer);
    PutAt(m, {6.3f, 5.4f, 5.3f}, 0.5, -8, Broom);
    PutAt(m, {8.2f, 4.6f, 4.6f}, 0.38, -6, Upgrade);
}

// An empty chest: a spider hangs from a thread between the open lid and the rim.
void EmptyToolbox(Model& m) {
    constexpr Paint thread{0xE9EEF6}, body{0x3B4560};
    const Block box = OpenToolbox(m);
    // One hold is at the top edge of the lid, 0.1 in front of it, the other just above the band of
    // the rim, which ends at 3.3.
    const Vec3 lid{box.x + 7.2f, box.y + 4.2f, 5.4f}, rim{box.x + 5.6f, box.y + 0.3f, 3.4f};
    const Vec3 spider{box.x + 6.3f, box.y + 2.0f, 3.9f};
    for (const Vec3 hold : {lid, rim, Vec3{box.x + 8.9f, box.y + 1.0f, 3.4f}}) m.Beam(hold, spider, 0.05f, thread, 6);
    m.Ball(spider, 0.5f, body);
    m.Ball(spider + Vec3{-0.35f, -0.35f, -0.15f}, 0.28f, body);
    for (int i = 0; i < 4; i++) {
        // The four values, from -0.525 to 0.525, spread the legs along the body, which points to
        // the camera. `side` mirrors each across it, giving eight legs.
        const float along = (static_cast<float>(i) - 1.5f) * 0.35f;
        for (const float side : {-1.0f, 1.0f}) {
            const Vec3 knee = spider + Vec3{along + side * 0.6f, along - side * 0.6f, 0.35f};
            m.Beam(spider, knee, 0.07f, body, 6);
            m.Beam(knee, knee + Vec3{side * 0.3f, -side * 0.3f, -0.6f}, 0.06f, body, 6);
        }
    }
}

void Boards(Model& m) {
    // The boards shrink from 9.6 to 5.4 towards the top, so that the lower ones remain visible
    // around the upper.
    Board(m, 6, 9.6, 0, {0xA9DCF0}, {0x7CC4E4});
    Board(m, 5, 7.4, 2.5, {0xFFD9A0}, {0xF6B66B});
    Board(m, 4, 5.4, 5.0, {0xBEE8A8}, {0x8FD081});
}

void Mirror(Model& m) {
    // Put takes a plain function pointer, so this lambda must not capture anything; it draws into
    // the model passed to it instead of `m`.
    Put(m, {2.5, 3.9, 0.72, -2.5, 0}, [](Model& frame) {
        Facing(frame, [&] {
            Shape(frame, Placed(Circle(5.4, 72), 0), gold, darkGold, 1.0, 0.35);
            Shape(frame, Circle(4.5, 64), {0xCDEBFA}, {0xCDEBFA}, 1.1, 0.05);
            Shape(frame, Placed(RoundedRectangle(6.2, 0.9, 0.4), 45, {-0.9, 1.1}), {0xE8F8FF}, {0xE8F8FF}, 1.15, 0.02);
        });
    });
    Put(m, {2.9, 3.7, 0.4, -0.9, 0}, Gem);
    Put(m, {-3.3, 2.6, 0.56, 1.6, 0}, Gem);
}

void Belt(Model& m) {
    m.Box(Centred(11, 1.5, 2.3, {5, 5, 0.6}), brown, 0.35);
    // Repeats the belt's box by its corner: 5 minus half of 11 is -0.5, and 5 minus half of 1.5 is
    // 4.25. Both must change together, or the buckle comes off the belt.
    const Wall side = Block{-0.5f, 4.25f, 0.6f, 11, 1.5f, 2.3f}.Right();
    // Centred at half the belt's height of 2.3, the buckle extends 0.2 beyond both edges.
    m.Plate(side, RoundedRectangle(2.7, 2.7, 0.5, {0, 1.15}), 0.55, 0.15, gold, darkGold);
    m.Plate(side, RoundedRectangle(1.5, 1.5, 0.3, {0, 1.15}), 0.6, 0.05, brown, brown);
    for (const float x : {1.2f, 7.4f}) m.Box({x - 0.5f, 3.1f, 0.3f, 2.9f, 1.4f, 2.9f}, {0xC98A4B}, 0.3);
    PutAt(m, {2.3f, 3.9f, 4.3f}, 0.5, 6, Hammer);
    PutAt(m, {8.5f, 3.9f, 4.0f}, 0.44, 0, Upgrade);
}

void Shelf3(Model& m) {
    const Block board = m.Box(Centred(11.4, 2.8, 0.7, {5, 5, 1.2}), {0xC98A4B}, 0.15);
    // The legs end at 1.3, inside the board that starts at 1.2, and stand 1.2 from either end.
    for (const float x : {1.2f, 9.4f}) m.Box({board.x + x, 4.2, 0, 0.8, 1.6, 1.3}, brown, 0.1);
    PutAt(m, {1.4f, 4.8f, 3.7f}, 0.44, 0, Rewind);
    PutAt(m, {5.0f, 4.8f, 4.2f}, 0.48, 8, Hammer);
    PutAt(m, {8.6f, 4.8f, 3.8f}, 0.42, 0, Upgrade);
}

void Cupboard(Model& m) {
    const Block back = m.Box(Centred(9.4, 3.2, 8.0, {5, 6, 0}), {0xD99C5B}, 0.15);
    const Wall face = back.Right();
    // The cupboard is solid; two dark panels on its front pass for the open compartments.
    m.Panel(face.Band(0.5, 3.8).Span(0.5, 8.9), 0.05, {0x6E4526});
    m.Panel(face.Band(4.3, 7.5).Span(0.5, 8.9), 0.05, {0x6E4526});
    for (const float z : {0.1f, 3.9f, 7.5f})
        m.Box({back.x - 0.1f, back.y - 0.9f, z, 9.6f, 1.2f, 0.45f}, {0xC98A4B}, 0.1);
    const auto on = [&](float along, float z, void (*thing)(Model&), float lean) {
        // Places are relative to the cupboard's front, and 1.1 before it is enough to clear the
        // back wall while the boards reach out 0.9.
        PutAt(m, {back.x + along, back.y - 1.1f, z}, 0.3, lean, thing);
    };
    on(1.7, 6.0, Rewind, 0);
    on(4.7, 6.0, Hammer, 0);
    on(7.7, 6.0, Upgrade, 0);
    on(3.0, 2.3, Hammer, 20);
    on(6.4, 2.3, Rewind, 0);
}

void Crane(Model& m) {
    constexpr Paint yellow{0xFFC22E}, dark{0xE09A1A};
    const Vec3 foot{7.8, 8.2, 0};
    m.Box(Centred(2.8, 2.8, 0.8, foot), {0x8FA2B8}, 0.12);
    for (const float x : {-0.6f, 0.6f}) {
        for (const float y : {-0.6f, 0.6f}) m.Beam(foot + Vec3{x, y, 0}, foot + Vec3{x, y, 10}, 0.17, yellow);
    }
    for (int i = 0; i < 7; i++) {
        // `way` changes sign with each step, so every brace starts at the corner where the last
        // one ended and they form a zigzag from 0.8 to 9.9. Only the two sides facing the camera
        // get them.
        const float z = 0.8f + static_cast<float>(i) * 1.3f, way = i % 2 ? 1.0f : -1.0f;
        m.Beam(foot + Vec3{-0.6f, way * 0.6f, z}, foot + Vec3{-0.6f, -way * 0.6f, z + 1.3f}, 0.13, dark);
        m.Beam(foot + Vec3{way * 0.6f, -0.6f, z}, foot + Vec3{-way * 0.6f, -0.6f, z + 1.3f}, 0.13, dark);
    }
    m.Box(Centred(1.8, 1.8, 1.5, foot + Vec3{0, 0, 8.6f}), {0x9FE4FF}, 0.1);
    const Vec3 top = foot + Vec3{0, 0, 10};
    m.Beam(top + Vec3{-8.2f, 0, 0.2f}, top + Vec3{3.0f, 0, 0.2f}, 0.3, yellow, 4);
    m.Beam(top + Vec3{-8.2f, 0, 0.2f}, top + Vec3{0, 0, 1.8f}, 0.14, dark);
    m.Beam(top + Vec3{3, 0, 0.2f}, top + Vec3{0, 0, 1.8f}, 0.14, dark);
    m.Box(Centred(1.3, 1.3, 1.3, top + Vec3{2.6f, 0, -1.2f}), {0x5C6B8A}, 0.1);
    const Vec3 hook = top + Vec3{-6.2f, 0, 0};
    // The walls end at 5.7 and the roof adds 2.0, so the house reaches 7.7, below the hook at 10.
    // The slanting ropes end at 7.2, beside the roof.
    const Vec3 house{hook.x, hook.y, 3.0f};
    for (const float x : {-1.6f, 1.6f}) m.Beam(hook + Vec3{0, 0, -1.0f}, house + Vec3{x, 0, 4.2f}, 0.09, {0x5C6B8A});
    m.Beam(hook, hook + Vec3{0, 0, -1.2f}, 0.09, {0x5C6B8A});
    House(m, house, 1.0, {0xF2663B});
}

void Chest1(Model& m) {
    const float rim = OpenChest(m, 7.6, 4.6, 3.0, {0x5B8DEF}, {0xE8ECEF});
    Put(m, {-1.9, rim + 1.6f, 0.36, -0.2, 10}, Gem);
    Put(m, {1.0, rim + 1.9f, 0.36, -0.4, -8}, Gem);
    Put(m, {2.9, rim + 0.9f, 0.3, 0.2, -10}, Upgrade);
}

void Chest2(Model& m) {
    const float rim = OpenChest(m, 9.2, 5.4, 3.5, {0x9B6BE0}, {0xFFC22E});
    Put(m, {-3.0, rim + 1.2f, 0.34, -0.2, 14}, Gem);
    Put(m, {-0.9, rim + 2.5f, 0.36, -0.8, 8}, Hammer);
    Put(m, {1.2, rim + 1.7f, 0.38, -0.2, -6}, Gem);
    Put(m, {3.3, rim + 1.0f, 0.32, 0, -12}, Rewind);
    Put(m, {0.2, rim + 0.5f, 0.3, 1.2, 0}, Upgrade);
}

void Chest3(Model& m) {
    const float rim = OpenChest(m, 9.2, 5.6, 3.2, {0x35A58C}, {0xFFC22E});
    // The sphere's centre is 2.6 above the rim, but its scaled radius is about 3.6, so its lower
    // part sinks into the chest and it seems to rest there.
    Put(m, {0, rim + 2.6f, 0.82, -0.8, 0}, Globe);
    Put(m, {-3.8, rim + 0.7f, 0.28, 0.4, 14}, Gem);
    Put(m, {3.8, rim + 0.7f, 0.28, 0.4, -14}, Gem);
}

// A cat asleep on a screen.
void Cat(Model& m) {
    constexpr Paint fur{0xF0A04B}, light{0xFBE3C0}, dark{0x2B3A5C};
    const Block screen = m.Box(Centred(10.4, 2.4, 5.2, {5, 5, 0.9}), {0x46536E}, 0.25);
    m.Panel(screen.Right().Span(0.5, 9.9).Band(0.5, 4.7), 0.08, dark);
    m.Box(Centred(4, 3, 0.6), {0x46536E}, 0.15);
    m.Box(Centred(1.4, 1.4, 1.2), {0x46536E}, 0.1);
    const float top = screen.Top();
    // Three overlapping balls of different sizes merge into one curled body on the upper edge of
    // the screen.
    m.Ball({5.6, 5, top + 1.3f}, 1.9, fur, 0.75f);
    m.Ball({6.8, 5, top + 1.4f}, 1.8, fur, 0.8f);
    m.Ball({4.2, 5, top + 1.1f}, 1.6, fur, 0.75f);
    const Vec3 head{2.6, 4.4, top + 1.35f};
    m.Ball(head, 1.45, fur, 0.9f);
    m.Ball(head + Vec3{-0.75f, -0.75f, -0.35f}, 0.72, light, 0.8f);
    // The ears, like the eyes below, lie on opposite sides of the line to the camera, with x and y
    // roughly exchanged, so the face looks at the viewer.
    m.Cone(head + Vec3{-0.7f, 0.65f, 0.8f}, 0.5, 1.0, fur);
    m.Cone(head + Vec3{0.65f, -0.7f, 0.8f}, 0.5, 1.0, fur);
    for (const Vec3& eye : {Vec3{-1.25f, -0.35f, 0.25f}, Vec3{-0.35f, -1.25f, 0.25f}})
        m.Box(Centred(0.55, 0.55, 0.1, head + eye), dark, 0.02);
    for (int i = 0; i < 10; i++) {  // the tail hangs down
        const float t = static_cast<float>(i) / 9;
        // Ten balls 0.38 apart in height overlap at a radius of 0.42 and read as one tail. The
        // sine bends it forward in front of the screen, and the last two balls form the light tip.
        m.Ball({8.4f, 3.9f - 0.35f * std::sin(t * 3), top + 0.9f - t * 3.4f}, 0.42, i > 7 ? light : fur);
    }
}
