// Things that the player collects and spends, as icons and in heaps in the shop.
#include "tools/art/icons/IconKit.h"

void Gem(Model& m) {
    const Paint deep{0x1C9FD0}, bright{0x5FDDF8};
    m.Within(FacingCamera(0, -14), [&] {
        // Each pair is a radius and a height above the start, so the gem stands on its point, is
        // widest with 4.5 at height 5.2 and narrows to 2.7 at 7.6.
        m.Lathe({0, 0, -4.4}, {{0.02, 0}, {4.5, 5.2}, {4.4, 5.6}, {2.7, 7.6}}, bright,
                {.sides = 8, .faceted = true, .stripe = deep, .stripes = 8});
        // The pale top face starts at 3.2 because the body ends there (-4.4 + 7.6). Its radius of
        // 2.6 stays just inside the body's 2.7.
        m.Lathe({0, 0, 3.2}, {{2.6, 0}, {2.55, 0.04}}, {0xB5F3FF}, {.sides = 8, .faceted = true});
    });
}

void DoubleGem(Model& m) {
    // The inner move is shrunk together with the gem: 1.9 counts as about 1.37 in x and y.
    m.Within(Frame{{-1.6, 1.6, 0.9}, {0.72, 0, 0}, {0, 0.72, 0}, {0, 0, 0.72}},
             [&] { m.Within(Moved({1.9, 1.9, 0}), [&] { Gem(m); }); });
    m.Within(Frame{{1.6, -1.6, -1.3}, {0.72, 0, 0}, {0, 0.72, 0}, {0, 0, 0.72}},
             [&] { m.Within(Moved({1.9, 1.9, 0}), [&] { Gem(m); }); });
}

// The points run anticlockwise: tip, right side upwards, notch at the top, left side downwards.
// HeartHalfShape depends on this order and on the tip being first.
Model::Outline HeartShape() {
    // Two arcs, and straight sides down to the tip.
    Model::Outline heart{{0, -4.3}};
    for (const float side : {1.0f, -1.0f}) {
        for (int i = 0; i <= 16; i++) {
            const float angle = (-0.11f + 0.51f * i / 16) * tau;
            const Vec2 p{2.15f + 2.35f * std::cos(angle), 1.5f + 2.35f * std::sin(angle)};
            // Keeps the arcs off the middle line. With these numbers the smallest x is about 0.25,
            // so nothing is dropped and each side has 17 points.
            if (p.x < 0.1f) continue;
            heart.push_back({side * p.x, p.y});
        }
        if (side > 0) heart.push_back({0, 2.35});
    }
    // Both sides were added from bottom to top, so the left one is turned round to continue from
    // the notch. The 19 points before it are the tip, 17 points of the right arc and the notch; it
    // has to change with the number of steps above.
    std::reverse(heart.begin() + 19, heart.end());
    return heart;
}

void Heart(Model& m) {
    Facing(m, [&] { Shape(m, HeartShape(), {0xFF5470}, {0xE83A5A}, 2.0, 0.6); });
}

void EmptyHeart(Model& m) {
    Facing(m, [&] { Shape(m, HeartShape(), {0xB4BED0}, {0x97A3B9}, 0.9, 0.3); });
}

namespace {

// The part to the right or left of a jagged crack.
Model::Outline HeartHalfShape(bool isRight) {
    const Model::Outline heart = HeartShape();
    // Finds the notch. The search skips the first point because the tip has x = 0 as well.
    const auto middle =
        std::find_if(heart.begin() + 1, heart.end(), [](const Vec2& p) { return std::fabs(p.x) < 0.05f; });
    const Model::Outline crack{{-0.9f, 0.9f}, {0.8f, -0.5f}, {-0.6f, -2.1f}};  // from top to bottom
    Model::Outline half;
    // Both halves contain the tip, the notch and the same crack, so their broken edges match. The
    // right half follows the crack down to the tip, the left half follows it up to the notch, and
    // both stay anticlockwise.
    if (isRight) {
        half.assign(heart.begin(), middle + 1);
        half.insert(half.end(), crack.begin(), crack.end());
    } else {
        half.push_back(heart.front());
        half.insert(half.end(), crack.rbegin(), crack.rend());
        half.insert(half.end(), middle, heart.end());
    }
    return half;
}

void HeartHalf(Model& m, const Model::Outline& half) {
    Facing(m, [&] { Shape(m, half, {0xFF5470}, {0xE83A5A}, 2.0, 0.2); });
}

}  // namespace

void BrokenHeart(Model& m) {
    // The halves turn 9 degrees in opposite directions and move 0.55 outwards each, which opens
    // the crack by about 1.1.
    for (const float side : {1.0f, -1.0f}) HeartHalf(m, Placed(HeartHalfShape(side > 0), -9 * side, {0.55f * side, 0}));
}

void LeftHeartHalf(Model& m) { HeartHalf(m, HeartHalfShape(false)); }
void RightHeartHalf(Model& m) { HeartHalf(m, HeartHalfShape(true)); }

void Ticket(Model& m) {
    Model::Outline ticket;
    for (const float side : {-1.0f, 1.0f}) {  // a notch in both short sides
        ticket.push_back({side * 4.6f, side * 2.6f});
        ticket.push_back({-side * 4.6f, side * 2.6f});
        // The half circle bulges into the ticket, from x = 4.6 at its ends to 3.7 in the middle.
        // With side = -1 it runs up the right edge after the lower corners, with side = 1 down the
        // left edge after the upper ones, so the outline never crosses itself.
        for (int i = 0; i <= 6; i++) {
            const float angle = (0.25f - i / 12.0f) * tau;
            ticket.push_back({-side * (4.6f - 0.9f * std::cos(angle)), side * 0.9f * std::sin(angle)});
        }
    }
    Facing(m, [&] {
        m.Within(Leaning(16), [&] {
            Shape(m, ticket, {0xFF9F43}, {0xF0872A}, 1.0, 0.2);
            Shape(m, StarShape(5, 1.7, 0.8), white, white, 1.3, 0.15);
        });
    });
}

void Rewind(Model& m) {
    // One outline: back along the outside of the ring, then the head, then along the inside.
    Model::Outline arrow;
    constexpr float outer = 4.1f, inner = 2.2f, middle = (outer + inner) / 2;
    const auto at = [](float radius, float degrees) {
        const float angle = degrees / 360 * tau;
        return Vec2{radius * std::cos(angle), radius * std::sin(angle) - 0.4f};
    };
    // The ring is open on the left, between 130 and 230 degrees. The inside below uses the same
    // angles backwards, so the band keeps its width.
    for (int i = 0; i <= 24; i++) arrow.push_back(at(outer, -130 + i * 10.8f));
    arrow.push_back(at(outer + 1.35f, 130));
    const Vec2 neck = at(middle, 130);
    // The tip continues in the direction in which the ring turns at 130 degrees: (-2.6, -2.1) is
    // about 3.3 times that tangent, (-0.77, -0.64).
    arrow.push_back({neck.x - 2.6f, neck.y - 2.1f});
    arrow.push_back(at(inner - 1.35f, 130));
    for (int i = 24; i >= 0; i--) arrow.push_back(at(inner, -130 + i * 10.8f));
    Facing(m, [&] { Shape(m, arrow, {0x5B8DEF}, {0x4273DB}, 1.6, 0.3); });
}

void Hammer(Model& m) {
    Facing(m, [&] {
        // The hammer is built upright along z, and the negative angle then tips its head to the
        // right.
        m.Within(Leaning(-38), [&] {
            m.Beam({0, 0, -5.2}, {0, 0, 2.6}, 0.62, wood, 16, 0.5);
            m.Cylinder({0, 0, -5.3}, 0.75, 1.4, {0x8A5A30}, {.sides = 16});
            m.Box({-2.6, -1.25, 1.4, 4.6, 2.5, 2.5}, steel, 0.3);
            m.Box({-3.3, -1.45, 1.2, 1.3, 2.9, 2.9}, red, 0.35);
            m.Box({1.9, -1.0, 1.65, 1.2, 2.0, 2.0}, steel, 0.3);
        });
    });
}

void Broom(Model& m) {
    constexpr Paint straw{0xF6C65A}, darkStraw{0xE0A53A};
    Facing(m, [&] {
        m.Within(Leaning(-36), [&] {
            m.Beam({0, 0, -1}, {0, 0, 5.6}, 0.42, wood, 14);
            m.Box({-1.3, -0.8, -1.4, 2.6, 1.6, 1.0}, {0x4CC26B}, 0.25);
            for (int i = 0; i < 7; i++) {
                const float u = i - 3;
                // The bristles fan out from 0.36 to 0.78 per step. The outer ones end 0.36 higher
                // than the middle one, which rounds the lower edge.
                m.Beam({u * 0.36f, 0, -1.3}, {u * 0.78f, 0, -5.1f + std::fabs(u) * 0.12f}, 0.5,
                       i % 2 ? darkStraw : straw, 10, 0.62);
            }
            m.Box({-1.75, -0.75, -2.7, 3.5, 1.5, 0.4}, red, 0.15);
        });
    });
}

void Upgrade(Model& m) {
    // Arrow points along x, so a quarter turn makes it point upwards.
    Facing(m, [&] { Shape(m, Placed(Arrow(-4.6, 4.6, 1.45, 4.0), 90), {0x4CC26B}, {0x35A556}, 1.7, 0.45); });
}

void Swap(Model& m) {
    for (const float side : {1.0f, -1.0f}) {
        const float turn = side > 0 ? 0.0f : 180.0f;
        Facing(m, [&] {
            // The heads reach 2.15 to either side of their axis, so axes at 2.3 and -2.3 leave a
            // gap of 0.3 between the two arrows.
            Shape(m, Placed(Arrow(-4.5, 4.7, 0.85, 2.15), turn, {0, side * 2.3f}), {0x9B6BE0}, {0x7F4DCB}, 1.5, 0.3);
        });
    }
}

void Dice(Model& m) {
    constexpr Paint dot{0x2B3A5C};
    m.Within(Turned(8), [&] {
        const Block cube = m.Box(Centred(5.6, 5.6, 5.9, {5, 5, -2.9}), white, 0.5);
        const auto dots = [&](const Wall& wall, std::initializer_list<Vec2> places) {
            // Places are given from the middle of a face; 2.95 is half the cube's height of 5.9.
            for (const Vec2& p : places) m.Plate(wall, Circle(0.62, 20, {p.x, 2.95f + p.y}), 0.06, 0.02, dot, dot);
        };
        dots(cube.Left(), {{-1.5, 1.5}, {0, 0}, {1.5, -1.5}});
        dots(cube.Right(), {{-1.5, -1.5}, {-1.5, 1.5}, {1.5, -1.5}, {1.5, 1.5}, {0, 0}});
        m.Cylinder(cube.TopMiddle(), 0.85, 0.05, red, {.sides = 24});
    });
}

// The size is repeated in IconKit.h. Keep both equal to the number of rows: a missing row would
// leave an entry with a null name and a null builder, which Icons.cpp would call.
const std::array<NamedIcon, 6> toolIcons{{
    {"icon_rewind", Rewind, {"icon_item_rewind"}},
    {"icon_remove", Hammer, {"icon_item_remove"}},
    {"icon_removeminors", Broom, {"icon_item_removeminors", "icon_item_renew"}},
    {"icon_upgrade", Upgrade, {"icon_item_upgrade"}},
    {"icon_swap", Swap, {"icon_item_swap"}},
    {"icon_shuffle", Dice, {"icon_item_shuffle"}},
}};

// Scaled to fit, centred.
Picture ScaledToFit(const Picture& picture, int width, int height) {
    // Transparent margins are cut off first, so only the visible part counts, and there must be
    // one because its size is a divisor. A visible part of 200 x 100 in 50 x 50 gets the scale
    // 0.25, becomes 50 x 25 and is drawn at (0, 12).
    const Region visible = picture.VisibleRegion();
    const float scale = std::min(static_cast<float>(width) / static_cast<float>(visible.width),
                                 static_cast<float>(height) / static_cast<float>(visible.height));
    const int newWidth = static_cast<int>(static_cast<float>(visible.width) * scale);
    const int newHeight = static_cast<int>(static_cast<float>(visible.height) * scale);
    Picture small(width, height);
    small.Draw(picture.Crop(visible).Resized(newWidth, newHeight), (width - newWidth) / 2, (height - newHeight) / 2);
    return small;
}
