// Objects for medals that don't show a building, and the toys beside the wall of medals.
#include "tools/art/achievements/Things.h"

void Saucer(Model& m) {
    constexpr Paint dish{0xFFF8EA}, rim{0xF4683B}, paper{0xE5483A}, ribbon{0xFFD24A};
    m.Within(FacingCamera(0, 14), [&] {
        // The pairs are radius and height above the base. The dish ends at height -2.6 + 2.0 =
        // -0.6 with radius 4.9, and the rim starts slightly lower, at -0.7 with 4.85, so no gap
        // opens between them.
        m.Lathe({0, 0, -2.6f}, {{1.4f, 0}, {3.2f, 0.5f}, {4.5f, 1.4f}, {4.9f, 2.0f}}, dish, {.sides = 48});
        m.Lathe({0, 0, -0.7f}, {{4.85f, 0}, {5.1f, 0.2f}, {4.8f, 0.45f}, {4.2f, 0.4f}}, rim, {.sides = 48});
        m.Within(Turned(38, {}), [&] {
            m.Box({-1.5f, -1.5f, -0.3f, 3, 3, 2.5f}, paper, 0.15f);
            // Both ribbons are 0.2 longer than the parcel is wide and 0.1 higher, so they stand
            // out by 0.1 at the sides and on top.
            m.Box({-0.4f, -1.6f, -0.3f, 0.8f, 3.2f, 2.6f}, ribbon, 0.08f);
            m.Box({-1.6f, -0.4f, -0.3f, 3.2f, 0.8f, 2.6f}, ribbon, 0.08f);
        });
        for (const float side : {-1.0f, 1.0f}) {
            const auto loop = Placed(RoundedRectangle(1.9f, 1.1f, 0.5f), side * 30, {side * 0.95f, 3.0f});
            m.Plate(front, loop, 0.6f, 0.15f, ribbon, darkGold);
        }
        // Eight lamps, 45 degrees apart. Each reaches out to 4.1 + 0.42 = 4.52, while the dish is
        // about 4.36 wide at that height, so they poke through its outside.
        for (int i = 0; i < 8; ++i) {
            const float angle = static_cast<float>(i) / 8 * tau + 0.3f;
            m.Ball({4.1f * std::cos(angle), 4.1f * std::sin(angle), -1.3f}, 0.42f, Lamp(0xFFD65C));
        }
    });
}

void Reel(Model& m) {
    constexpr Paint tin = Metal(0xA9B7CB), dark{0x3A4766}, film{0x2B3A5C};
    Facing(m, [&] {
        Shape(m, RoundedRectangle(5.4f, 1.7f, 0.2f, {2.6f, -3.9f}), film, film, 0.9f, 0.1f);
        for (int i = 0; i < 5; ++i)
            Shape(m, RoundedRectangle(0.55f, 0.5f, 0.12f, {0.8f + static_cast<float>(i) * 0.95f, -4.35f}), white, white,
                  1.0f, 0.04f);
        Shape(m, Circle(4.7f, 56), tin, {0x8395AE}, 1.6f, 0.35f);
        // The holes are dark discs placed on the reel, not openings. The first is at a quarter
        // turn, straight up, and the others follow every 72 degrees.
        for (int i = 0; i < 5; ++i) {
            const float angle = (0.25f + static_cast<float>(i) / 5) * tau;
            Shape(m, Circle(1.15f, 28, {2.75f * std::cos(angle), 2.75f * std::sin(angle)}), dark, dark, 1.65f, 0.05f);
        }
        Shape(m, Circle(0.75f, 24), gold, darkGold, 1.9f, 0.15f);
    });
}

void Finish(Model& m) {
    constexpr Paint pole{0xC98A4B}, ink{0x2B3A5C};
    Facing(m, [&] {
        m.Within(Leaning(-8), [&] {
            m.Beam({-3.4f, 0, -5}, {-3.4f, 0, 4.7f}, 0.38f, pole, 14);
            m.Ball({-3.4f, 0, 4.9f}, 0.65f, gold);
            for (int row = 0; row < 4; ++row) {
                for (int column = 0; column < 5; ++column) {
                    const Paint field = (row + column) % 2 ? ink : white;
                    // Depends on the column alone, so a column shifts as a whole and the flag
                    // waves: column 1 rises by 0.34, column 4 sinks by 0.31.
                    const float lift = 0.35f * std::sin(static_cast<float>(column) * 1.3f);
                    // The fields are 1.51 wide on a grid of 1.5, so that neighbours overlap a
                    // little and no slits show.
                    m.Box({-3.0f + 1.5f * static_cast<float>(column), -0.5f,
                           3.0f - 1.5f * static_cast<float>(row) + lift, 1.51f, 0.6f, 1.51f},
                          field, 0);
                }
            }
        });
    });
}

void CinemaTicket(Model& m) {
    Facing(m, [&] {
        m.Within(Leaning(14), [&] {
            Shape(m, RoundedRectangle(9.2f, 6.0f, 0.8f), white, {0xE3D9C6}, 1.0f, 0.2f);
            // Five squares along each short edge, 1.1 apart and 0.6 wide, which leaves 0.5 between
            // them.
            for (const float side : {-4.1f, 4.1f})
                for (int i = -2; i <= 2; ++i)
                    Shape(m, RoundedRectangle(0.6f, 0.6f, 0.15f, {side, static_cast<float>(i) * 1.1f}), red, red, 1.05f,
                          0.04f);
            Shape(m, {{-1.4f, -1.9f}, {2.0f, 0}, {-1.4f, 1.9f}}, red, {0xC93E2E}, 1.5f, 0.15f);
        });
    });
}

void Seal(Model& m) {
    Model::Outline wax;
    for (int i = 0; i < 72; ++i) {
        const float angle = static_cast<float>(i) / 72 * tau;
        // Two waves make the edge uneven, within 4.08 and 4.92. Their 7 and 4 periods per turn are
        // whole numbers, so the outline closes without a step.
        const float radius = 4.5f + 0.22f * std::sin(angle * 7 + 0.6f) + 0.2f * std::sin(angle * 4);
        wax.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    // Runs counterclockwise, as the wax outline does.
    const Model::Outline tick{{-2.1f, 0.1f}, {-0.6f, -1.6f},  {2.3f, 1.5f},
                              {1.5f, 2.2f},  {-0.65f, -0.1f}, {-1.35f, 0.8f}};
    Facing(m, [&] {
        Shape(m, wax, {0x2FB67C}, {0x1A8C5F}, 1.4f, 0.6f);
        Shape(m, Circle(3.3f, 56), {0x249E6B}, {0x249E6B}, 1.45f, 0.1f);
        Shape(m, tick, {0xE9FBF2}, {0xB9E8D2}, 1.8f, 0.15f);
    });
}

// --- the toy chest: lower part, lid, and the animal inside

void Chest(Model& m) {
    constexpr Paint box{0xE05A48}, band{0xFFCB3D}, dark{0x7A2F2A};
    m.Within(FacingCamera(0, 0), [&] {
        m.Box({-4.6f, 0, -4.6f, 9.2f, 4, 5.6f}, box, 0.35f);
        // Stands out 0.05 in front of the box and ends 0.05 below its top, so it shows as a dark
        // stripe under the upper edge.
        m.Box({-4.2f, -0.05f, 0.6f, 8.4f, 4, 0.35f}, dark, 0.05f);
        // A box is given by its corner, not its middle: the bands cover -3.6 to -2.4 and 2.4 to
        // 3.6.
        for (const float x : {-3.6f, 2.4f}) m.Box({x, -0.25f, -4.6f, 1.2f, 0.5f, 5.5f}, band, 0.12f);
        m.Plate({{-1, -0.1f, 0}, {1, -0.1f, 0}, 1}, StarShape(5, 1.5f, 0.75f, {0, -2.1f}), 0.4f, 0.1f, band, darkGold);
    });
}

void ChestLid(Model& m) {
    constexpr Paint box{0xF07560}, band{0xFFCB3D};
    m.Within(FacingCamera(0, 0), [&] {
        m.Plate({{-1, -0.2f, 0}, {1, -0.2f, 0}, 1},
                {{-4.9f, -1.2f}, {4.9f, -1.2f}, {4.9f, 0.2f}, {4.1f, 1.2f}, {-4.1f, 1.2f}, {-4.9f, 0.2f}}, 0.8f, 0.25f,
                box, {0xC94A3A});
        // Here the position is the middle: 3.0 with a width of 1.2 covers 2.4 to 3.6, in line with
        // the bands of Chest. Move both together.
        for (const float x : {-3.0f, 3.0f})
            m.Plate({{-1, -0.9f, 0}, {1, -0.9f, 0}, 1}, RoundedRectangle(1.2f, 2.4f, 0.1f, {x, 0}), 0.25f, 0.08f, band,
                    darkGold);
    });
}

void Jack(Model& m) {
    constexpr Paint coil = Metal(0x9DB0C8), face{0xFFE0BD}, hat{0x5B8DEF}, ink{0x2B3A5C}, collar{0xFFD24A};
    const auto toy = [&] {
        // A zigzag spring: each beam starts where the one before ended. The first goes from -1.3
        // to 1.3 and up to -4.45, the second back from there; the ninth ends at -0.05, just below
        // the head.
        for (int i = 0; i < 9; ++i)
            m.Beam({i % 2 ? 1.3f : -1.3f, 0, -5 + 0.55f * static_cast<float>(i)},
                   {i % 2 ? -1.3f : 1.3f, 0, -4.45f + 0.55f * static_cast<float>(i)}, 0.22f, coil, 10);
        for (int i = 0; i < 7; ++i)
            m.Ball({-1.8f + 0.6f * static_cast<float>(i), -0.3f, 0.1f}, 0.55f, i % 2 ? collar : red);
        m.Ball({0, 0, 2.0f}, 2.0f, face);
        for (const float side : {-1.0f, 1.0f}) {
            // The eyes lie about 2.02 from the middle of the head, whose radius is 2, so they are
            // half sunk into it.
            m.Ball({side * 0.75f, -1.85f, 2.3f}, 0.27f, ink);
            m.Ball({side * 1.3f, -1.5f, 1.5f}, 0.38f, {0xFFA59A});
        }
        m.Ball({0, -2.0f, 1.75f}, 0.42f, red);
        // The tip is at 3.3 + 2.2 = 5.5, where the bobble sits.
        m.Cone({0, 0, 3.3f}, 1.75f, 2.2f, hat, {.sides = 32});
        m.Ball({0, 0, 5.5f}, 0.55f, collar);
    };
    // Shrinks the toy about the origin: its range from -5 to 6.05 becomes -4 to 4.84.
    m.Within(FacingCamera(0, 0), [&] { m.Within(Resized(0.8f, {0, 0, 0}), toy); });
}
